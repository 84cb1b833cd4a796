#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <vector>

namespace pelk {

class GameThread;
class Voice;

/// Adds up what sounds at a moment. A sound device pulls the sum; without one time passes with the frames,
/// and tests hear what would have been played.
class Mixer {
public:
    static constexpr int rate = 44100;
    /// Sounds are played at about half of their volume, so that several have room: without this, all of the
    /// game would be softer than what else a phone plays.
    static constexpr float gain = 2;

    explicit Mixer(GameThread& gameThread);
    ~Mixer();

    /// Opens the device's loudspeakers. false, and a log line, where there are none: the game goes on in
    /// silence.
    bool openDevice();
    /// Lets time pass, with every frame; only without a device does it play.
    void pass(double seconds);
    /// Hears the stereo samples that are played without a device.
    void setListener(std::function<void(std::span<const float>)> listener) {
        _listener = std::move(listener);
    }

private:
    friend class Sound;
    friend class Voice;

    void add(const std::shared_ptr<Voice>& voice);
    /// Ends a voice before its time, without a pop: what it would have played next falls silent within a few
    /// milliseconds. false when it was silent already.
    bool cutOff(Voice& voice);
    /// Fills the samples; runs on the device's thread where there is one.
    void mix(std::span<float> samples);

    GameThread& _gameThread;
    std::mutex _mutex;  // guards every voice as well
    std::vector<std::shared_ptr<Voice>> _voices;
    std::function<void(std::span<const float>)> _listener;
    std::vector<float> _ends;  // of voices that were cut off, from the next sample on
    double _owed = 0;          // part of a sample that frames have not played yet
    std::vector<float> _block;
    unsigned int _device = 0;
};

/// The platform's own.
[[nodiscard]] Mixer& mixer();

}  // namespace pelk
