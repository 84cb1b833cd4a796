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

void Settings::apply() const {
    quarlo::audioService().enableSounds(_sound);
    quarlo::audioService().enableMusic(_music);
}

pelk::Json Settings::serialize() const { return {{"sound", _sound}, {"music", _music}}; }

void Settings::deserialize(const quarlo::SavedRecord& record) {
    _sound = _music = false;
    record.read("sound", _sound);
    record.read("music", _music);
}

}  // namespace vandrel
