#include "pelk/sound/Sound.h"

#include "pelk/sound/Mixer.h"
#include "pelk/sound/Voice.h"

#include <algorithm>
#include <utility>

namespace pelk {

using Callback = std::function<void()>;

struct Sound::State {
    std::shared_ptr<Voice> voice = std::make_shared<Voice>();
    // The game hears of an end a little later, when the voice may already play again: each playing has its
    // own.
    std::shared_ptr<Callback> onStop = std::make_shared<Callback>();
};

namespace {

void tellOnce(Callback& onStop) {
    if (const auto callback = std::exchange(onStop, nullptr)) callback();
}

}  // namespace

Sound::Sound() : _state(std::make_shared<State>()) {}

Sound::~Sound() {
    const std::lock_guard lock(mixer()._mutex);
    mixer().cutOff(*_state->voice);
    _state->voice->onEnd = nullptr;
}

bool Sound::load(const std::string& path, Source source) {
    std::unique_ptr<OggFile> file =
        OggFile::open(path, source == Source::memory ? OggFile::Source::memory : OggFile::Source::file);
    const bool loaded = file != nullptr;
    const std::lock_guard lock(mixer()._mutex);
    mixer().cutOff(*_state->voice);
    _state->voice->setSource(std::move(file));
    return loaded;
}

void Sound::play() {
    const std::lock_guard lock(mixer()._mutex);
    Voice& voice = *_state->voice;
    if (voice.length() <= 0) return;
    // A sound that is still heard begins anew; a paused one goes on.
    const bool wasHeard = mixer().cutOff(voice);
    const bool hasEnded = !wasHeard && voice.position >= voice.length();
    if (hasEnded) _state->onStop = std::make_shared<Callback>();
    if (wasHeard || hasEnded) voice.rewind();
    voice.onEnd = [waiting = std::weak_ptr(_state), onStop = _state->onStop] {
        if (const auto state = waiting.lock()) tellOnce(*onStop);
    };
    voice.playing = true;
    mixer().add(_state->voice);
}

void Sound::pause() {
    const std::lock_guard lock(mixer()._mutex);
    mixer().cutOff(*_state->voice);
}

void Sound::stop() {
    bool wasPlaying = false;
    {
        const std::lock_guard lock(mixer()._mutex);
        wasPlaying = mixer().cutOff(*_state->voice);
        _state->voice->rewind();
    }
    const std::shared_ptr<State> state = _state;
    if (wasPlaying) tellOnce(*state->onStop);
}

bool Sound::isPlaying() const {
    const std::lock_guard lock(mixer()._mutex);
    return _state->voice->playing;
}

void Sound::setLooping(bool looping) {
    const std::lock_guard lock(mixer()._mutex);
    _state->voice->looping = looping;
}

void Sound::setVolume(double volume) {
    const std::lock_guard lock(mixer()._mutex);
    _state->voice->volume = static_cast<float>(std::clamp(volume, 0.0, 1.0));
}

double Sound::getVolume() const {
    const std::lock_guard lock(mixer()._mutex);
    return _state->voice->volume;
}

Move Sound::seekVolume(double volume, double seconds) {
    const double from = getVolume();
    return moves().start(seconds, ease::linear, _state,
                         [this, from, volume](double part) { setVolume(from + (volume - from) * part); });
}

double Sound::getPosition() const {
    const std::lock_guard lock(mixer()._mutex);
    return _state->voice->position / _state->voice->rate();
}

void Sound::setPosition(double seconds) {
    const std::lock_guard lock(mixer()._mutex);
    Voice& voice = *_state->voice;
    const bool goesOn = mixer().cutOff(voice);
    voice.seek(seconds * voice.rate());
    voice.playing = goesOn;
}

double Sound::getLength() const {
    const std::lock_guard lock(mixer()._mutex);
    return _state->voice->length() / _state->voice->rate();
}

void Sound::onStop(std::function<void()> callback) { *_state->onStop = std::move(callback); }

}  // namespace pelk
