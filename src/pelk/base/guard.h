#pragma once

#include <exception>
#include <functional>
#include <string>
#include <utility>

namespace pelk {

/// Hears of every exception that reaches the border of a task, timer, move or callback. By default: a log
/// line.
void setErrorSink(std::function<void(std::exception_ptr)> sink);
void reportError(std::exception_ptr error);
/// Tells of a programmer's mistake, in every build, and lets play go on: `if (!expect(...)) return;`
[[nodiscard]] bool expect(bool holds, const char* mistake);
/// What the exception says of itself.
[[nodiscard]] std::string describe(const std::exception_ptr& error);

/// Runs `work`; one that throws is reported, and the frame goes on.
template <class Work>
void guarded(Work&& work) {
    try {
        std::forward<Work>(work)();
    } catch (...) {
        reportError(std::current_exception());
    }
}

}  // namespace pelk
