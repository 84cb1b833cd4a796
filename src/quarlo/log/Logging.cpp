/*
 * Decides which log lines are written and hands them to the configured handlers. A logger caches
 * its level and a pointer to its handlers, and looks both up again when the global configuration
 * number has changed; `setConfig` raises that number whenever it throws the old handler lists
 * away. Lines from the platform's log come in through a sink that asks the service directly,
 * without those caches. While no `Logging` exists, loggers write to the platform's log instead.
 */
#include "quarlo/log/Logging.h"

#include "pelk/base/Log.h"
#include "pelk/base/contains.h"
#include "quarlo/config/Config.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace quarlo {
namespace {

// Loggers compare it with the number under which they looked up their level. 0 is "never".
unsigned configuration = 0;
// Set while a `Logging` lives; loggers check it for null before they use the service.
Logging* current = nullptr;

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
    // The order of the checks matters: levels from `warn` up to below `error` become warnings, and
    // what is left except `debug` becomes info.
    if (level >= LogLevel::error) return pelk::Severity::error;
    if (level >= LogLevel::warn) return pelk::Severity::warning;
    return level == LogLevel::debug ? pelk::Severity::debug : pelk::Severity::info;
}

std::shared_ptr<const Formatter> makeFormatter(const LogSettings& settings, const std::string& name) {
    const auto entry = settings.formatters.find(name);
    if (entry == settings.formatters.end() || entry->second.formatter != SimpleFormatter::kClassName)
        return nullptr;
    return std::make_shared<SimpleFormatter>(entry->second, settings.levelnames);
}

/// Calls back with the entry of each prefix that has one, the shortest first.
template <class Visit>
void eachPrefix(const LogSettings& settings, std::string_view name, Visit visit) {
    const auto look = [&](std::string_view prefix) {
        if (const auto entry = settings.loggers.find(prefix); entry != settings.loggers.end())
            visit(entry->second);
    };
    look("");
    // "quarlo.events.Events" is looked up as "quarlo", "quarlo.events" and in full, after the ""
    // above. An empty name skips the loop, or the entry of "" would be visited twice.
    for (std::size_t end = 0; !name.empty() && end != std::string_view::npos;) {
        end = name.find('.', end + 1);
        look(name.substr(0, end));
    }
}

}  // namespace

// Loggers

bool Logger::isOn(LogLevel level) const {
    // Without services (a tool, a test of plain sums) the platform decides.
    if (!current) return level >= _pinned;
    configure();
    // `least` is the lowest level that a handler of this logger takes, so lines that nobody would
    // write aren't even put together. A pinned level of zero means not pinned.
    return level >= _state->least && level >= (_pinned != LogLevel{} ? _pinned : _configured);
}

void Logger::configure() const {
    // The number starts at 0 in each logger and the service raises the global one before any
    // lookup, so the first use looks everything up.
    if (_configuration == configuration) return;
    _configured = current->levelFor(_name);
    _state = current->stateOf(_name);
    _configuration = configuration;
}

void Logger::setLevel(LogLevel level, Resettable resettable) {
    if (_pinned != LogLevel{}) return;
    if (resettable == Resettable::no) return setLevel(level);
    // Brings the cache up to date first; otherwise the next `isOn` could look up the configured
    // level and overwrite this one.
    if (current) configure();
    _configured = level;
}

void Logger::addHandler(std::shared_ptr<Handler> handler) {
    if (!current) return;
    configure();
    // A copy, because loggers of the same name share the state; the longer list is for this logger
    // alone.
    LogHandlers longer = _state->handlers;
    longer.push_back(std::move(handler));
    _state = current->keep(std::move(longer));
}

void Logger::clearHandlers() {
    if (!current) return;
    configure();
    // A state without handlers switches the logger off until the next configuration.
    _state = current->keep({});
}

bool Logger::isNew(const std::string& message) const { return !current || current->isNew(_name, message); }

void Logger::write(LogLevel level, const std::string& message) const {
    if (current) {
        current->write(_state->handlers, level, _name, message);
    } else {
        pelk::logLine(severityOf(level), _name, message);
    }
}

// Their service

LoggerState::LoggerState(LogHandlers given)
    : handlers(std::move(given)), least(static_cast<LogLevel>(std::numeric_limits<int>::max())) {
    // The start value lies above the levels in use, so without handlers nothing passes `isOn`.
    for (const auto& handler : handlers) least = std::min(least, handler->getLevel());
}

Logging::Logging() {
    current = this;
    initConfig();
    // Called by workers too, one at a time.
    pelk::setLogSink([this](pelk::Severity severity, std::string_view source, std::string_view message) {
        // Uses the functions that lock `_writing`, since the caches inside loggers have no lock
        // and workers call this too.
        const LogLevel level = levelOf(severity);
        if (level >= levelFor(source)) write(handlersFor(source), level, source, std::string(message));
    });
}

Logging::~Logging() {
    // The sink captures `this`, so it has to go before the members do.
    pelk::setLogSink({});
    current = nullptr;
}

Logger Logging::getLogger(const char* name, std::optional<LogLevel> level) {
    return level ? Logger(name, *level) : Logger(name);
}

void Logging::initConfig(const std::optional<LogSettings>& settings) {
    setConfig(settings ? *settings : config().log);
}

void Logging::setConfig(LogSettings settings) {
    const std::lock_guard lock(_writing);
    // Comes first, because `makeHandler` reads the formatters and level names from `_settings`.
    _settings = std::move(settings);
    _handlers.clear();
    for (const auto& [name, entry] : _settings.handlers) {
        if (auto handler = makeHandler(entry)) _handlers[name] = std::move(handler);
    }
    _byName.clear();
    _ofLoggers.clear();
    // Loggers still point into the two containers just cleared. The new number makes them fetch a
    // new state before they follow the old pointer.
    ++configuration;
}

std::shared_ptr<Handler> Logging::makeHandler(const LogSettings::Handler& entry) const {
    if (entry.handler != ConsoleHandler::kClassName) return nullptr;
    auto handler = std::make_shared<ConsoleHandler>(entry, _output);
    handler->setFormatter(makeFormatter(_settings, entry.formatter));
    return handler;
}

LogLevel Logging::levelFor(std::string_view name) const {
    const std::lock_guard lock(_writing);
    LogLevel level = LogLevel::info;
    // Longer prefixes come later and win, while an entry without a level leaves the inherited one:
    // with "" at warn and "quarlo" at debug, "quarlo.events" gets debug.
    eachPrefix(_settings, name,
               [&level](const LogSettings::Logger& entry) { level = entry.level.value_or(level); });
    return level;
}

LogHandlers Logging::handlersFor(std::string_view name) const {
    const std::lock_guard lock(_writing);
    LogHandlers handlers;
    eachPrefix(_settings, name, [&](const LogSettings::Logger& entry) {
        for (const std::string& id : entry.handlers) {
            const auto handler = _handlers.find(id);
            // Handlers add up over the prefixes, unlike levels, but each comes in once, so that no
            // line is written twice. Ids without a handler are passed over.
            if (handler == _handlers.end() || pelk::contains(handlers, handler->second)) continue;
            handlers.push_back(handler->second);
        }
    });
    return handlers;
}

const LoggerState* Logging::stateOf(const char* name) {
    const std::lock_guard lock(_writing);
    const auto known = _byName.find(std::string_view(name));
    // `handlersFor` locks `_writing` again, so the mutex has to let its holder do that.
    return known != _byName.end() ? &known->second
                                  : &_byName.emplace(name, LoggerState(handlersFor(name))).first->second;
}

const LoggerState* Logging::keep(LogHandlers handlers) {
    const std::lock_guard lock(_writing);
    // Loggers keep this address, so the container must not move its elements when it grows. The
    // states stay until the next `setConfig`.
    return &_ofLoggers.emplace_back(std::move(handlers));
}

bool Logging::isNew(std::string_view name, const std::string& message) {
    // The name is part of the entry, so two classes can each write the same message once. A new
    // configuration doesn't forget them.
    return _known.insert(std::string(name) + ' ' + message).second;
}

void Logging::setOutput(std::function<void(const std::string&)> output) {
    _output = std::move(output);
    // Handlers get the output when they are made, so they are all made anew. This counts as a new
    // configuration: added handlers and resettable levels are lost.
    setConfig(std::move(_settings));
}

void Logging::write(const LogHandlers& handlers, LogLevel level, std::string_view name,
                    const std::string& message) const {
    // Held until the last handler is done, so that lines from several threads don't mix.
    const std::lock_guard lock(_writing);
    // A copy: one of them may bring a new configuration.
    for (const auto& handler : LogHandlers(handlers)) handler->handle(level, name, message);
}

}  // namespace quarlo
