#include "quarlo/achievements/tasks/SequenceAchievementTask.h"

#include "quarlo/achievements/AchievementService.h"

#include <algorithm>

namespace quarlo {
namespace {

using Tasks = std::vector<TaskPointer>;

Tasks createTasks(PartSettings& settings) { return achievementService().tasks.createAll(settings, "tasks"); }

QuestProgress sumOf(const Tasks& tasks) {
    QuestProgress sum;
    for (const TaskPointer& task : tasks) {
        const QuestProgress progress = task->getProgress();
        sum.done += progress.done;
        sum.total += progress.total;
    }
    return sum;
}

bool areDone(const Tasks& tasks) { return std::ranges::all_of(tasks, &AchievementTask::isDone); }

Json serializeAll(const Tasks& tasks) {
    Json records = Json::array();
    for (const TaskPointer& task : tasks) records.push_back(task->serialize());
    return records;
}

void deserializeAll(const Tasks& tasks, const Json* records) {
    if (!records || !records->is_array()) return;
    for (std::size_t i = 0; i < tasks.size(); ++i) {
        // A task that is newer than the save learns that it has no record there.
        tasks[i]->deserialize(i < records->size() ? (*records)[i] : Json());
    }
}

}  // namespace

GroupAchievementTask::GroupAchievementTask(PartSettings& settings) : _tasks(createTasks(settings)) {}

QuestProgress GroupAchievementTask::getProgress() const { return sumOf(_tasks); }
bool GroupAchievementTask::isDone() const { return !_tasks.empty() && areDone(_tasks); }

void GroupAchievementTask::handleEvent(const Event& event) {
    for (const TaskPointer& task : _tasks) task->handleEvent(event);
}

Json GroupAchievementTask::serialize() const { return serializeAll(_tasks); }
void GroupAchievementTask::deserialize(const Json& record) { deserializeAll(_tasks, &record); }

SequenceAchievementTask::SequenceAchievementTask(PartSettings& settings) : _tasks(createTasks(settings)) {}

void SequenceAchievementTask::onStart() {
    if (_tasks.empty()) return;
    const auto open = std::ranges::find_if_not(_tasks, &AchievementTask::isDone);
    _currentTask = open == _tasks.end() ? 0 : static_cast<std::size_t>(open - _tasks.begin());
    startCurrent();
}

/// When that leaves nothing to do, the reward still waits for the player, and no event comes here any more.
/// Whatever the task holds back must not stay so until then.
void SequenceAchievementTask::startCurrent() {
    const TaskPointer task = _tasks[_currentTask];
    task->onStart();
    if (isDone()) task->onFinish();
}

void SequenceAchievementTask::onFinish() {
    if (!_tasks.empty()) _tasks.back()->onFinish();
}

void SequenceAchievementTask::abort() {
    if (hasCurrentTask()) _tasks[_currentTask]->abort();
}

QuestProgress SequenceAchievementTask::getProgress() const { return sumOf(_tasks); }
bool SequenceAchievementTask::isDone() const { return areDone(_tasks); }

void SequenceAchievementTask::handleEvent(const Event& event) {
    if (!hasCurrentTask()) return;
    const TaskPointer task = _tasks[_currentTask];
    // It may have been done when it began; then the event belongs to nobody.
    if (!task->isDone()) task->handleEvent(event);
    // The event may have led to others, which have come here before.
    if (hasCurrentTask() && task == _tasks[_currentTask] && task->isDone()) advance();
}

void SequenceAchievementTask::advance() {
    _tasks[_currentTask]->onFinish();
    ++_currentTask;
    if (hasCurrentTask()) startCurrent();
}

Json SequenceAchievementTask::serialize() const {
    return {{"tasks", serializeAll(_tasks)}, {"currentTask", _currentTask + 1}};
}

void SequenceAchievementTask::deserialize(const Json& record) {
    deserializeAll(_tasks, pelk::findMember(record, "tasks"));
    const int current = pelk::readInt(record, "currentTask").value_or(1) - 1;
    _currentTask = static_cast<std::size_t>(std::clamp(current, 0, static_cast<int>(_tasks.size())));
}

}  // namespace quarlo
