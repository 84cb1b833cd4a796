#include "atelier/sound/Sounds.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <cmath>
#include <stdexcept>

namespace atelier {
namespace {

using nlohmann::json;

Band flutes() {
    return {
        {"flute",
         json::parse(R"({"harmonics": [1], "sustain": 1, "release": 0.5, "from": "C4"})").get<Instrument>()}};
}

json song(const std::string& line) {
    return {{"tempo", 120},
            {"beatsPerBar", 4},
            {"chords", "C F7 | Am"},
            {"parts", {{{"plays", "flute"}, {"line", line}}}}};
}

TEST(Score, FollowsNotesAndChords) {
    const Band band = flutes();
    struct Case {
        const char* line;
        std::vector<std::pair<double, double>> notes;  // seconds and pitch
    };
    const Case cases[] = {
        {"C4:1 Bb4:2 F#5:1 | -:4", {{0, 60}, {0.5, 70}, {1.5, 78}}},
        {"1:2 7 | 3:4", {{0, 60}, {1, 63}, {2, 60}}},
        {"-:2 * | -:4", {{1, 65}, {1, 69}, {1, 60}, {1, 63}}},
        {"x:4", {{0, 60}, {2, 60}}},  // a short line starts again
    };
    for (const Case& c : cases) {
        const Score score = readScore(song(c.line), band);
        std::vector<std::pair<double, double>> notes;
        for (const PlayedNote& played : score.notes) notes.emplace_back(played.note.start, played.note.pitch);
        EXPECT_EQ(notes, c.notes) << c.line;
        EXPECT_DOUBLE_EQ(score.seconds, 4) << c.line;
    }
}

TEST(Score, NamesTheBarThatIsWrong) {
    const Band band = flutes();
    try {
        (void)readScore(song("C4:4 | C4:3"), band);
        FAIL() << "a bar of three beats passed for one of four";
    } catch (const std::runtime_error& problem) {
        EXPECT_NE(std::string(problem.what()).find("flute: bar 2"), std::string::npos) << problem.what();
    }
}

TEST(Sound, LoopRingsOnIntoItsBeginning) {
    // Only the last half second is played; what rings after it belongs to the loop's start.
    const json recipe = {{"loop", true},
                         {"beats", 2},
                         {"loudness", -20},
                         {"parts", {{{"plays", "flute"}, {"at", 1.5}, {"line", "A4:.5"}, {"detached", 1}}}}};
    const Wave wave = renderSound(recipe, flutes());
    ASSERT_DOUBLE_EQ(wave.seconds(), 2);

    const auto strength = [&](double from, double to) {
        double peak = 0;
        for (int i = int(from * sampleRate); i < int(to * sampleRate); ++i)
            peak = std::max(peak, double(std::abs(wave.left[i])));
        return peak;
    };
    EXPECT_GT(strength(0, 0.1), 0.3 * strength(1.5, 2));
    EXPECT_LT(strength(1, 1.4), 0.05 * strength(1.5, 2));
}

}  // namespace
}  // namespace atelier
