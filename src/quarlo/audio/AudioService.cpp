#include "quarlo/audio/AudioService.h"

#include "pelk/base/findValue.h"
#include "pelk/time/Clock.h"
#include "quarlo/config/Config.h"
#include "quarlo/log/Logger.h"
#include "quarlo/system/DeckService.h"

#include <algorithm>
#include <utility>

namespace quarlo {
namespace {

constinit const Logger audioServiceLog(AudioService::kClassName);

constexpr double fadeSeconds = 0.5;
constexpr double duckedVolume = 0.1;
constexpr double volumeAfterDuck = 0.5;

const MusicEntry* findMusic(const std::string& key) { return pelk::findIn(config().audio.music, key); }

std::shared_ptr<pelk::Sound> makeVoice(const SoundEntry& entry) {
    auto voice = std::make_shared<pelk::Sound>();
    voice->load(deckService().pathForBundleFile(entry.filename));
    voice->setVolume(entry.volume);
    return voice;
}

/// A voice in its last moments may begin anew.
bool isFree(const pelk::Sound& voice) {
    return !voice.isPlaying() || voice.getPosition() * 1.005 >= voice.getLength();
}

}  // namespace

bool AudioService::isMusicOn() const { return config().audio.musicOn && _musicEnabled; }

void AudioService::enableMusic(bool enable) {
    if (enable == _musicEnabled) return;
    _musicEnabled = enable;
    if (enable) {
        playBGM();
        playSecondaryBGMs();
    } else {
        stopMusic();
        stopSecondaryBGMs();
    }
}

// Effects

pelk::Task AudioService::preloadSounds(Slicing slicing) {
    yieldHelper().start(slicing);
    for (const auto& [key, entry] : config().audio.sounds) {
        if (!entry.ignore) loadSound(key, entry);
        co_await yieldHelper().yield(slicing);
    }
}

void AudioService::loadSound(const std::string& key, const SoundEntry& entry) {
    _sounds[key] = {.voices = {makeVoice(entry)}, .limit = entry.max};
}

std::shared_ptr<pelk::Sound> AudioService::findVoice(const std::string& key, Effect& effect) const {
    if (!effect.limit) return effect.voices.front();
    const auto free =
        std::find_if(effect.voices.begin(), effect.voices.end(), [](const auto& v) { return isFree(*v); });
    if (free != effect.voices.end()) return *free;

    const auto entry = config().audio.sounds.find(key);
    if (static_cast<int>(effect.voices.size()) >= *effect.limit || entry == config().audio.sounds.end())
        return nullptr;
    return effect.voices.emplace_back(makeVoice(entry->second));
}

std::shared_ptr<pelk::Sound> AudioService::playSound(const std::string& key, std::function<void()> onStop) {
    const auto effect = _sounds.find(key);
    if (effect == _sounds.end()) {
        audioServiceLog.once(LogLevel::error, "There is no sound named", key);
        return nullptr;
    }
    if (!config().audio.soundsOn || !_soundsEnabled) return nullptr;

    std::shared_ptr<pelk::Sound> voice = findVoice(key, effect->second);
    if (!voice) {
        audioServiceLog.debug(
            "Sound", key, "requested to be played but all of it's capacity is used:", *effect->second.limit);
        return nullptr;
    }
    const auto entry = config().audio.sounds.find(key);
    if (entry != config().audio.sounds.end() && entry->second.expose) duckMusicFor(voice->getLength());
    voice->play();
    if (onStop) voice->onStop(std::move(onStop));
    return voice;
}

void AudioService::duckMusicFor(double seconds) {
    // A short fanfare leaves a longer one its quiet.
    const double end = pelk::clock().elapsed() + seconds;
    if (_duck.isRunning() && end < _duckEnd) return;
    _duckEnd = end;
    const auto setVolume = [this](double volume) {
        for (const auto& music : {_background, _switched}) {
            if (music) music->setVolume(volume);
        }
    };
    setVolume(duckedVolume);
    _duck = pelk::performAfterDelay(seconds, [setVolume] { setVolume(volumeAfterDuck); });
}

double AudioService::volumeAtStart(const MusicEntry& entry) const {
    return _duck.isRunning() ? duckedVolume : entry.volume;
}

// Background music

void AudioService::setBGMPlaylist(std::vector<std::string> keys) {
    _playlist = std::move(keys);
    _playlistIndex = 0;
}

void AudioService::playBGM() {
    const MusicEntry* entry =
        _playlistIndex < _playlist.size() ? findMusic(_playlist[_playlistIndex]) : nullptr;
    if (!entry) return;

    if (!_background) _background = std::make_shared<pelk::Sound>();
    if (_backgroundFile != entry->filename) {
        _backgroundFile = entry->filename;
        _background->load(deckService().pathForBundleFile(entry->filename), pelk::Sound::Source::streamed);
    }
    _background->setVolume(volumeAtStart(*entry));
    _background->setLooping(entry->loop);
    if (!isMusicOn()) return;

    _background->play();
    _backgroundPlays = true;
    watchMusic();
}

void AudioService::watchMusic() {
    _watchdog = pelk::every(1, [this] {
        if (_background->isPlaying()) return;
        _watchdog.stop();
        nextBGM();
    });
}

void AudioService::nextBGM() {
    if (!isMusicOn() || _playlist.empty()) return;
    _backgroundPlays = false;
    if (_background) _background->stop();
    _playlistIndex = (_playlistIndex + 1) % _playlist.size();
    playBGM();
}

void AudioService::pauseMusic() {
    _watchdog.stop();
    _backgroundPlays = false;
    if (_background) _background->pause();
}

void AudioService::pauseMusic(std::function<void()> onSilence) {
    _watchdog.stop();
    _backgroundPlays = false;
    if (_background) {
        _background->seekVolume(0, fadeSeconds).onStop(std::move(onSilence));
    } else {
        onSilence();
    }
}

void AudioService::stopMusic() {
    _watchdog.stop();
    _backgroundPlays = false;
    if (_background) _background->stop();
    if (_switched) _switched->stop();
}

// Music in the background's place

void AudioService::switchMusic(const std::string& key) {
    if (key.empty()) return releaseMusic();
    if (!isMusicOn()) return;
    _switches.push_back(key);
    if (key != _switchedKey) playDifferentMusic(key);
}

void AudioService::releaseMusic() {
    if (!isMusicOn()) {
        // Switched off since: it is silent already, and the next switch must begin anew.
        _switches.clear();
        _nextKey.clear();
        _switched = nullptr;
        _switchedKey.clear();
        return;
    }
    _watchdog.stop();
    const auto pop = [this] {
        if (_switches.empty()) return std::string();
        std::string key = std::move(_switches.back());
        _switches.pop_back();
        return key;
    };
    // The same music switched to twice goes on after the first release.
    const std::string last = pop(), before = pop();
    if (last.empty() || last != before) fadeOutSwitchedMusic();
}

void AudioService::playDifferentMusic(const std::string& key) {
    const bool backgroundPlayed = _backgroundPlays;
    _nextKey = key;
    pauseMusic([this, key] { startSwitchedMusic(key); });
    _backgroundPlays = backgroundPlayed;  // a release resumes it
}

void AudioService::startSwitchedMusic(const std::string& key) {
    if (key != _nextKey) {
        // Released before the background had faded, or switched again.
        if (_nextKey.empty() && !_switched && _backgroundPlays) playBGM();
        return;
    }
    _nextKey.clear();
    const MusicEntry* entry = findMusic(key);
    if (!entry) {
        audioServiceLog.error("Cannot play music: undefined key \"" + key + "\"");
        return;
    }
    if (_background) _background->pause();
    std::shared_ptr<pelk::Sound>& music = _switchable[key];
    if (!music) {
        music = std::make_shared<pelk::Sound>();
        music->load(deckService().pathForBundleFile(entry->filename), pelk::Sound::Source::streamed);
    }
    music->setVolume(volumeAtStart(*entry));
    music->setLooping(entry->loop);
    if (_switched) _switched->stop();
    _switched = music;
    _switchedKey = key;
    if (isMusicOn()) music->play();
}

void AudioService::fadeOutSwitchedMusic() {
    _nextKey.clear();
    if (!_switched) return;
    _switched->seekVolume(0, fadeSeconds).onStop([this] {
        // Whatever is switched to by now ends: another one may have come while this one faded.
        if (const auto ended = std::exchange(_switched, nullptr)) {
            ended->stop();
            if (const MusicEntry* entry = findMusic(_switchedKey)) ended->setVolume(entry->volume);
        }
        _switchedKey.clear();
        if (_backgroundPlays) playBGM();
    });
}

// Tracks beside it

void AudioService::playSecondaryBGM(const std::string& key) {
    const MusicEntry* entry = findMusic(key);
    if (!entry) return;
    std::shared_ptr<pelk::Sound>& track = _secondary[key];
    if (!track) {
        track = std::make_shared<pelk::Sound>();
        track->load(deckService().pathForBundleFile(entry->filename), pelk::Sound::Source::streamed);
        track->setVolume(entry->volume);
        track->setLooping(entry->loop);
    }
    if (isMusicOn()) track->play();
}

std::shared_ptr<pelk::Sound> AudioService::getSecondaryBGM(const std::string& key) const {
    return pelk::findValue(_secondary, key).value_or(nullptr);
}

void AudioService::playSecondaryBGMs() {
    for (const auto& entry : _secondary) entry.second->play();
}

void AudioService::stopSecondaryBGMs() {
    for (const auto& entry : _secondary) entry.second->stop();
}

}  // namespace quarlo
