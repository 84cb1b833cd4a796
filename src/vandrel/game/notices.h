#pragma once

#include "quarlo/localization/LocalizedString.h"

#include <map>
#include <string>
#include <vector>

namespace vandrel {

/// Something in the city that is worth coming back for.
struct Notice {
    static constexpr int DEFAULT_PRIORITY = 1000;

    std::string category;             ///< those of one kind that come close together become one notice
    int priority = DEFAULT_PRIORITY;  ///< the lowest number is told
    double time = 0;                  ///< seconds from now
    std::string singularMessage;
    /// For several at once; `${...}` with the name in `count` says how many. Without it the text above.
    quarlo::LocalizedString pluralMessage{};
    std::string count{};
};

struct TimedText {
    std::string text;
    double seconds = 0;  ///< from now
};

/// The last of its kind in a frame of time speaks for all of them.
struct QueuedNotice {
    Notice last;
    int count = 0;
};

/// What waits to be told, by frames of time and by category.
class NoticeQueue {
public:
    using Frame = std::map<std::string, QueuedNotice>;

    /// In seconds: the length of each frame.
    explicit NoticeQueue(double frameLength) : _frameLength(frameLength) {}

    void addToQueue(const Notice& notice);
    /// Those of the category in the frame of that time; nullptr when there are none.
    [[nodiscard]] const QueuedNotice* getCategoryData(double time, const std::string& category) const;
    /// The most important one, or nullptr.
    [[nodiscard]] static const QueuedNotice* pickNotif(const Frame& frame);
    /// At most one notice in each frame, the first not before `earliest`. The later ones come as long after
    /// the end of their frame as the first one after now.
    [[nodiscard]] std::vector<TimedText> timetable(double earliest) const;

private:
    /// A whole number, which may be too large for an int: a till can take ages to fill.
    [[nodiscard]] double frameOf(double time) const;

    double _frameLength;
    std::map<double, Frame> _frames;
};

}  // namespace vandrel
