#include "pelk/sound/Voice.h"

#include "pelk/sound/Mixer.h"

#include <algorithm>
#include <utility>

namespace pelk {
namespace {

constexpr std::size_t windowSize = 8192;

}  // namespace

int Voice::rate() const { return _source ? _source->rate() : Mixer::rate; }

double Voice::length() const { return _source ? static_cast<double>(_source->length()) : 0; }

void Voice::setSource(std::unique_ptr<OggFile> opened) {
    _source = std::move(opened);
    position = 0;
    _windowBegin = 0;
    _window.clear();
}

void Voice::seek(double to) {
    position = std::clamp(to, 0.0, length());
    if (!_source) return;
    _windowBegin = static_cast<std::size_t>(position);
    _window.clear();
    _source->seek(_windowBegin);
}

const float* Voice::pairAt(std::size_t index) {
    if (!_source) return nullptr;
    if (index >= _windowBegin + _window.size() / 2) {
        // Keep the last pair: the next sample lies between it and the first new one.
        const std::size_t kept = std::min<std::size_t>(_window.size(), 2);
        _windowBegin += (_window.size() - kept) / 2;
        _window.erase(_window.begin(), _window.end() - static_cast<std::ptrdiff_t>(kept));
        _window.reserve(2 * (windowSize + 1));
        _source->read(_window, windowSize);
    }
    if (index < _windowBegin || index >= _windowBegin + _window.size() / 2) return nullptr;
    return &_window[(index - _windowBegin) * 2];
}

void Voice::addTo(std::span<float> samples) {
    const double step = static_cast<double>(rate()) / Mixer::rate;
    const std::size_t pairs = samples.size() / 2;
    if (position == 0) _lastVolume = volume;  // a stroke at the very beginning would be muffled
    const float volumeStep = (volume - _lastVolume) / static_cast<float>(std::max<std::size_t>(pairs, 1));

    for (std::size_t i = 0; i < pairs && playing; ++i) {
        const auto index = static_cast<std::size_t>(position);
        const float* pair = pairAt(index);
        if (!pair) {
            if (looping && position > 0) {
                rewind();
                --i;
                continue;
            }
            playing = false;
            break;
        }
        const float left = pair[0], right = pair[1];
        const float* next = pairAt(index + 1);
        const auto part = static_cast<float>(position - static_cast<double>(index));
        const float gain = _lastVolume + volumeStep * static_cast<float>(i + 1);
        samples[i * 2] += gain * (left + part * ((next ? next[0] : left) - left));
        samples[i * 2 + 1] += gain * (right + part * ((next ? next[1] : right) - right));
        position += step;
    }
    _lastVolume = playing ? volume : 0;
}

}  // namespace pelk
