#pragma once

#include "quarlo/log/Logger.h"

#include <functional>
#include <mutex>
#include <set>
#include <string>
#include <string_view>

namespace quarlo {

/// Decides which lines are written, by the dotted names of their loggers, and writes them.
class Logging {
public:
    Logging();
    ~Logging();
    Logging(const Logging&) = delete;
    Logging& operator=(const Logging&) = delete;

    /// Call it after a change of `config().log`.
    void initConfig();
    /// The level of the longest configured prefix; a prefix ends at a dot.
    [[nodiscard]] LogLevel levelFor(std::string_view name) const;

    /// From any thread.
    void write(LogLevel level, std::string_view name, const std::string& message);
    /// false for a line that was asked about before.
    [[nodiscard]] bool isNew(std::string_view name, const std::string& message);
    /// Where the lines go, one at a time; by default to the standard output.
    void setOutput(std::function<void(const std::string& line)> output) { _output = std::move(output); }

private:
    std::mutex _writing;
    std::set<std::string> _known;
    std::function<void(const std::string&)> _output;
};

[[nodiscard]] Logging& logging();

}  // namespace quarlo
