#include "pelk/skeleton/AnimationState.h"

#include <algorithm>
#include <cmath>

namespace pelk {

bool AnimationState::setAnimation(std::string_view name, Playing playing) {
    const SkeletonAnimation* next = _data->findAnimation(name);
    if (!next) return false;
    _previous = {};
    if (const double seconds = getMix(next); seconds > 0) {
        _previous = _current;
        _fadeSeconds = seconds;
        _fadeTime = 0;
    }
    _current = {next, playing, 0};
    return true;
}

void AnimationState::update(double seconds) {
    _current.time += seconds;
    _previous.time += seconds;
    _fadeTime += seconds;
}

void AnimationState::setStartTime(double seconds) {
    if (_fadeTime >= _fadeSeconds) _previous = {};  // it has faded, and doesn't come back
    _current.time = _previous.time = _fadeTime = seconds;
}

double AnimationState::shownTime(const Track& track) const {
    const double length = track.animation->duration;
    if (_cachePerSecond <= 0 || length <= 0) return track.time;
    const double time = track.playing == Playing::inLoop ? std::fmod(track.time, length) : track.time;
    if (time < 0 || time >= length) return track.time;
    const int step = static_cast<int>(time * _cachePerSecond);
    return _firstTimes.try_emplace({track.animation, step}, time).first->second;
}

void AnimationState::apply(SkeletonPose& pose) const {
    if (!_current.animation) return;
    float weight = 1;
    if (_previous.animation && _fadeTime < _fadeSeconds) {
        _previous.animation->apply(pose, shownTime(_previous), _previous.playing);
        weight = static_cast<float>(_fadeTime / _fadeSeconds);
    }
    _current.animation->apply(pose, shownTime(_current), _current.playing, weight);
}

bool AnimationState::setMix(std::string_view from, std::string_view to, double seconds) {
    const Fade fade{_data->findAnimation(from), _data->findAnimation(to), seconds};
    if (!fade.from || !fade.to) return false;
    _fades.insert(_fades.begin(), fade);  // the latest word counts
    return true;
}

double AnimationState::getMix(const SkeletonAnimation* next) const {
    const auto fade = std::find_if(_fades.begin(), _fades.end(), [&](const Fade& f) {
        return f.from == _current.animation && f.to == next;
    });
    return fade == _fades.end() ? 0 : fade->seconds;
}

}  // namespace pelk
