#pragma once

#include "quarlo/config/LogSettings.h"

#include <map>
#include <string>
#include <string_view>

namespace quarlo {

/// Makes the lines of a handler.
class Formatter {
public:
    static constexpr const char* kClassName = "quarlo.log.formatters.Formatter";

    Formatter(LogSettings::Formatter entry, std::map<int, std::string> levelnames)
        : _entry(std::move(entry)), _levelnames(std::move(levelnames)) {}
    virtual ~Formatter() = default;

    [[nodiscard]] virtual std::string format(LogLevel level, std::string_view name,
                                             const std::string& message) const = 0;

protected:
    [[nodiscard]] const LogSettings::Formatter& getEntry() const { return _entry; }
    /// The level's name; empty for one that has none.
    [[nodiscard]] std::string getLevelname(LogLevel level) const;

private:
    LogSettings::Formatter _entry;
    std::map<int, std::string> _levelnames;
};

/// Fills in time, name, level and message, with the colour of the level.
class SimpleFormatter : public Formatter {
public:
    static constexpr const char* kClassName = "quarlo.log.formatters.SimpleFormatter";
    using Formatter::Formatter;

    [[nodiscard]] std::string format(LogLevel level, std::string_view name,
                                     const std::string& message) const override;
};

}  // namespace quarlo
