/*
 * Renders a recipe step by step: the score's notes are played into one wave, then come the room,
 * the loudness and, unless it is a loop, the trimming of the end.
 */
#include "atelier/sound/Sound.h"

#include "atelier/sound/Room.h"

#include <nlohmann/json.hpp>

namespace atelier {

Wave renderSound(const nlohmann::json& recipe, const Band& band) {
    constexpr double ringingOut = 3;
    const bool loop = recipe.value("loop", false);

    const Score score = readScore(recipe, band);
    Wave wave(loop ? score.seconds : score.seconds + ringingOut);
    for (const PlayedNote& played : score.notes) played.instrument->play(played.note, wave, loop);
    addRoom(wave, recipe.value("room", 0.12), loop);
    setLoudness(wave, recipe.value("loudness", -20.0));
    if (!loop) trimEnd(wave);
    return wave;
}

}  // namespace atelier
