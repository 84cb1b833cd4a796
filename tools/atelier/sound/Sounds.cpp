/*
 * Turns the recipe files of the sound folder into jobs that write Ogg files and into a sheet of
 * waveforms. Both read the band and the recipes only when they run, and both go through
 * renderSound, which reads the score, plays its notes into one wave and finishes it with room,
 * loudness and trimming. A recipe file holds one recipe or an array of them, and readRecipes makes
 * both look alike.
 */
#include "atelier/sound/Sounds.h"

#include "atelier/recipes/readRecipe.h"
#include "atelier/recipes/words.h"
#include "atelier/sound/OggFile.h"
#include "atelier/sound/Room.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace atelier {
namespace {

namespace fs = std::filesystem;
using nlohmann::json;

constexpr const char* bandName = "instruments.json";

/// Every file beside the instruments is a recipe or a list of them.
std::vector<fs::path> recipeFiles(const Art& art) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::directory_iterator(art.recipes / "sound")) {
        const fs::path& file = entry.path();
        if (file.extension() == ".json" && file.filename() != bandName) files.push_back(file);
    }
    // A directory is listed in no particular order; sorting keeps jobs and waveforms in the same
    // places.
    std::sort(files.begin(), files.end());
    return files;
}

std::vector<json> readRecipes(const fs::path& file) {
    json content = readRecipe(file);
    if (content.is_array()) return content.get<std::vector<json>>();
    return {std::move(content)};
}

void bakeSound(BundleWriter& bundle, const json& recipe, const Band& band) {
    const std::string file = recipe.at("file");
    naming(file, [&] {
        const Channels channels = recipe.value("stereo", false) ? Channels::stereo : Channels::mono;
        bundle.write(file, encodeOgg(renderSound(recipe, band), channels));
    });
}

// Shows the first 3 seconds of the left side, one peak per column: at a width of 300 a column
// covers 441 samples. Behind the end of a short sound the inner loop does not run and the peak
// stays 0, which leaves a flat line.
void drawWave(Pen& pen, const Wave& wave, double width, double height) {
    constexpr double seconds = 3;
    Points upper, lower;
    for (int x = 0; x < width; ++x) {
        const int from = static_cast<int>(x * seconds * sampleRate / width);
        const int to = std::min(wave.size(), static_cast<int>((x + 1) * seconds * sampleRate / width));
        float peak = 0;
        for (int i = from; i < to; ++i) peak = std::max(peak, std::abs(wave.left[i]));
        upper.push_back({static_cast<double>(x), height / 2 * (1 - peak)});
        lower.push_back({static_cast<double>(x), height / 2 * (1 + peak)});
    }
    // The lower edge is added backwards, so that the outline runs around the shape without
    // crossing itself.
    upper.insert(upper.end(), lower.rbegin(), lower.rend());
    pen.poly(upper).fill(teal).stroke(teal, 1);
}

}  // namespace

Band readBand(const fs::path& file) { return readRecipe(file).get<Band>(); }

Wave renderSound(const json& recipe, const Band& band) {
    constexpr double ringingOut = 3;
    const bool loop = recipe.value("loop", false);

    allowOnly(recipe, {"file", "loudness", "room", "loop", "stereo", "tempo", "beatsPerBar", "swing",
                       "chords", "beats", "parts", "sections", "order"});
    const Score score = readScore(recipe, band);
    // A loop is exactly as long as its score, so that its end meets its beginning. Other sounds
    // get 3 seconds more for releases and echoes.
    Wave wave(loop ? score.seconds : score.seconds + ringingOut);
    for (const PlayedNote& played : score.notes) played.instrument->play(played.note, wave, loop);
    // The order matters: the echo adds to the loudness and so must be there before it is measured,
    // and trimEnd compares with a fixed level, so it needs the final loudness.
    addRoom(wave, recipe.value("room", 0.12), loop);
    setLoudness(wave, recipe.value("loudness", -20.0));
    if (!loop) trimEnd(wave);
    return wave;
}

std::vector<Job> soundJobs(const Art& art) {
    const fs::path bandFile = art.recipes / "sound" / bandName;
    std::vector<Job> jobs;
    for (const fs::path& file : recipeFiles(art)) {
        // The job runs after this loop is over, so it holds copies of both paths.
        jobs.push_back(
            {"sound/" + file.stem().string(), {file, bandFile}, [file, bandFile](BundleWriter& bundle) {
                 const Band band = readBand(bandFile);
                 for (const json& recipe : readRecipes(file)) bakeSound(bundle, recipe, band);
             }});
    }
    return jobs;
}

std::vector<Sheet> soundSheets(const Art& art) {
    constexpr double width = 300, height = 90;
    constexpr int columns = 4;
    const auto draw = [art](Pen& pen) {
        const Band band = readBand(art.recipes / "sound" / bandName);
        int place = 0;
        for (const fs::path& file : recipeFiles(art)) {
            for (const json& recipe : readRecipes(file)) {
                const Wave wave = renderSound(recipe, band);
                // Place 5 goes to column 1 of row 1, at 320 and 110.
                pen.at({10 + place % columns * (width + 10), 10 + place / columns * (height + 10)}, [&] {
                    pen.rect(0, 0, width, height, 8).fill(cream);
                    drawWave(pen, wave, width, height);
                    pen.text(fs::path(recipe.at("file").get<std::string>()).stem().string(), 8, 12, 14, ink,
                             Align::left);
                });
                ++place;
            }
        }
    };
    return {{"sounds", 10 + columns * (width + 10), 10 + 9 * (height + 10), draw}};
}

}  // namespace atelier
