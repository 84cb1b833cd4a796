#include "pelk/sound/Mixer.h"

#include "pelk/base/GameThread.h"
#include "pelk/base/Log.h"
#include "pelk/base/contains.h"
#include "pelk/sound/Voice.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <utility>

namespace pelk {
namespace {

/// Many loud sounds at once bend gently towards the limit instead of cracking at it.
float soften(float sample) {
    constexpr float knee = 0.8f;
    const float size = std::abs(sample);
    if (size <= knee) return sample;
    const float bent = knee + (1 - knee) * std::tanh((size - knee) / (1 - knee));
    return std::copysign(bent, sample);
}

}  // namespace

Mixer::Mixer(GameThread& gameThread) : _gameThread(gameThread) {}

Mixer::~Mixer() {
    if (_device == 0) return;
    SDL_CloseAudioDevice(_device);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool Mixer::openDevice() {
    if (_device != 0) return true;
    SDL_AudioSpec wanted{};
    wanted.freq = rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.userdata = this;
    wanted.callback = [](void* mixer, Uint8* bytes, int length) {
        static_cast<Mixer*>(mixer)->mix(
            {reinterpret_cast<float*>(bytes), static_cast<std::size_t>(length) / sizeof(float)});
    };
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
        _device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (_device == 0) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    if (_device == 0) {
        logLine(Severity::info, "pelk.Mixer", std::string("No loudspeakers: ") + SDL_GetError());
        return false;
    }
    SDL_PauseAudioDevice(_device, 0);
    return true;
}

void Mixer::pass(double seconds) {
    if (_device != 0) return;
    // After a standstill the sounds go on where they were, as on a loudspeaker.
    constexpr double longestFrame = 10;
    _owed += std::min(seconds, longestFrame) * rate;
    while (_owed >= 1) {
        const auto pairs = static_cast<std::size_t>(std::min(_owed, 1024.0));
        _owed -= static_cast<double>(pairs);
        _block.resize(pairs * 2);
        mix(_block);
        if (_listener) _listener(_block);
    }
}

void Mixer::add(const std::shared_ptr<Voice>& voice) {
    if (!contains(_voices, voice)) _voices.push_back(voice);
}

bool Mixer::cutOff(Voice& voice) {
    if (!voice.playing) return false;
    constexpr std::size_t samples = 2 * rate * 5 / 1000;
    if (_ends.size() < samples) _ends.resize(samples);
    const double position = voice.position;
    const float volume = std::exchange(voice.volume, 0.0f);
    voice.addTo(std::span(_ends).first(samples));
    voice.volume = volume;
    voice.playing = false;
    // Whoever is paused in its last moments has its end still to come.
    if (voice.position >= voice.length()) voice.seek(position);
    return true;
}

void Mixer::mix(std::span<float> samples) {
    std::fill(samples.begin(), samples.end(), 0.0f);
    const std::lock_guard lock(_mutex);
    if (_voices.empty() && _ends.empty()) return;
    const auto heard = static_cast<std::ptrdiff_t>(std::min(samples.size(), _ends.size()));
    std::copy_n(_ends.begin(), heard, samples.begin());
    _ends.erase(_ends.begin(), _ends.begin() + heard);
    for (const std::shared_ptr<Voice>& voice : _voices) {
        if (!voice->playing) continue;
        voice->addTo(samples);
        if (!voice->playing && voice->onEnd) _gameThread.post(voice->onEnd);
    }
    std::erase_if(_voices, [](const std::shared_ptr<Voice>& voice) { return !voice->playing; });
    for (float& sample : samples) sample = soften(gain * sample);
}

}  // namespace pelk
