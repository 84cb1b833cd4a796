/*
 * Drops lines below a handler's level, formats the others and prints those of the console.
 */
#include "quarlo/log/handlers/Handler.h"

#include <cstdio>

namespace quarlo {

std::optional<std::string> Handler::format(LogLevel level, std::string_view name,
                                           const std::string& message) const {
    // Compared before formatting, so that a dropped line costs little; a line exactly at the level
    // passes.
    if (level < _level || !_formatter) return std::nullopt;
    return _formatter->format(level, name, message);
}

static void printLine(const std::string& line) {
    std::fprintf(stdout, "%s\n", line.c_str());
    // Without this a line could sit in the buffer and be lost when the program ends abruptly.
    std::fflush(stdout);
}

ConsoleHandler::ConsoleHandler(const LogSettings::Handler& entry, Print print)
    : Handler(entry), _print(print ? std::move(print) : printLine) {}

void ConsoleHandler::handle(LogLevel level, std::string_view name, const std::string& message) {
    if (const auto line = format(level, name, message)) _print(*line);
}

}  // namespace quarlo
