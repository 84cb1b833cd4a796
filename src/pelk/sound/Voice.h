#pragma once

#include "pelk/sound/OggFile.h"

#include <functional>
#include <memory>
#include <span>
#include <vector>

namespace pelk {

/// What the mixer plays. Used under the mixer's lock only.
class Voice {
public:
    /// Adds to the samples. Each block glides from the last volume to the present one, so that nothing
    /// clicks; only a sound's beginning is heard as it is.
    void addTo(std::span<float> samples);

    /// From the start of a sound that was just opened. It takes memory for decoding when it is first heard.
    void setSource(std::unique_ptr<OggFile> opened);
    void rewind() { seek(0); }
    void seek(double position);
    [[nodiscard]] double length() const;
    [[nodiscard]] int rate() const;

    bool playing = false;
    bool looping = false;
    float volume = 1;
    double position = 0;  // in the sound's own sample pairs
    std::function<void()> onEnd;

private:
    /// The sample pair at a whole position, or nullptr behind the end.
    [[nodiscard]] const float* pairAt(std::size_t index);

    std::unique_ptr<OggFile> _source;
    float _lastVolume = 0;
    std::vector<float> _window;  // the part that is decoded
    std::size_t _windowBegin = 0;
};

}  // namespace pelk
