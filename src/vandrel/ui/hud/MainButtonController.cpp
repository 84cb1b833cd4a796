#include "vandrel/ui/hud/MainButtonController.h"

#include "quarlo/achievements/AchievementService.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/SectionItem.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/ui/base/pressable.h"

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

const char* const newBadge = "ui/parade/flotilla_management/your_flotilla/inventory_new_badge";

/// The highlighting of a button whose click sounds only when the tap does something.
RigHighlight pressableInSilence(const std::string& slot) {
    RigHighlight highlight = pressable(slot, {slot + "_icon"});
    highlight.sound.clear();
    return highlight;
}

UIDescription ownCityLayout() {
    return {
        .position = {left, bottom},
        .children = {
            {.id = "buttons",
             .globalId = "buttons",
             .position = {left, bottom},
             .depth = 2000,
             .method = "ui",
             .rig = rig(
                 {.file = "ui/main_screen/main_buttons.json",
                  .animations = {{"idle", MainButtonController::IDLE_HIDDEN_QUESTS_AND_PARADES_ANIMATION}},
                  .attachmentOverride = {{"parades_new_icon", ""}},
                  .highlighting = {pressable("build", {"build_icon"}), pressableInSilence("parades"),
                                   pressableInSilence("achievements")}})},
            {.id = "magazine_button",
             .globalId = "magazine_button",
             .position = {left, bottom},
             .method = "ui",
             .rig = rig({.file = "ui/main_screen/magazine_button.json",
                         .animations = {{"hide", "hide"}, {"idle", "idle"}},
                         .strings = {{"LEVEL_NUMBER", 0}},
                         .highlighting = {pressable("magazine", {"magazine_icon"})}})},
        }};
}

UIDescription friendCityLayout() {
    return {.position = {left, bottom},
            .children = {{.id = "buttons",
                          .position = {left, bottom},
                          .method = "ui",
                          .rig = rig({.file = "ui/main_screen/main_buttons_friend_city.json",
                                      .animations = {{"idle", "idle"}},
                                      .attachmentOverride = {{"parades_new_icon", ""}},
                                      .highlighting = {pressable("parade", {"parade_icon"})}})}}};
}

/// Until its trigger comes the button keeps its taps, but does nothing with them.
void openWith(const char* trigger, const HudNeighbours::Open& open) {
    if (!hasTrigger(trigger)) return;
    audioService().playSound("click");
    open();
}

}  // namespace

MainButtonController::MainButtonController(const std::shared_ptr<pelk::Layer>& layer,
                                           const HudNeighbours& neighbours)
    : _neighbours(neighbours),
      _ownCity(UIFactory(layer).createUI(ownCityLayout())),
      _friendCity(UIFactory(layer).createUI(friendCityLayout())),
      _ownRow(_ownCity->getElementById<Rig>("buttons")),
      _friendRow(_friendCity->getElementById<Rig>("buttons")),
      _magazine(_ownCity->getElementById<Rig>("magazine_button")) {
    bindButtons();
    events().addEventHandler(
        *this, {UpdatedPermanentTrigger::name, GameEvents::STARTUP, HudNeighbours::avatarPrerendered,
                Book::EVENTS::FinishChapter, AdvancedChapter::name, FloatBuilt::name,
                quarlo::AchievementLevelDone::name});
}

void MainButtonController::bindButtons() {
    _ownRow->onTap("build", [this] { _neighbours.openMarket(); });
    _ownRow->onTap("parades",
                   [this] { openWith(PermanentTriggers::SHOW_PARADE_BTN, _neighbours.openFloatDesigner); });
    _ownRow->onTap("achievements",
                   [this] { openWith(PermanentTriggers::SHOW_QUESTS_BTN, [this] { openQuestsPopup(); }); });
    _magazine->onTap("magazine", [this] {
        // Bookmarks and leaderboards show what the friends have reached.
        friendManager().refreshFriends();
        _neighbours.openBook();
    });
    _friendRow->onTap("parade", [this] { _neighbours.openFloatDesigner(); });
}

void MainButtonController::show() {
    (isGuesting() ? _friendCity : _ownCity)->show();
    refreshAchievementButton();
}

void MainButtonController::hide() {
    _ownCity->hide();
    _friendCity->hide();
}

bool MainButtonController::handleTouch(const std::shared_ptr<Touch>& touch) {
    return _ownCity->handleTouch(touch) || _friendCity->handleTouch(touch);
}

const char* MainButtonController::ownRowAnimation() const {
    if (!hasTrigger(PermanentTriggers::SHOW_PARADE_BTN)) return IDLE_HIDDEN_QUESTS_AND_PARADES_ANIMATION;
    if (!hasTrigger(PermanentTriggers::SHOW_QUESTS_BTN)) return IDLE_HIDDEN_QUESTS_ANIMATION;
    return quarlo::achievementService().hasClaimableQuest() ? IDLE_QUEST_COMPLETED_ANIMATION
                                                            : IDLE_QUEST_ANIMATION;
}

void MainButtonController::refreshAchievementButton() {
    const std::string animation = ownRowAnimation();
    if (_ownCity->isShowing()) _ownRow->switchAnimation(animation, Playing::inLoop);
    if (_friendCity->isShowing()) {
        const bool isClaimable = animation == IDLE_QUEST_COMPLETED_ANIMATION;
        _friendRow->switchAnimation(isClaimable ? animation : "idle", Playing::inLoop);
    }
    refreshMagazineIcon();
}

void MainButtonController::refreshMagazineIcon() {
    _magazine->setVisible(hasTrigger(PermanentTriggers::SHOW_BOOK_BTN));
    if (!_ownCity->isShowing()) return;
    if (!_magazine->isVisible()) return _magazine->hide();
    _magazine->show();
    updateMagazineLevel();
    getBook().isMissionDone() ? setMagazineActive() : setMagazineIdle();
    _magazine->setAttachment("avatar", "ui/general/avatar", _neighbours.getAvatarPicture());
}

void MainButtonController::refreshQuests() const { events().fire(GameEvents::QUESTS_POPUP_REFRESHED); }

void MainButtonController::setMagazineActive() { playMagazine("new_page"); }
void MainButtonController::setMagazineIdle() { playMagazine("idle"); }
void MainButtonController::playMagazine(const char* animation) {
    if (_magazine->getCurrentAnimation() != animation) _magazine->switchAnimation(animation, Playing::inLoop);
}
void MainButtonController::updateMagazineLevel() {
    if (_magazine->isShowing()) _magazine->setString("LEVEL_NUMBER", getBook().getCurrentChapterIdx());
}

void MainButtonController::refreshNewIcon(bool showNew) {
    _showsNew = showNew;
    _ownRow->setAttachment("parades_new_icon", newBadge, showNew ? std::string(newBadge) + ".png" : "");
}

void MainButtonController::handleEvent(const Event& event) {
    const auto* built = event.as<FloatBuilt>();
    if (!built) return refreshAchievementButton();
    if (built->item->getId() != SectionItem::mayor) refreshNewIcon(true);
}

}  // namespace vandrel
