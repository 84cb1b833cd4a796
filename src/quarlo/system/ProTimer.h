#pragma once

#include "quarlo/base/GameLoop.h"

#include <chrono>
#include <string>
#include <vector>

namespace quarlo {

/// Tells developers where the time of a frame goes:
///
///     proTimer().start("sort");
///     sortStructures();
///     proTimer().addCurrent("sort");
///
/// In debug builds a report is printed every 5 seconds, with sections below those that were open when they
/// first began.
class ProTimer {
public:
    ProTimer();

    void start(const std::string& id);
    /// Ends the section and counts it. Only open ones may be ended.
    void addCurrent(const std::string& id);
    /// The report since the last one; empty when nothing was measured.
    [[nodiscard]] std::string takeReport();

private:
    using Clock = std::chrono::steady_clock;
    struct Section {
        std::string id;
        int depth = 0;
        int calls = 0;
        Clock::duration time{};
        Clock::time_point started{};
        bool isOpen = false;
    };
    Section* find(const std::string& id);

    std::vector<Section> _sections;  // in the order of their first start: outer ones before inner ones
    int _frames = 0;
    GameLoop _frameCounter, _reporter;
};

[[nodiscard]] ProTimer& proTimer();

}  // namespace quarlo
