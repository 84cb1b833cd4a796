/*
 * Turns a log message into one line of text by filling a configured format with the local time,
 * the logger's name, the level and the message.
 */
#include "quarlo/log/formatters/Formatter.h"

#include "pelk/base/findValue.h"
#include "pelk/time/Clock.h"
#include "quarlo/base/strings.h"
#include "quarlo/localization/LocalizedString.h"

#include <algorithm>
#include <cmath>
#include <ctime>

namespace quarlo {
namespace {

std::string localTime(double wallTime) {
    const auto seconds = static_cast<std::time_t>(std::floor(wallTime));
    // A fraction of 0.9996 rounds to 1000 thousandths, which would need a fourth digit, so it
    // stops at 999 and the second stays as it is.
    const auto milliseconds = std::min(std::lround((wallTime - std::floor(wallTime)) * 1000), 999L);
    std::tm local{};
    // localtime_r fills a struct of our own; localtime would share one between threads.
    localtime_r(&seconds, &local);
    char date[64];
    std::strftime(date, sizeof date, "%Y/%m/%d %X", &local);
    return std::string(date) + '.' + pad(static_cast<double>(milliseconds), 3);
}

std::string findText(const std::map<int, std::string>& texts, LogLevel level) {
    return pelk::findValue(texts, static_cast<int>(level)).value_or("");
}

}  // namespace

std::string Formatter::getLevelname(LogLevel level) const { return findText(_levelnames, level); }

std::string SimpleFormatter::format(LogLevel level, std::string_view name, const std::string& message) const {
    const LogSettings::Formatter& entry = getEntry();
    // The time is that of formatting. entry.clear follows the message even when the level has no
    // colour.
    return quarlo::format(entry.format, {{"time", localTime(pelk::clock().wallTime())},
                                         {"name", name},
                                         {"level", static_cast<int>(level)},
                                         {"levelname", getLevelname(level)},
                                         {"message", findText(entry.colors, level) + message + entry.clear}});
}

}  // namespace quarlo
