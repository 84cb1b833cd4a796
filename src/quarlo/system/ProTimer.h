#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/tools/Graph.h"

#include <chrono>
#include <map>
#include <string>

namespace quarlo {

/// Tells developers where the time of a frame goes:
///
///     proTimer().start("sort");
///     sortStructures();
///     proTimer().addCurrent("sort");
///
/// In debug builds a report is printed every few seconds, with sections below those that were open when they
/// first began.
class ProTimer {
public:
    static constexpr int PRINT_EVERY_SECS = 5;

    ProTimer();

    void start(const std::string& id);
    /// Ends the section and counts it. Only open ones may be ended.
    void addCurrent(const std::string& id) { add(id, endTime(id), 1); }
    /// Ends it without counting: the seconds since its start.
    double endTime(const std::string& id);
    void add(const std::string& id, double seconds, int calls);

    /// One stopwatch for whoever needs no section.
    void startTime() { _startTime = Clock::now(); }
    [[nodiscard]] double endTime() const { return secondsSince(_startTime); }

    /// The section's line of the report.
    void print(const std::string& id) const;
    /// The whole report, which then begins anew. Nothing before the first section.
    void printAll();
    void clear(const std::string& id);

private:
    using Clock = std::chrono::steady_clock;
    struct Entry {
        int calls = 0;
        double time = 0;
    };
    [[nodiscard]] static double secondsSince(Clock::time_point start) {
        return std::chrono::duration<double>(Clock::now() - start).count();
    }

    std::map<std::string, Entry> _entries;
    std::map<std::string, Clock::time_point> _startTimes;  // of those that are open
    std::map<std::string, int> _depth;
    Graph<std::string> _graph;  // from each section to those that began in it
    Clock::time_point _startTime;
    int _frameCount = 0;
    GameLoop _frameCounter, _reporter;
};

[[nodiscard]] ProTimer& proTimer();

}  // namespace quarlo
