#pragma once

#include "pelk/time/Move.h"

#include <functional>
#include <memory>
#include <string>

namespace pelk {

/// One voice: a short effect held in memory, or a long piece read while it plays.
class Sound {
public:
    enum class Source { memory, streamed };

    Sound();
    ~Sound();
    Sound(const Sound&) = delete;
    Sound& operator=(const Sound&) = delete;

    /// Ogg Vorbis. false, and a log line, when there is none; such a sound stays silent.
    bool load(const std::string& path, Source source = Source::memory);

    void play();
    void pause();
    void stop();
    [[nodiscard]] bool isPlaying() const;
    void setLooping(bool looping);
    void setVolume(double volume);
    [[nodiscard]] double getVolume() const;
    Move seekVolume(double volume, double seconds);
    /// Seconds.
    [[nodiscard]] double getPosition() const;
    void setPosition(double seconds);
    [[nodiscard]] double getLength() const;
    /// Ask after `play`: called on the game thread, once, when that ends by itself or is stopped.
    void onStop(std::function<void()> callback);

private:
    struct State;
    std::shared_ptr<State> _state;
};

}  // namespace pelk
