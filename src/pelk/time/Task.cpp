#include "pelk/time/Task.h"

#include "pelk/base/guard.h"

#include <algorithm>

namespace pelk {

struct TaskHandle::State {
    Task task;
    Task::Handle next;  // where it goes on: with the innermost task
    bool waitsForFrame = false;
    bool executing = false;
    bool stopped = false;

    [[nodiscard]] bool ended() const { return stopped || !next; }

    void resume() {
        executing = true;
        waitsForFrame = false;
        // Tasks hand over to each other here. If one resumed the next, thousands of them would fill the
        // stack.
        while (next && !waitsForFrame) std::exchange(next, {}).resume();
        executing = false;
        if (!next || stopped) drop();
    }

    void drop() {
        next = {};
        const std::exception_ptr error = task._handle ? task._handle.promise().error : nullptr;
        task = Task();
        if (error && !stopped) reportError(error);
    }
};

Task::~Task() {
    if (_handle) _handle.destroy();
}

void Task::await_suspend(Handle waiting) const {
    promise_type& promise = _handle.promise();
    promise.waiting = waiting;
    promise.owner = waiting.promise().owner;
    promise.owner->next = _handle;
}

void Task::promise_type::Final::await_suspend(Handle ended) const noexcept {
    const promise_type& promise = ended.promise();
    promise.owner->next = promise.waiting;
}

void Task::await_resume() const {
    if (_handle && _handle.promise().error) std::rethrow_exception(_handle.promise().error);
}

void NextFrame::await_suspend(Task::Handle waiting) const {
    TaskHandle::State& owner = *waiting.promise().owner;
    owner.next = waiting;
    owner.waitsForFrame = true;
}

void TaskHandle::stop() {
    if (!isRunning()) return;
    const std::shared_ptr<State> state = _state;
    state->stopped = true;
    // What is running right now, perhaps the caller itself, ends at its next wait.
    if (!state->executing) state->drop();
}

bool TaskHandle::isRunning() const {
    return _state && !_state->stopped && (_state->executing || _state->next);
}

Scheduler::Scheduler() = default;
Scheduler::~Scheduler() { stopAll(); }

TaskHandle Scheduler::start(Task task) {
    TaskHandle handle;
    handle._state = std::make_shared<TaskHandle::State>();
    TaskHandle::State& state = *handle._state;
    state.task = std::move(task);
    if (!state.task._handle) return handle;

    state.task._handle.promise().owner = &state;
    state.next = state.task._handle;
    state.resume();
    if (!state.ended()) _running.push_back(handle._state);
    return handle;
}

void Scheduler::step() {
    // Tasks started meanwhile have had their turn of this frame already.
    const std::size_t count = _running.size();
    for (std::size_t i = 0; i < count && i < _running.size(); ++i) {
        const std::shared_ptr<TaskHandle::State> state = _running[i];
        if (!state->ended()) state->resume();
    }
    std::erase_if(_running, [](const auto& state) { return state->ended(); });
}

void Scheduler::stopAll() {
    const std::vector<std::shared_ptr<TaskHandle::State>> running = std::exchange(_running, {});
    for (const auto& state : running) {
        state->stopped = true;
        if (!state->executing) state->drop();
    }
}

}  // namespace pelk
