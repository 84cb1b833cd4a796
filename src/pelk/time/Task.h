#pragma once

#include <coroutine>
#include <exception>
#include <memory>
#include <utility>
#include <vector>

namespace pelk {

/// Work that waits in the middle: a coroutine that the scheduler resumes once a frame.
///
///     Task loadCity() {
///         showLoadingScreen();
///         co_await nextFrame();
///         co_await sortStructures();  // another Task: runs to its end first
///     }
///     TaskHandle handle = start(loadCity());
///
/// Parameters are taken by value: a reference would outlive its caller. Nothing runs before it is started or
/// awaited.
class [[nodiscard]] Task {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Task() = default;  // nothing to do
    Task(Task&& other) noexcept : _handle(std::exchange(other._handle, {})) {}
    Task& operator=(Task&& other) noexcept {
        std::swap(_handle, other._handle);
        return *this;
    }
    ~Task();

    // Awaiting a task from inside another one.
    [[nodiscard]] bool await_ready() const { return !_handle; }
    void await_suspend(Handle waiting) const;
    void await_resume() const;

private:
    friend class Scheduler;
    friend class TaskHandle;
    explicit Task(Handle handle) : _handle(handle) {}

    Handle _handle;
};

/// A started task, as its owner sees it. Dropping the handle lets the task run on.
class TaskHandle {
public:
    /// Ends the task at its next wait; from anywhere, also from inside the task itself.
    void stop();
    [[nodiscard]] bool isRunning() const;

private:
    friend class Task;
    friend struct NextFrame;
    friend class Scheduler;
    struct State;
    std::shared_ptr<State> _state;
};

/// Resumes the tasks, in the order they were started.
class Scheduler {
public:
    Scheduler();
    ~Scheduler();

    /// Runs the task up to its first wait right away.
    TaskHandle start(Task task);
    /// Once a frame. A task that throws ends and is reported; the others go on.
    void step();
    void stopAll();

private:
    std::vector<std::shared_ptr<TaskHandle::State>> _running;
};

/// Starts the task with the platform's own scheduler.
TaskHandle start(Task task);

struct Task::promise_type {
    Task get_return_object() { return Task(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    /// Goes on with the task that waits for this one.
    struct Final {
        bool await_ready() noexcept { return false; }
        void await_suspend(Handle ended) const noexcept;
        void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {}; }

    Handle waiting;                      // the task that awaits this one
    TaskHandle::State* owner = nullptr;  // of the outermost task
    std::exception_ptr error;
};

/// `co_await nextFrame();` continues in the next frame.
struct NextFrame {
    [[nodiscard]] bool await_ready() const { return false; }
    void await_suspend(Task::Handle waiting) const;
    void await_resume() const {}
};
[[nodiscard]] inline NextFrame nextFrame() { return {}; }

}  // namespace pelk
