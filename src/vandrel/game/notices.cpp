#include "vandrel/game/notices.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace vandrel {
namespace {

std::string textOf(const QueuedNotice& notice) {
    const std::string& pluralMessage = notice.last.pluralMessage;
    if (notice.count == 1 || pluralMessage.empty()) return notice.last.singularMessage;
    return quarlo::format(pluralMessage, {{notice.last.count, notice.count}});
}

}  // namespace

double NoticeQueue::frameOf(double time) const { return std::ceil(time / _frameLength); }

void NoticeQueue::addToQueue(const Notice& notice) {
    QueuedNotice& queued = _frames[frameOf(notice.time)][notice.category];
    queued.last = notice;
    ++queued.count;
}

const QueuedNotice* NoticeQueue::getCategoryData(double time, const std::string& category) const {
    const auto frame = _frames.find(frameOf(time));
    if (frame == _frames.end()) return nullptr;
    const auto found = frame->second.find(category);
    return found == frame->second.end() ? nullptr : &found->second;
}

const QueuedNotice* NoticeQueue::pickNotif(const Frame& frame) {
    const auto first = std::ranges::min_element(frame, {}, [](const auto& entry) {
        return std::pair(entry.second.last.priority, entry.second.last.time);
    });
    return first == frame.end() ? nullptr : &first->second;
}

std::vector<TimedText> NoticeQueue::timetable(double earliest) const {
    std::vector<TimedText> told;
    for (const auto& [number, frame] : _frames) {
        const QueuedNotice* notice = pickNotif(frame);
        if (!notice) continue;
        const double first = told.empty() ? std::max(notice->last.time, earliest) : told.front().seconds;
        told.push_back({textOf(*notice), told.empty() ? first : number * _frameLength + first});
    }
    return told;
}

}  // namespace vandrel
