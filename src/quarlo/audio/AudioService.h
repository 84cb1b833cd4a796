#pragma once

#include "pelk/sound/Sound.h"
#include "pelk/time/Timer.h"
#include "quarlo/base/YieldHelper.h"
#include "quarlo/config/AudioTable.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {

/// Plays every sound of the game by its key: effects, the music of a playlist, music that takes its place for
/// a while, and tracks that run beside it.
class AudioService {
public:
    static constexpr const char* kClassName = "quarlo.system.AudioService";

    // The player's settings.
    void enableSounds(bool enable) { _soundsEnabled = enable; }
    void enableMusic(bool enable);

    [[nodiscard]] pelk::Task preloadSounds(Slicing slicing = Slicing::on);
    void loadSound(const std::string& key, const SoundEntry& entry);
    [[nodiscard]] bool hasSound(const std::string& key) const { return _sounds.contains(key); }
    /// The voice that plays, for callers who loop or stop it; nullptr when nothing is heard.
    std::shared_ptr<pelk::Sound> playSound(const std::string& key, std::function<void()> onStop = {});

    /// Background music.
    void setBGMPlaylist(std::vector<std::string> keys);
    void playBGM();
    void nextBGM();
    /// Interrupts the music; with a callback it fades out first.
    void pauseMusic();
    void pauseMusic(std::function<void()> onSilence);
    void stopMusic();
    /// Music in place of the background's, for example a parade's. Each switch is answered by a release; the
    /// background comes back when the last one has been released.
    void switchMusic(const std::string& key);
    void releaseMusic();

    /// Looping tracks beside the background music.
    void playSecondaryBGM(const std::string& key);
    /// nullptr before it was first played. Its volume is the caller's to drive.
    [[nodiscard]] std::shared_ptr<pelk::Sound> getSecondaryBGM(const std::string& key) const;
    void playSecondaryBGMs();
    void stopSecondaryBGMs();

private:
    struct Effect {
        std::vector<std::shared_ptr<pelk::Sound>> voices;
        std::optional<int> limit;
    };

    [[nodiscard]] bool isMusicOn() const;
    [[nodiscard]] std::shared_ptr<pelk::Sound> findVoice(const std::string& key, Effect& effect) const;
    void duckMusicFor(double seconds);
    /// Music that begins during a fanfare begins as low as what it follows.
    [[nodiscard]] double volumeAtStart(const MusicEntry& entry) const;
    void watchMusic();
    void playDifferentMusic(const std::string& key);
    void startSwitchedMusic(const std::string& key);
    void fadeOutSwitchedMusic();

    std::map<std::string, Effect> _sounds;

    std::shared_ptr<pelk::Sound> _background;
    std::string _backgroundFile;
    bool _backgroundPlays = false;
    std::vector<std::string> _playlist;
    std::size_t _playlistIndex = 0;
    pelk::Timer _watchdog, _duck;
    double _duckEnd = 0;

    /// Keys in the order they were switched to.
    std::vector<std::string> _switches;
    /// Starts once the background has faded; empty when nothing is to start.
    std::string _nextKey;
    std::string _switchedKey;
    std::shared_ptr<pelk::Sound> _switched;
    std::map<std::string, std::shared_ptr<pelk::Sound>> _switchable;

    std::map<std::string, std::shared_ptr<pelk::Sound>> _secondary;
    bool _soundsEnabled = true;
    bool _musicEnabled = true;
};

[[nodiscard]] AudioService& audioService();

}  // namespace quarlo
