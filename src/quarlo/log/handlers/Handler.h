#pragma once

#include "quarlo/log/formatters/Formatter.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace quarlo {

/// Takes the lines of loggers somewhere.
class Handler {
public:
    static constexpr const char* kClassName = "quarlo.log.handlers.Handler";

    explicit Handler(const LogSettings::Handler& entry) : _level(entry.level) {}
    virtual ~Handler() = default;

    /// How lines are written; without a formatter none are.
    void setFormatter(std::shared_ptr<const Formatter> formatter) { _formatter = std::move(formatter); }
    [[nodiscard]] LogLevel getLevel() const { return _level; }

    /// Takes one line at a time, also from workers.
    virtual void handle(LogLevel level, std::string_view name, const std::string& message) = 0;

protected:
    /// Nothing for what lies below the handler's level.
    [[nodiscard]] std::optional<std::string> format(LogLevel level, std::string_view name,
                                                    const std::string& message) const;

private:
    LogLevel _level;
    std::shared_ptr<const Formatter> _formatter;
};

/// Writes to the standard output.
class ConsoleHandler : public Handler {
public:
    static constexpr const char* kClassName = "quarlo.log.handlers.ConsoleHandler";

    using Print = std::function<void(const std::string& line)>;
    explicit ConsoleHandler(const LogSettings::Handler& entry, Print print = {});

    void handle(LogLevel level, std::string_view name, const std::string& message) override;

private:
    Print _print;
};

}  // namespace quarlo
