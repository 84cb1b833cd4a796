#include "vandrel/game/player/Settings.h"

#include "quarlo/audio/AudioService.h"

namespace vandrel {

void Settings::enableSound(bool on) {
    _sound = on;
    quarlo::audioService().enableSounds(on);
}

void Settings::enableMusic(bool on) {
    _music = on;
    quarlo::audioService().enableMusic(on);
}

pelk::Json Settings::serialize() const { return {{"sound", _sound}, {"music", _music}}; }

void Settings::deserialize(const quarlo::SavedRecord& record) {
    bool sound = false, music = false;
    record.read("sound", sound);
    record.read("music", music);
    enableSound(sound);
    enableMusic(music);
}

}  // namespace vandrel
