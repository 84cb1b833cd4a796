#pragma once

#include "pelk/skeleton/SkeletonPose.h"

#include <map>
#include <string_view>
#include <utility>
#include <vector>

namespace pelk {

/// Plays one animation at a time, faded over from the one before where a fade was set for the two.
class AnimationState {
public:
    explicit AnimationState(std::shared_ptr<const SkeletonData> data) : _data(std::move(data)) {}

    /// false when the skeleton has no such animation; the current one then goes on.
    bool setAnimation(std::string_view name, Playing playing);
    void update(double seconds);
    void apply(SkeletonPose& pose) const;

    [[nodiscard]] const SkeletonAnimation* current() const { return _current.animation; }
    [[nodiscard]] bool isLooping() const { return _current.playing == Playing::inLoop; }
    /// Seconds since the animation began; it grows on past the end.
    [[nodiscard]] double time() const { return _current.time; }
    void setStartTime(double seconds);

    /// Seconds over which `to` takes over from `from`. false when one of them doesn't exist.
    bool setMix(std::string_view from, std::string_view to, double seconds);

    /// Divides animations into so many steps a second. Whenever one comes by again it looks as it did the
    /// first time. 0 shows every moment.
    void setCachePerSecond(double steps) { _cachePerSecond = steps; }

private:
    struct Track {
        const SkeletonAnimation* animation = nullptr;
        Playing playing = Playing::once;
        double time = 0;
    };
    struct Fade {
        const SkeletonAnimation* from;
        const SkeletonAnimation* to;
        double seconds;
    };
    [[nodiscard]] double shownTime(const Track& track) const;
    [[nodiscard]] double getMix(const SkeletonAnimation* next) const;

    std::shared_ptr<const SkeletonData> _data;
    std::vector<Fade> _fades;
    Track _current, _previous;
    double _fadeTime = 0, _fadeSeconds = 0;
    double _cachePerSecond = 0;
    /// By animation and step, the time at which it was first shown.
    mutable std::map<std::pair<const SkeletonAnimation*, int>, double> _firstTimes;
};

}  // namespace pelk
