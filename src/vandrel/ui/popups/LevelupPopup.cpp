#include "vandrel/ui/popups/LevelupPopup.h"

#include "pelk/Platform.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/game/player/prices.h"
#include "vandrel/ui/base/framedPicture.h"
#include "vandrel/ui/base/hideIfNothing.h"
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
constexpr double soundTime = 0.15;
constexpr std::size_t columns = 2, rows = 2;
constexpr pelk::Size cell{210, 195};
constexpr pelk::Rect iconPlace{-94, -60, 94, 110};

/// The chapter that was won: a new page belongs to the level after it.
int chapterOf(const LevelUp& levelUp) { return levelUp.paradeFinished ? levelUp.level : levelUp.level - 1; }

/// Puts a space between two digits, whose thick edges would touch.
std::string spaced(int level) {
    constexpr const char* hairSpace = "\u200A";
    std::string text;
    for (const char digit : std::to_string(level))
        text += (text.empty() ? "" : hairSpace) + std::string(1, digit);
    return text;
}

UIDescription layoutOf(const LevelUp& levelUp) {
    // All that the player gets: for the new stars, and for the new level.
    const Book::LastRun& run = book().getLastRun();
    const double levelCoins = levelUp.paradeFinished ? 0 : coinsForLevelUp(levelUp.level, tables().misc);
    const bool isOld = levelUp.paradeFinished;
    const LocalizedString title = isOld ? tr("POPUP_MISSION_FINISHED", "Mission Finished!")
                                        : tr("POPUP_NEW_PAGE_TITILE", "New Page Unlocked!");
    const LocalizedString text =
        isOld ? tr("POPUP_SAME_PAGE_DESC", "Congrats! You've successfully finished the mission!")
              : tr("POPUP_NEW_PAGE_DESC", "Congrats! You've unlocked a new page!");
    return {.id = "levelup_popup",
            .position = {center, center},
            .depth = 200,
            .method = popupMethod,
            .rig = rig({.file = "ui/popups/popup_new_page.json",
                        .animations = {{"show", "appear"}, {"idle", "idle_stars_0"}, {"hide", "hide"}},
                        .strings = {{"POPUP_LEVEL_UP_TITLE", title},
                                    {"POPUP_LEVELUP_LEVEL", spaced(chapterOf(levelUp))},
                                    {"POPUP_TXT", text},
                                    {"NEW_STUFF", tr("POPUP_LEVELUP_NEWSTUFF", "New Stuff:")},
                                    {"BTN_CLAIM", tr("POPUP_LEVELUP_DISMISS", "Yay!")},
                                    {"SHARE_WITH_FRIENDS", tr("POPUP_LEVELUP_SHARE", "Share with friends")},
                                    {"COIN_REWARD", commaValue(run.coins + levelCoins)},
                                    {"GEMS_REWARD", commaValue(run.gems)}},
                        .highlighting = {pressable("claim"), closeButton(),
                                         pressable("checkbox", {"checkbox_icon"})}})};
}

}  // namespace

LevelupPopup::LevelupPopup(const LevelUp& levelUp, Then then)
    : Screen({.name = "Level Up Popup",
              .backdrop = Backdrop::small,
              .openSound = "level_up",
              .children = {layoutOf(levelUp)}}),
      _levelUp(levelUp),
      _then(std::move(then)),
      _stars(book().getChapterScore(chapterOf(levelUp)).value_or(1)),
      _previousStars(book().getLastRun().previousStars) {
    addNewThings();
    const std::string avatar = hudController().neighbours.getAvatarPicture();
    if (!avatar.empty()) panel().setAttachment("avatar_thumbnail", "avatar_thumbnail", avatar);
    panel().addStateCallback(Rig::State::show, [this](SkeletonObject&) {
        hideIfNothing(panel(), book().getLastRun().gems, {"gem_plate", "gem"}, "GEMS_REWARD");
        _levelUp.paradeFinished ? playStar(1) : playNumber();
    });
    panel().initDefaultHide();
    refreshSharing();
    onTap("claim", [this] {
        if (persona().getLevelUpSharing()) share();
        hide();
    });
    onTap("checkbox", [this] {
        persona().setLevelUpSharing(!persona().getLevelUpSharing());
        refreshSharing();
    });
    events().addEventHandler(*this, {GameEvents::LEAVING_CITY});
}

LevelupPopup::~LevelupPopup() { _sound.stop(); }

void LevelupPopup::addNewThings() {
    const std::vector<NewThing> things =
        _levelUp.paradeFinished ? std::vector<NewThing>() : newThings(_levelUp.level, popupMethod);
    if (things.empty()) return hideShelf(panel(), "NEW_STUFF");
    for (std::size_t i = 0; i < std::min(things.size(), columns * rows); ++i) {
        // The first place on the panel's shelf.
        const pelk::Vec2 place{375 + cell.width * static_cast<double>(i % columns),
                               60 - cell.height * static_cast<double>(i / columns)};
        const auto icon = framedPicture(things[i].icon, popupMethod, iconPlace);
        view().addElement(icon);
        icon->setWorldPosition(place * unpacker().unpack(popupMethod, 1.0));
    }
}

void LevelupPopup::hide() {
    const auto keptAlive = shared_from_this();
    _sound.stop();
    if (const Then then = std::exchange(_then, nullptr)) then();
    Screen::hide();
}

/// First the chapter that was won, then the new level.
void LevelupPopup::playNumber() {
    panel().setString("POPUP_LEVELUP_LEVEL", spaced(chapterOf(_levelUp)));
    panel().switchAnimation("appear_old_number", Playing::once, [this] {
        panel().setString("POPUP_LEVELUP_LEVEL", spaced(_levelUp.level));
        panel().switchAnimation("appear_new_number", Playing::once, [this] { playStar(1); });
    });
}

void LevelupPopup::playStar(int star) {
    if (star > _stars) return panel().switchAnimation("idle_stars_0", Playing::inLoop);
    const std::string number = std::to_string(star);
    // A star that was won before pays nothing any more.
    const bool pays = star > 1 && star > _previousStars;
    _sound = pelk::after(soundTime, [number] { audioService().playSound("star_" + number); });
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
        _levelUp.paradeFinished
            ? format(tr("MISSION_POINTS_SHARE_MESSAGE",
                        "I just got ${points} points on Chapter ${chapterID} in this amazing game called "
                        "Vandrel! Yay!"),
                     {{"points", _levelUp.score}, {"chapterID", _levelUp.level}})
            : format(tr("LEVELUP_SHARE_MESSAGE",
                        "I just reached level ${level} in this amazing game called Vandrel! Yay!"),
                     {{"level", _levelUp.level}});
    shareWithFriends({.name = trPlain("LEVELUP_SHARE_TITLE", "Vandrel"),
                      .caption = caption.get(),
                      .description = trPlain("LEVELUP_SHARE_LINKDESCRIPTION",
                                             "Official Vandrel Website that is totally great"),
                      .link = trPlain("LEVELUP_SHARE_LINK", tables().reports.website)});
}

void LevelupPopup::handleEvent(const Event&) { hide(); }

}  // namespace vandrel
