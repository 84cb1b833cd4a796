#pragma once

#include <exception>
#include <set>
#include <string>

namespace quarlo {

/// Hears of every error that nothing caught. It goes to the log and, on a phone, to those who can mend it.
class CrashHandler {
public:
    static constexpr const char* kClassName = "quarlo.startup.traceback";

    CrashHandler();
    ~CrashHandler();
    CrashHandler(const CrashHandler&) = delete;
    CrashHandler& operator=(const CrashHandler&) = delete;

    void report(const std::exception_ptr& error);

private:
    // What fails in every frame is told once.
    std::set<std::string> _told;
};

}  // namespace quarlo
