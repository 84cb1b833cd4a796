/*
 * Passes events to a level's task, announces when that is done, and pays the reward once, with
 * `_claimed` as the guard against a second payment.
 */
#include "quarlo/achievements/AchievementLevel.h"

#include "quarlo/achievements/Achievement.h"
#include "quarlo/events/Events.h"

#include <utility>

namespace quarlo {

AchievementLevel::AchievementLevel(const Achievement& quest, const QuestLevelRecord& record, TaskPointer task,
                                   RewardPointer reward)
    : _quest(quest),
      _description(record.description),
      _noNotification(record.noNotification),
      _task(std::move(task)),
      _reward(std::move(reward)) {
    _task->setLevel(*this);
}

const LocalizedString& AchievementLevel::getTitle() const { return _quest.getTitle(); }
const std::string& AchievementLevel::getIcon() const { return _quest.getIcon(); }

void AchievementLevel::claim() {
    if (!isClaimable()) return;
    // The reward fires events that come back here, and whoever hears them may save the game.
    _claimed = true;
    if (_reward) _reward->claim();
    _task->onFinish();
}

void AchievementLevel::handleEvent(const Event& event) {
    if (isDone()) return;
    _task->handleEvent(event);
    // The task was still open at the top, so this fires only for the event that completes it, not
    // for later ones.
    if (isDone()) events().fire(AchievementLevelDone{shared_from_this()});
}

void AchievementLevel::deserialize(const Json& record) {
    const Json* task = pelk::findMember(record, "task");
    // Without a saved task it gets a null record, which by the contract of `AchievementTask` means
    // progress as at the start.
    _task->deserialize(task ? *task : Json());
    _claimed = pelk::readBool(record, "claimed").value_or(false);
}

}  // namespace quarlo
