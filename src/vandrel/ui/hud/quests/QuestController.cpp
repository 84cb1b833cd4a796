#include "vandrel/ui/hud/quests/QuestController.h"

#include "pelk/time/Timer.h"
#include "quarlo/achievements/AchievementService.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/achievements/GenericAchievementReward.h"
#include "vandrel/game/base/EventOf.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/save/SyncController.h"
#include "vandrel/ui/hud/HudController.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

/// Long numbers leave less room for each digit.
double adjustProgressFontSize(const std::string& text) {
    constexpr double PROGRESS_FONT_BASE = 18, PROGRESS_FONT_SIZE_COEF = 2.4, smallest = 12;
    return std::max((PROGRESS_FONT_BASE - static_cast<double>(text.size())) * PROGRESS_FONT_SIZE_COEF,
                    smallest);
}

std::string progressText(QuestProgress progress) {
    return numberText(rounded(progress.done, 2)) + "/" + numberText(progress.total);
}

struct Reward {
    double coins = 0, gems = 0;
};

Reward rewardOf(const Achievement& quest) {
    const auto reward = std::dynamic_pointer_cast<GenericAchievementReward>(quest.getReward());
    return reward ? Reward{reward->getCoins(), reward->getGems()} : Reward{};
}

UIDescription itemLayout(const Achievement& quest) {
    const Reward reward = rewardOf(quest);
    const std::string progress = progressText(quest.getProgress());
    RigSettings settings{
        .file = "ui/popups/popup_quest_list_item.json",
        .skin = quest.isClaimable() ? "claim" : "progress",
        .animations = {{"show", "appear"}, {"idle", "idle"}, {"hide", "hide"}, {"claim", "claim"}},
        .strings = {{"QUEST_NAME", quest.getTitle()},
                    {"QUEST_AIM", quest.getDescription()},
                    {"QUEST_PROGRESS_COUNT", progress},
                    {"QUEST_PROGRESS_TXT", tr("QUEST_ITEM_PROGRESS", "progress")},
                    {"QUEST_CLAIM_TXT", tr("QUEST_ITEM_CLAIM", "Claim")},
                    {"YOUR_REWARD", tr("QUESTS_ITEM_AWARDS", "Awards")},
                    {"COIN_REWARD_AMOUNT", reward.coins},
                    {"GEMS_REWARD_AMOUNT", reward.gems}},
        .textSize = {{"QUEST_PROGRESS_COUNT", adjustProgressFontSize(progress)}},
        .offsets = {{"QUEST_NAME", {0, 2}}, {"QUEST_AIM", {0, -5}}},
        .textboxscale = {{"QUEST_NAME", {1.5, 1}}, {"QUEST_AIM", {2.5, 2}}},
        .attachmentOverride = {{"mood_icon", quest.getIcon()}}};
    if (quest.isClaimable()) {
        settings.highlighting = {{.tappable = {"bg"},
                                  .highlight = {"claim_additive"},
                                  .zoom = {"bg", "icon_ok", "claim_additive"},
                                  .sound = {"claimed_reward"}}};
    }
    return {.id = "quest_item",
            .globalId = "quest_item",
            .position = {center, top},
            .size = unpacker().unpack(popupMethod, pelk::Size{1130, 170}),
            .offset = {530, 90},
            .method = popupMethod,
            .rig = rig(std::move(settings))};
}

bool isMoving(const Rig& item) { return item.getCurrentAnimation() != "idle"; }

}  // namespace

QuestController::QuestController()
    : Screen({.name = "Quests Popup",
              .stack = Stack::windows,
              .backdrop = Backdrop::big,
              .children = {popupPanel({.file = "ui/popups/popup_quest_list.json",
                                       .strings = {{"POPUP_QUEST_LIST_TITLE", tr("QUESTS_TITLE", "Quests")},
                                                   {"MORE_QUESTS_COMING", ""}},
                                       .highlighting = {closeButton()}},
                                      "quests"),
                           {.id = "quest_list",
                            .position = {center, center},
                            .size = unpacker().unpack(popupMethod, pelk::Size{1130, 534}),
                            .depth = 2000,
                            .list = ListSettings{.orientation = Orientation::vertical}}}}),
      _list(view().getElementById("quest_list")) {
    onCancel = [this] {
        if (!isBusy()) hide();
    };
}

void QuestController::show(std::shared_ptr<pelk::Layer> layer) {
    Screen::show(std::move(layer));
    populateList();
    events().addEventHandler(*this, {CompletedAchievement::name, StartedTutorialStep::name,
                                     GameEvents::QUESTS_POPUP_REFRESHED, LeavingCity::name});
    events().fire(EventOf<QuestController, EVENTS::OpenedQuestMenu>{*this});
}

void QuestController::hide() {
    events().removeEventHandler(*this);
    _questUIElements.clear();
    _list->removeAll();
    Screen::hide();
}

void QuestController::populateList() {
    _questUIElements.clear();
    _list->removeAll();
    const std::vector<std::string> quests = achievementService().getCurrentQuestIds();
    for (const std::string& id : quests) addItem(id, _questUIElements.size());
    updateLowerQuestText();
}

/// In the next frame: the event that asks for new quests may also be what finishes one of them, once
/// everybody has heard it.
void QuestController::refreshSoon() {
    pelk::performAfterDelay(0, [weak = weak_from_this()] {
        const auto screen = weak.lock();
        if (screen && screen->isShowing()) static_cast<QuestController&>(*screen).populateList();
    });
}

QuestController::Item QuestController::addItem(const std::string& questId, std::size_t place) {
    const auto quest = achievementService().getQuest(questId);
    const auto item = UIFactory().createUI<Rig>(itemLayout(*quest));
    item->initDefaultShow();
    item->initDefaultHide();
    item->onTap("bg", [this, questId] { press(questId); });
    _list->insertElement(item, place);
    _questUIElements[questId] = item;
    return item;
}

void QuestController::press(const std::string& questId) {
    const auto quest = achievementService().getQuest(questId);
    const auto item = _questUIElements.find(questId);
    if (!quest || !quest->isClaimable() || item == _questUIElements.end() || isMoving(*item->second)) return;
    item->second->switchAnimation("claim", Playing::once, [this, questId] { claim(questId); });
}

/// The next quest takes the place of the claimed one.
void QuestController::claim(const std::string& questId) {
    const auto keptAlive = shared_from_this();
    const auto item = _questUIElements.find(questId);
    const auto quest = achievementService().getQuest(questId);
    if (item == _questUIElements.end() || !quest) return;
    const Item claimed = item->second;
    quest->claim();
    getSyncController().save();
    getHudController().getMainBottomHud().getMainButtonController().refreshAchievementButton();
    // What the claim has set off may have closed the list.
    if (!_questUIElements.erase(questId)) return;

    const auto& items = _list->getElements();
    const auto place = static_cast<std::size_t>(std::ranges::find(items, claimed) - items.begin());
    _list->removeElement(claimed);
    const std::vector<std::string> quests = achievementService().getCurrentQuestIds();
    for (const std::string& id : quests) {
        if (!_questUIElements.contains(id)) addItem(id, place);
    }
    updateLowerQuestText();
}

void QuestController::updateLowerQuestText() {
    panel().setString("MORE_QUESTS_COMING",
                      achievementService().getCurrentQuestIds().empty()
                          ? tr("QUESTS_NOQUESTS", "Looks like that's it, check back later!")
                          : tr("QUESTS_MOREQUESTS", "More quests coming after completion of these quests"));
}

bool QuestController::isBusy() const {
    return std::ranges::any_of(_questUIElements, [](const auto& item) { return isMoving(*item.second); });
}

void QuestController::handleEvent(const Event& event) {
    if (event == LeavingCity::name) return hide();
    if (event == GameEvents::QUESTS_POPUP_REFRESHED) return refreshSoon();
    if (const auto* step = event.as<StartedTutorialStep>()) {
        if (step->canHideQuestsPopup) hide();
    } else if (const auto* completed = event.as<CompletedAchievement>()) {
        if (completed->quest->isAutomaticClaim()) populateList();
    }
}

}  // namespace vandrel
