#include "vandrel/game/notices.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

namespace vandrel {
namespace {

/// The last of its kind in a frame speaks for all of them.
struct Group {
    Notice last;
    int count = 0;
};

std::string textOf(const Group& group) {
    const std::string& severally = group.last.severally;
    if (group.count == 1 || severally.empty()) return group.last.text;
    return quarlo::format(severally, {{group.last.count, group.count}});
}

}  // namespace

std::vector<TimedText> timetableOf(const std::vector<Notice>& notices, double frame, double earliest) {
    std::map<double, std::map<std::string, Group>> frames;
    for (const Notice& notice : notices) {
        Group& group = frames[std::ceil(notice.time / frame)][notice.category];
        group.last = notice;
        ++group.count;
    }

    std::vector<std::pair<double, Group>> told;
    for (const auto& [number, groups] : frames) {
        const auto first = std::ranges::min_element(groups, {}, [](const auto& group) {
            return std::pair(group.second.last.priority, group.second.last.time);
        });
        told.emplace_back(number * frame, first->second);
    }

    std::vector<TimedText> timetable;
    for (const auto& [endOfFrame, group] : told) {
        const double first =
            timetable.empty() ? std::max(group.last.time, earliest) : timetable.front().seconds;
        timetable.push_back({textOf(group), timetable.empty() ? first : endOfFrame + first});
    }
    return timetable;
}

}  // namespace vandrel
