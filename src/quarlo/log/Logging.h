#pragma once

#include "quarlo/log/Logger.h"
#include "quarlo/log/handlers/Handler.h"

#include <functional>
#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace quarlo {

using LogHandlers = std::vector<std::shared_ptr<Handler>>;

/// Who writes a logger's lines.
struct LoggerState {
    explicit LoggerState(LogHandlers given = {});

    LogHandlers handlers;
    /// The lowest level that any of them writes.
    LogLevel least;
};

/// Decides which lines are written, and by whom, by the dotted names of their loggers.
class Logging {
public:
    Logging();
    ~Logging();
    Logging(const Logging&) = delete;
    Logging& operator=(const Logging&) = delete;

    /// The logger of that name; with a level it is pinned there. The name must outlive the logger.
    [[nodiscard]] static Logger getLogger(const char* name, std::optional<LogLevel> level = {});

    /// Takes over new settings, by default `config().log`: call it after a change there.
    void initConfig(const std::optional<LogSettings>& settings = {});
    /// All loggers follow it from now on; pinned ones keep their levels.
    void setConfig(LogSettings settings);

    /// The level of the longest configured prefix that has one; a prefix ends at a dot.
    [[nodiscard]] LogLevel levelFor(std::string_view name) const;
    /// The handlers of all configured prefixes, each once.
    [[nodiscard]] LogHandlers handlersFor(std::string_view name) const;

    /// false for a line that was asked about before.
    [[nodiscard]] bool isNew(std::string_view name, const std::string& message);
    /// Where the console's lines go, one at a time; by default to the standard output.
    void setOutput(std::function<void(const std::string& line)> output);

private:
    friend class Logger;

    [[nodiscard]] std::shared_ptr<Handler> makeHandler(const LogSettings::Handler& entry) const;
    [[nodiscard]] const LoggerState* stateOf(const char* name);
    [[nodiscard]] const LoggerState* keep(LogHandlers handlers);
    /// Hands a line to its handlers; from any thread.
    void write(const LogHandlers& handlers, LogLevel level, std::string_view name,
               const std::string& message) const;

    // Workers write, too, and a handler may have something to log itself.
    mutable std::recursive_mutex _writing;
    LogSettings _settings;
    std::map<std::string, std::shared_ptr<Handler>> _handlers;
    std::map<std::string, LoggerState, std::less<>> _byName;
    std::list<LoggerState> _ofLoggers;  // whose handlers were changed by hand
    std::set<std::string> _known;
    std::function<void(const std::string&)> _output;
};

[[nodiscard]] Logging& logging();

}  // namespace quarlo
