#pragma once

#include "quarlo/base/LogLevel.h"
#include "quarlo/base/textOf.h"

#include <memory>
#include <string>

namespace quarlo {

class Handler;
struct LoggerState;

/// Writes the lines of one class. Each source file has its own, made before anything runs:
///
///     constinit const Logger logger(Events::kClassName);
///     logger.warn("Float left out, its speed must be above 0:", id);
///
/// Takes any values that `textOf` knows. For the game thread; workers report through `pelk::logLine`.
class Logger {
public:
    explicit constexpr Logger(const char* name) : _name(name) {}
    /// Pinned at this level.
    constexpr Logger(const char* name, LogLevel level) : _name(name), _pinned(level) {}

    template <class... Values>
    void debug(const Values&... values) const {
        log(LogLevel::debug, values...);
    }
    template <class... Values>
    void info(const Values&... values) const {
        log(LogLevel::info, values...);
    }
    template <class... Values>
    void x(const Values&... values) const {
        log(LogLevel::x, values...);
    }
    template <class... Values>
    void warn(const Values&... values) const {
        log(LogLevel::warn, values...);
    }
    template <class... Values>
    void todo(const Values&... values) const {
        log(LogLevel::todo, values...);
    }
    template <class... Values>
    void error(const Values&... values) const {
        log(LogLevel::error, values...);
    }
    template <class... Values>
    void critical(const Values&... values) const {
        log(LogLevel::critical, values...);
    }

    template <class... Values>
    void log(LogLevel level, const Values&... values) const {
        if (isOn(level)) write(level, join(values...));
    }

    /// Writes each line only once, for mistakes that would come again every frame, or with every row of a
    /// list.
    template <class... Values>
    void once(LogLevel level, const Values&... values) const {
        if (!isOn(level)) return;
        const std::string message = join(values...);
        if (isNew(message)) write(level, message);
    }

    [[nodiscard]] const char* getName() const { return _name; }
    /// Whether anybody writes such a line.
    [[nodiscard]] bool isOn(LogLevel level) const;

    /// Pins the level: from now on the configuration has no say in it.
    void setLevel(LogLevel level) { _pinned = level; }
    enum class Resettable { no, yes };
    /// Leaves a pinned one as it is. A resettable level holds until the next configuration.
    void setLevel(LogLevel level, Resettable resettable);

    /// A handler in addition to the configured ones, until the next configuration.
    void addHandler(std::shared_ptr<Handler> handler);
    void clearHandlers();

private:
    template <class... Values>
    [[nodiscard]] static std::string join(const Values&... values) {
        std::string message;
        ((message.append(message.empty() ? "" : " ").append(textOf(values))), ...);
        return message;
    }
    [[nodiscard]] bool isNew(const std::string& message) const;
    void write(LogLevel level, const std::string& message) const;
    void configure() const;

    const char* _name;
    LogLevel _pinned{};
    // What the configuration says, looked up again when that changed.
    mutable LogLevel _configured{};
    mutable const LoggerState* _state = nullptr;
    mutable unsigned _configuration = 0;
};

}  // namespace quarlo
