#include "vandrel/config/audio.h"

#include "vandrel/config/reading/TableFolder.h"

namespace vandrel {

static void readFields(TableRow& row, quarlo::MusicEntry& music) {
    row.require("filename", music.filename);
    row.read({{"volume", music.volume}, {"loop", music.loop}});
}

static void readFields(TableRow& row, quarlo::SoundEntry& sound) {
    row.require("filename", sound.filename);
    row.read(
        {{"volume", sound.volume}, {"max", sound.max}, {"expose", sound.expose}, {"ignore", sound.ignore}});
}

static void readFields(TableRow& row, quarlo::AudioTable& audio) {
    row.require({{"music_on", audio.musicOn},
                 {"sounds_on", audio.soundsOn},
                 {"music", audio.music},
                 {"sounds", audio.sounds}});
}

quarlo::AudioTable loadAudio(TableFolder& tables) {
    return tables.readSettings<quarlo::AudioTable>("audio.json");
}

}  // namespace vandrel
