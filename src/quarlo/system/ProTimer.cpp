#include "quarlo/system/ProTimer.h"

#include "pelk/base/guard.h"
#include "quarlo/device/Host.h"

#include <algorithm>
#include <cstdio>

namespace quarlo {
namespace {

constexpr double secondsPerReport = 5;
constexpr const char* rule = "---------------------------------------\n";

}  // namespace

ProTimer::ProTimer() {
    if (!host().debug) return;
    _frameCounter = GameLoop([this](double) { ++_frames; });
    _reporter = GameLoop(secondsPerReport, [this](double) { std::fputs(takeReport().c_str(), stdout); });
}

void ProTimer::start(const std::string& id) {
    Section* section = find(id);
    if (!section) {
        const auto open = std::ranges::count(_sections, true, &Section::isOpen);
        section = &_sections.emplace_back(Section{.id = id, .depth = static_cast<int>(open)});
    }
    section->isOpen = true;
    section->started = Clock::now();
}

void ProTimer::addCurrent(const std::string& id) {
    Section* section = find(id);
    if (!pelk::expect(section && section->isOpen, "a section ends that was not started")) return;
    section->time += Clock::now() - section->started;
    section->isOpen = false;
    ++section->calls;
}

std::string ProTimer::takeReport() {
    if (_sections.empty()) return {};

    char line[160];
    std::snprintf(line, sizeof line, "  Time ran: \t%gs\t, Frame count:\t%d\n", secondsPerReport, _frames);
    std::string report = std::string("--------------- ProTimer --------------\n") + line + rule;
    for (const Section& section : _sections) {
        const double seconds = std::chrono::duration<double>(section.time).count();
        const double usage = 100 * seconds / secondsPerReport;
        std::snprintf(line, sizeof line, "] time:\t%.3fms\t|| calls:\t%d\t|| frame usage:\t%.2f%%\n",
                      seconds * 1000, section.calls, usage);
        report += std::string(3 * static_cast<std::size_t>(section.depth), ' ') + "[" + section.id + line;
    }
    report += rule;

    // A section that is open now counts in the next report.
    std::erase_if(_sections, [](const Section& section) { return !section.isOpen; });
    for (Section& section : _sections) section = {section.id, section.depth, 0, {}, section.started, true};
    _frames = 0;
    return report;
}

ProTimer::Section* ProTimer::find(const std::string& id) {
    const auto section = std::ranges::find(_sections, id, &Section::id);
    return section == _sections.end() ? nullptr : &*section;
}

}  // namespace quarlo
