#include "quarlo/log/Logging.h"

#include "pelk/Platform.h"
#include "pelk/base/Log.h"
#include "quarlo/config/Config.h"
#include "quarlo/localization/LocalizedString.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <ctime>

namespace quarlo {
namespace {

// Loggers compare it with the number under which they looked up their level. 0 is "never".
unsigned configuration = 0;
Logging* current = nullptr;

struct LevelStyle {
    LogLevel level;
    const char* name;
    const char* color;
};
constexpr LevelStyle styles[] = {
    {LogLevel::debug, "DEBUG", ""},
    {LogLevel::info, "INFO", ""},
    {LogLevel::x, "X", "\033[32m"},
    {LogLevel::warn, "WARN", "\033[33m"},
    {LogLevel::todo, "TODO", "\033[35m"},
    {LogLevel::error, "ERROR", "\033[31m"},
    {LogLevel::critical, "CRITICAL", "\033[31m"},
};
constexpr const char* clearColor = "\033[0m";

std::string localTime(double wallTime) {
    const auto seconds = static_cast<std::time_t>(std::floor(wallTime));
    const int milliseconds = static_cast<int>((wallTime - std::floor(wallTime)) * 1000);
    std::tm local{};
    localtime_r(&seconds, &local);
    char date[64];
    std::strftime(date, sizeof date, "%Y/%m/%d %X", &local);
    char text[80];
    std::snprintf(text, sizeof text, "%s.%03d", date, milliseconds);
    return text;
}

LogLevel levelOf(pelk::Severity severity) {
    switch (severity) {
        case pelk::Severity::debug:
            return LogLevel::debug;
        case pelk::Severity::info:
            return LogLevel::info;
        case pelk::Severity::warning:
            return LogLevel::warn;
        case pelk::Severity::error:
            break;
    }
    return LogLevel::error;
}

pelk::Severity severityOf(LogLevel level) {
    if (level >= LogLevel::error) return pelk::Severity::error;
    if (level >= LogLevel::warn) return pelk::Severity::warning;
    return level == LogLevel::debug ? pelk::Severity::debug : pelk::Severity::info;
}

}  // namespace

bool Logger::isOn(LogLevel level) const {
    if (_pinned != LogLevel{}) return level >= _pinned;
    // Without services (a tool, a test of plain sums) the platform decides.
    if (!current) return true;
    if (_configuration != configuration) {
        _configured = current->levelFor(_name);
        _configuration = configuration;
    }
    return level >= _configured;
}

bool Logger::isNew(const std::string& message) const { return !current || current->isNew(_name, message); }

void Logger::write(LogLevel level, const std::string& message) const {
    if (current) {
        current->write(level, _name, message);
    } else {
        pelk::logLine(severityOf(level), _name, message);
    }
}

Logging::Logging() {
    current = this;
    initConfig();
    // Called by workers too, one at a time.
    pelk::setLogSink([this](pelk::Severity severity, std::string_view source, std::string_view message) {
        const LogLevel level = levelOf(severity);
        if (level >= levelFor(source)) write(level, source, std::string(message));
    });
}

Logging::~Logging() {
    pelk::setLogSink({});
    current = nullptr;
}

void Logging::initConfig() { ++configuration; }

LogLevel Logging::levelFor(std::string_view name) const {
    const auto& levels = config().log.loggers;
    while (true) {
        const auto entry = levels.find(name);
        if (entry != levels.end()) return entry->second;
        if (name.empty()) return LogLevel::info;
        const std::size_t dot = name.rfind('.');
        name = name.substr(0, dot == std::string_view::npos ? 0 : dot);
    }
}

bool Logging::isNew(std::string_view name, const std::string& message) {
    return _known.insert(std::string(name) + ' ' + message).second;
}

void Logging::write(LogLevel level, std::string_view name, const std::string& message) {
    const auto* style = std::ranges::find(styles, level, &LevelStyle::level);
    const std::string line =
        format(config().log.format, {{"time", localTime(pelk::platform().clock.wallTime())},
                                     {"name", name},
                                     {"level", static_cast<int>(level)},
                                     {"levelname", style->name},
                                     {"message", style->color + message + clearColor}});
    const std::lock_guard lock(_writing);
    if (_output) {
        _output(line);
    } else {
        std::fprintf(stdout, "%s\n", line.c_str());
        std::fflush(stdout);
    }
}

}  // namespace quarlo
