#include "vandrel/tutorial/TutorialTaskWrapper.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/ui/hud/pause/PauseController.h"

#include <algorithm>
#include <utility>

namespace vandrel {

TutorialTaskWrapper::TutorialTaskWrapper(quarlo::TaskPointer task, std::vector<Step> steps)
    : _task(std::move(task)), _steps(std::move(steps)) {}

void TutorialTaskWrapper::onStart() {
    if (DISABLE_FTUE) return;
    _running.clear();
    _stage = Stage::beginning;
    quarlo::events().fire(StartedTutorialStep{_steps.front().canHideQuestsPopup});
    for (const Step& step : _steps) _running.emplace_back(step, [this] { return isDone(); });
    _task->onStart();
    _stage = Stage::running;
}

void TutorialTaskWrapper::resetTutorial() {
    if (!DISABLE_FTUE) _running.clear();
}

void TutorialTaskWrapper::onFinish() {
    resetTutorial();
    if (!DISABLE_FTUE) _stage = Stage::over;
    _task->onFinish();
}

void TutorialTaskWrapper::abort() {
    resetTutorial();
    if (!DISABLE_FTUE) _stage = Stage::waiting;
}

bool TutorialTaskWrapper::isDone() const { return DISABLE_FTUE || wasDone(); }

bool TutorialTaskWrapper::wasDone() const {
    if (_stage == Stage::beginning) return false;
    return _stage == Stage::over || _task->isDone() ||
           (_stage == Stage::running && std::ranges::any_of(_running, &RunningStep::hasNothingLeft));
}

/// Saved with a task whose player has left the screen. The task itself never learns of that, and after a
/// restart its step would begin once more.
constexpr const char* leftKey = "left";

quarlo::Json TutorialTaskWrapper::serialize() const {
    quarlo::Json record = _task->serialize();
    if (record.is_object() && wasDone() && !_task->isDone()) record[leftKey] = true;
    return record;
}

void TutorialTaskWrapper::deserialize(const quarlo::Json& record) {
    _task->deserialize(record);
    if (pelk::readBool(record, leftKey).value_or(false)) _stage = Stage::over;
}

void TutorialTaskWrapper::handleEvent(const quarlo::Event& event) {
    if (event == PauseController::EVENTS::OpenedMenu) {
        for (RunningStep& step : _running) step.hideHelper();
    } else if (event == PauseController::EVENTS::ClosedMenu) {
        for (RunningStep& step : _running) step.unHideHelper();
    }
    // Others speak, too: explanations, and missions that lack a building.
    const auto* speech = event.as<CycledThroughText>();
    const auto isOwn = [&](const RunningStep& step) { return step.isSpokenBy(speech->speaker.get()); };
    if (!speech || std::ranges::any_of(_running, isOwn)) _task->handleEvent(event);
}

}  // namespace vandrel
