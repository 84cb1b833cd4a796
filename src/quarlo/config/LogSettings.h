#pragma once

#include "quarlo/base/LogLevel.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {

/// Which lines are written, by whom and in which form.
struct LogSettings {
    std::map<int, std::string> levelnames = {{10, "DEBUG"}, {20, "INFO"},  {25, "X"},       {30, "WARN"},
                                             {35, "TODO"},  {40, "ERROR"}, {50, "CRITICAL"}};

    struct Formatter {
        std::string format = "${time} ${name} ${levelname}: ${message}";
        /// The class that does it.
        std::string formatter = "quarlo.log.formatters.SimpleFormatter";
        /// Escape codes of the terminal, by level; the others have none.
        std::map<int, std::string> colors = {
            {25, "\033[32m"}, {30, "\033[33m"}, {35, "\033[35m"}, {40, "\033[31m"}, {50, "\033[31m"}};
        std::string clear = "\033[0m";
    };
    std::map<std::string, Formatter> formatters = {{"simple", {}}};

    struct Handler {
        std::string formatter = "simple";
        std::string handler = "quarlo.log.handlers.ConsoleHandler";
        LogLevel level = LogLevel::debug;
    };
    std::map<std::string, Handler> handlers = {{"console", {}}};

    struct Logger {
        /// What is less important isn't written. Without a level that of the shorter names holds.
        std::optional<LogLevel> level;
        /// Who writes the lines, in addition to the handlers of the shorter names.
        std::vector<std::string> handlers;
    };
    /// Settings by the dotted names of loggers or the begin of them; the empty name is for all.
    std::map<std::string, Logger, std::less<>> loggers = {{"", {LogLevel::info, {"console"}}}};
};

}  // namespace quarlo
