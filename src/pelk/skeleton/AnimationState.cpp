#include "pelk/skeleton/AnimationState.h"

#include <algorithm>

namespace pelk {

bool AnimationState::play(std::string_view name, Playing playing) {
    const SkeletonAnimation* next = _data->findAnimation(name);
    if (!next) return false;
    _previous = {};
    if (const double seconds = fadeTo(next); seconds > 0) {
        _previous = _current;
        _fadeSeconds = seconds;
        _fadeTime = 0;
    }
    _current = {next, playing, 0};
    return true;
}

void AnimationState::advance(double seconds) {
    _current.time += seconds;
    _previous.time += seconds;
    _fadeTime += seconds;
}

void AnimationState::setTime(double seconds) { _current.time = _previous.time = _fadeTime = seconds; }

void AnimationState::apply(SkeletonPose& pose) const {
    if (!_current.animation) return;
    float weight = 1;
    if (_previous.animation && _fadeTime < _fadeSeconds) {
        _previous.animation->apply(pose, _previous.time, _previous.playing);
        weight = static_cast<float>(_fadeTime / _fadeSeconds);
    }
    _current.animation->apply(pose, _current.time, _current.playing, weight);
}

bool AnimationState::setFade(std::string_view from, std::string_view to, double seconds) {
    const Fade fade{_data->findAnimation(from), _data->findAnimation(to), seconds};
    if (!fade.from || !fade.to) return false;
    _fades.insert(_fades.begin(), fade);  // the latest word counts
    return true;
}

double AnimationState::fadeTo(const SkeletonAnimation* next) const {
    const auto fade = std::find_if(_fades.begin(), _fades.end(), [&](const Fade& f) {
        return f.from == _current.animation && f.to == next;
    });
    return fade == _fades.end() ? 0 : fade->seconds;
}

}  // namespace pelk
