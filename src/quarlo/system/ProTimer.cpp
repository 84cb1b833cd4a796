/*
 * Sums up the time and calls of named sections and prints them at intervals. start notes the time
 * and links a new section to those that are open, endTime takes the time out again, and add
 * collects the sums. printAll orders the sections by these links, prints them and clears them for
 * the next period.
 */
#include "quarlo/system/ProTimer.h"

#include "pelk/base/guard.h"
#include "quarlo/device/Host.h"

#include <cstdio>

namespace quarlo {
namespace {

constexpr const char* rule = "---------------------------------------";

}  // namespace

ProTimer::ProTimer() {
    if (!host().debug) return;
    _frameCounter = GameLoop([this](double) { ++_frameCount; });
    _reporter = GameLoop(PRINT_EVERY_SECS, [this](double) { printAll(); });
}

void ProTimer::start(const std::string& id) {
    _startTimes.erase(id);  // one that never ended would seem to begin within itself
    // The first start in a period fixes depth and links; later ones only set the time.
    if (!_graph.getNode(id)) {
        _graph.addNode(id);
        _depth[id] = static_cast<int>(_startTimes.size());
        for (const auto& [open, time] : _startTimes) {
            // A section that stayed open through a report has lost its node.
            if (_graph.getNode(open)) _graph.addEdge(open, id);
        }
    }
    _startTimes[id] = Clock::now();
}

double ProTimer::endTime(const std::string& id) {
    const auto start = _startTimes.find(id);
    if (!pelk::expect(start != _startTimes.end(), "a section ends that was not started")) return 0;
    const double seconds = secondsSince(start->second);
    _startTimes.erase(start);
    return seconds;
}

void ProTimer::add(const std::string& id, double seconds, int calls) {
    Entry& entry = _entries[id];
    entry.time += seconds;
    entry.calls += calls;
}

void ProTimer::print(const std::string& id) const {
    const auto entry = _entries.find(id);
    if (entry == _entries.end()) {
        std::printf("ID:\t%s\tdoes not exist\n", id.c_str());
        return;
    }
    const auto depth = _depth.find(id);
    const auto [calls, time] = entry->second;
    // Sections known only through add have no depth.
    const int indent = depth == _depth.end() ? 0 : 3 * depth->second;
    // For example, 0.25 seconds out of 5 are 250 ms and 5% usage.
    std::printf("%*s[%s] time:\t%.3fms\t|| calls:\t%d\t|| frame usage:\t%.2f%%\n", indent, "", id.c_str(),
                time * 1000, calls, 100 * time / PRINT_EVERY_SECS);
}

void ProTimer::printAll() {
    if (_entries.empty()) return;
    Graph<std::string>::Nodes sections;
    // Unsliced, since the list is read right below.
    pelk::start(_graph.topologicalSort(Slicing::off, sections));

    std::printf("--------------- ProTimer --------------\n  Time ran: \t%ds\t, Frame count:\t%d\n%s\n",
                PRINT_EVERY_SECS, _frameCount, rule);
    for (const std::string& id : sections) {
        print(id);
        clear(id);
    }
    std::printf("%s\n", rule);
    std::fflush(stdout);
    _frameCount = 0;
}

void ProTimer::clear(const std::string& id) {
    // The entry is zeroed but stays, and an open section keeps its start time: its whole length
    // counts in the period in which it ends.
    if (const auto entry = _entries.find(id); entry != _entries.end()) entry->second = {};
    _graph.removeNode(id);
    _depth.erase(id);
}

}  // namespace quarlo
