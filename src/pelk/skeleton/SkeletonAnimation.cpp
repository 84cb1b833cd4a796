#include "pelk/skeleton/SkeletonAnimation.h"

#include "pelk/skeleton/SkeletonPose.h"

#include <algorithm>
#include <cmath>

namespace pelk {
namespace {

/// The time within the animation: a loop wraps around, and stands still when it has no length.
float timeWithin(double time, double duration, Playing playing) {
    if (playing == Playing::once) return static_cast<float>(time);
    if (duration <= 0) return 0;
    return static_cast<float>(time - std::floor(time / duration) * duration);
}

/// The key that holds at `time`, which must not lie before the first one.
template <class Key>
const Key& keyAt(const std::vector<Key>& keys, float time) {
    const auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                       [](float t, const Key& key) { return t < key.time; });
    return *(next - 1);
}

/// Hands the values at `time` to `use`, unless the first key is still to come.
template <std::size_t channels, class Use>
void sample(const Timeline<channels>& timeline, const std::vector<KeyCurve>& curves, float time, Use use) {
    if (time < timeline.keys.front().time) return;
    const auto& key = keyAt(timeline.keys, time);
    if (&key == &timeline.keys.back()) return use(key.value);

    const auto& next = *(&key + 1);
    float part = (time - key.time) / (next.time - key.time);
    if (key.curve) part = curves[*key.curve](part);
    std::array<float, channels> value;
    for (std::size_t i = 0; i < channels; ++i) {
        value[i] = key.value[i] + (next.value[i] - key.value[i]) * part;
    }
    use(value);
}

void blend(float& value, float target, float weight) { value += (target - value) * weight; }

}  // namespace

float shortestTurn(float degrees) {
    if (degrees > 180) return degrees - 360 * std::ceil((degrees - 180) / 360);
    if (degrees < -180) return degrees + 360 * std::ceil((-degrees - 180) / 360);
    return degrees;
}

KeyCurve KeyCurve::stepped() {
    KeyCurve curve;
    curve._kind = Kind::stepped;
    return curve;
}

KeyCurve KeyCurve::bezier(float cx1, float cy1, float cx2, float cy2) {
    KeyCurve curve;
    curve._kind = Kind::bezier;
    for (std::size_t i = 0; i < curve._points.size(); ++i) {
        const float t = static_cast<float>(i + 1) / 10, s = 1 - t;
        const float first = 3 * s * s * t, second = 3 * s * t * t, last = t * t * t;
        curve._points[i] = {first * cx1 + second * cx2 + last, first * cy1 + second * cy2 + last};
    }
    return curve;
}

float KeyCurve::operator()(float part) const {
    if (_kind == Kind::linear) return part;
    if (_kind == Kind::stepped) return 0;
    Point from{0, 0};
    for (const Point& to : _points) {
        if (part <= to.x) return from.y + (to.y - from.y) * (part - from.x) / (to.x - from.x);
        from = to;
    }
    return from.y + (1 - from.y) * (part - from.x) / (1 - from.x);
}

void SkeletonAnimation::apply(SkeletonPose& pose, double time, Playing playing, float weight) const {
    const float t = timeWithin(time, duration, playing);
    const std::vector<BoneData>& setup = pose.data().bones;
    const auto bones = pose.bones();
    const auto slots = pose.slots();

    for (const auto& timeline : rotations) {
        sample(timeline, curves, t, [&](const std::array<float, 1>& value) {
            const float target = setup[timeline.target].rotation + value[0];
            float& rotation = bones[timeline.target].rotation;
            rotation = weight < 1 ? rotation + shortestTurn(target - rotation) * weight : target;
        });
    }
    for (const auto& timeline : translations) {
        sample(timeline, curves, t, [&](const std::array<float, 2>& value) {
            blend(bones[timeline.target].x, setup[timeline.target].x + value[0], weight);
            blend(bones[timeline.target].y, setup[timeline.target].y + value[1], weight);
        });
    }
    for (const auto& timeline : scales) {
        sample(timeline, curves, t, [&](const std::array<float, 2>& value) {
            blend(bones[timeline.target].scaleX, setup[timeline.target].scaleX - 1 + value[0], weight);
            blend(bones[timeline.target].scaleY, setup[timeline.target].scaleY - 1 + value[1], weight);
        });
    }
    // Before the colours: putting on an attachment may colour its slot.
    for (const LookTimeline& timeline : looks) {
        if (t < timeline.keys.front().time) continue;
        pose.setAttachment(timeline.slot, pose.attachmentOf(keyAt(timeline.keys, t).look));
    }
    for (const auto& timeline : colors) {
        // The last one holds, whatever the animation before it still shows.
        const float share = t < timeline.keys.back().time ? weight : 1;
        sample(timeline, curves, t, [&](const std::array<float, 4>& value) {
            SlotColor& color = slots[timeline.target].color;
            blend(color.r, value[0], share);
            blend(color.g, value[1], share);
            blend(color.b, value[2], share);
            blend(color.a, value[3], share);
        });
    }
}

}  // namespace pelk
