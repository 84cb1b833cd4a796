#include "vandrel/ui/popups/LevelupPopup.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/game/player/prices.h"
#include "vandrel/ui/base/SoundInView.h"
#include "vandrel/ui/base/networks.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/HudController.h"
#include "vandrel/ui/popups/newThings.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

/// From the beginning of a star's animation to the moment in which it lands.
constexpr double SOUND_TIME = 0.15;
constexpr const char* STAR_SOUNDS[] = {"star_1", "star_2", "star_3"};
// The shelf for what is new: how far its places are from each other, and its middle from that of the panel.
constexpr std::size_t COLUMNS = 2, ROWS = 2;
constexpr double COLUMNDISTANCE = 90, ROWDISTANCE = 100;
constexpr pelk::Size ICON_SIZE{150, 150};
constexpr pelk::Vec2 ICON_OFFSET{50, 80}, BANNER_ICON_OFFSET{50, -140}, COLUMN_OFFSET{420, 0};

}  // namespace

UIDescription LevelupPopup::layoutOf(const Win& win) {
    Book::Rewards rewards = getBook().getLastRewards(win.chapter);
    // They are paid when the popup closes.
    if (win.newLevel) rewards.coins += getCoinsRewardForLevelUp(*win.newLevel, tables().misc);
    // The last chapter brings a new level, but no page.
    const bool hasNewPage = win.newLevel && *win.newLevel <= std::ssize(tables().book.chapters);
    const LocalizedString title = hasNewPage ? tr("POPUP_NEW_PAGE_TITILE", "New Page Unlocked!")
                                             : tr("POPUP_MISSION_FINISHED", "Mission Finished!");
    const LocalizedString text =
        hasNewPage ? tr("POPUP_NEW_PAGE_DESC", "Congrats! You've unlocked a new page!")
                   : tr("POPUP_SAME_PAGE_DESC", "Congrats! You've successfully finished the mission!");
    return {
        .id = "levelup_popup",
        .position = {center, center},
        .depth = 200,
        .method = popupMethod,
        .rig = rig(
            {.file = "ui/popups/popup_new_page.json",
             .animations = {{"show", "appear"}, {"idle", "idle_stars_0"}, {"hide", "hide"}},
             .strings = {{"POPUP_LEVEL_UP_TITLE", title},
                         {"POPUP_LEVELUP_LEVEL", win.chapter},
                         {"POPUP_TXT", text},
                         {"NEW_STUFF", win.newLevel ? tr("POPUP_LEVELUP_NEWSTUFF", "New Stuff:") : ""},
                         {"BTN_CLAIM", tr("POPUP_LEVELUP_DISMISS", "Yay!")},
                         {"SHARE_WITH_FRIENDS", tr("POPUP_LEVELUP_SHARE", "Share with friends")},
                         {"COIN_REWARD", rewards.coins},
                         {"GEMS_REWARD", rewards.gems}},
             .highlighting = {pressable("claim"), closeButton(), pressable("checkbox", {"checkbox_icon"})}})};
}

LevelupPopup::LevelupPopup(const LevelUp& levelUp, Then then)
    : LevelupPopup(Win{.chapter = levelUp.level - 1, .newLevel = levelUp.level}, std::move(then)) {}

LevelupPopup::LevelupPopup(const MissionWonAgain& won, Then then)
    : LevelupPopup(Win{.chapter = won.chapter, .score = won.score}, std::move(then)) {}

LevelupPopup::LevelupPopup(const Win& win, Then then)
    : Screen({.name = "Level Up Popup",
              .backdrop = Backdrop::small,
              .openSound = "",
              .closeSound = "",
              .children = {layoutOf(win)}}),
      _win(win),
      _then(std::move(then)),
      _stars(getBook().getChapterScore(win.chapter).value_or(1)),
      _previousStars(getBook().getLastChapterScore()) {
    view().addElement(std::make_shared<SoundInView>("level_up"));
    if (win.newLevel) addNewThings(*win.newLevel);
    panel().addStateCallback(Rig::StateType::show, [this](SkeletonObject&) {
        // Each time: the picture may have been drawn while a message covered the popup.
        panel().setAttachment("avatar_thumbnail", "avatar_thumbnail",
                              getHudController().neighbours.getAvatarPicture());
        _win.newLevel ? playNumber(*_win.newLevel) : playStar(1);
    });
    panel().initDefaultHide();
    refreshSharing();
    onTap("claim", [this] {
        const auto keptAlive = shared_from_this();
        finish();
        if (persona().getLevelUpSharing()) share();
        hide();
    });
    onTap("checkbox", [this] {
        persona().setLevelUpSharing(!persona().getLevelUpSharing());
        refreshSharing();
    });
    events().addEventHandler(*this, {LeavingCity::name});
}

void LevelupPopup::addNewThings(int level) {
    const NewThingLook look{.method = popupMethod,
                            .scale = 0.2,
                            .improvementScale = 0.5,
                            .bannerScale = 0.25,
                            .offset = ICON_OFFSET,
                            .bannerOffset = BANNER_ICON_OFFSET};
    const auto scaled = [](pelk::Size size) { return unpacker().unpack(popupMethod, size); };
    const pelk::Size row{COLUMNDISTANCE * COLUMNS, ROWDISTANCE};
    const double height = row.height * ROWS;
    UIDescription shelf{.id = "list_of_lists",
                        .position = {unpacker().unpack(popupMethod, COLUMN_OFFSET.x - row.width / 2),
                                     unpacker().unpack(popupMethod, COLUMN_OFFSET.y - height / 2)},
                        .size = scaled({row.width, height}),
                        .depth = 100,
                        .scroll = ScrollSettings{.orientation = Orientation::vertical, .clipping = false}};
    std::vector<NewThing> things = newThings(level);
    things.resize(std::min(things.size(), COLUMNS * ROWS));
    for (std::size_t i = 0; i < things.size(); ++i) {
        if (i % COLUMNS == 0) {
            shelf.children.push_back({.id = "new_items_list_" + std::to_string(i / COLUMNS + 1),
                                      .size = scaled(row),
                                      .list = ListSettings{}});
        }
        UIDescription icon = iconOf(things[i], look);
        icon.size = scaled(ICON_SIZE);
        shelf.children.back().children.push_back(
            {.size = scaled({COLUMNDISTANCE, ROWDISTANCE}), .children = {std::move(icon)}});
    }
    panel().addElement(UIFactory().createUI(shelf));
}

void LevelupPopup::finish() {
    if (const Then then = std::exchange(_then, nullptr)) then();
}

void LevelupPopup::hide() {
    const auto keptAlive = shared_from_this();
    _sound.stop();
    finish();
    Screen::hide();
}

/// First the chapter that was won, then the new level.
void LevelupPopup::playNumber(int newLevel) {
    panel().setString("POPUP_LEVELUP_LEVEL", _win.chapter);
    panel().switchAnimation("appear_old_number", Playing::once, [this, newLevel] {
        panel().setString("POPUP_LEVELUP_LEVEL", newLevel);
        panel().switchAnimation("appear_new_number", Playing::once, [this] { playStar(1); });
    });
}

void LevelupPopup::playStar(int star) {
    if (star > _stars) return panel().switchAnimation("idle_stars_0", Playing::inLoop);
    const std::string number = std::to_string(star);
    // A star that was won before pays nothing any more.
    const bool pays = star > 1 && star > _previousStars;
    _sound = pelk::performAfterDelay(SOUND_TIME, [star] { audioService().playSound(STAR_SOUNDS[star - 1]); });
    panel().switchAnimation("stars_" + number + (pays ? "_reward" : ""), Playing::once, [this, star, number] {
        if (star < _stars && star < 3) return playStar(star + 1);
        panel().switchAnimation("idle_stars_" + number, Playing::inLoop);
    });
}

void LevelupPopup::refreshSharing() {
    panel().setSkin(persona().getLevelUpSharing() ? "checkbox_on" : "checkbox_off");
}

void LevelupPopup::share() const {
    const LocalizedString caption =
        _win.newLevel
            ? format(tr("LEVELUP_SHARE_MESSAGE",
                        "I just reached level ${level} in this amazing game called Vandrel! Yay!"),
                     {{"level", *_win.newLevel}})
            : format(tr("MISSION_POINTS_SHARE_MESSAGE",
                        "I just got ${points} points on Chapter ${chapterID} in this amazing game called "
                        "Vandrel! Yay!"),
                     {{"points", _win.score}, {"chapterID", _win.chapter}});
    vandrel::share({.name = trPlain("LEVELUP_SHARE_TITLE", "Vandrel"),
                    .caption = caption.get(),
                    .description = trPlain("LEVELUP_SHARE_LINKDESCRIPTION",
                                           "Official Vandrel Website that is totally great"),
                    .link = trPlain("LEVELUP_SHARE_LINK", tables().reports.website)});
}

void LevelupPopup::handleEvent(const Event&) { hide(); }

}  // namespace vandrel
