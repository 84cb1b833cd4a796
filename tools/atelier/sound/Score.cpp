/*
 * Turns a JSON recipe into a list of timed notes. readScore hands one section after another to a
 * ScoreReader, which splits the chords into bars and the lines into tokens, finds the pitches of
 * the tokens and appends the notes to its score. Places are counted in beats from the start of the
 * section; add() turns them into seconds with the help of _sectionStart, which moves on only when
 * a section is complete, so sections must be read in playing order. The notes point into the band,
 * which must therefore outlive the score.
 */
#include "atelier/sound/Score.h"

#include "atelier/recipes/words.h"

#include <nlohmann/json.hpp>

#include <array>
#include <cmath>
#include <optional>
#include <sstream>
#include <stdexcept>

namespace atelier {
namespace {

using nlohmann::json;

struct Chord {
    int root = 0;
    std::vector<int>
        tones;  // semitones above the root: first, third, fifth, and the seventh or sixth if it has one
};

// pitchesOf picks a tone by its place in the list, so the order of the numbers counts.
const std::map<std::string, std::vector<int>> chordKinds = {
    {"", {0, 4, 7}},       {"m", {0, 3, 7}},       {"7", {0, 4, 7, 10}}, {"maj7", {0, 4, 7, 11}},
    {"m7", {0, 3, 7, 10}}, {"6", {0, 4, 7, 9}},    {"m6", {0, 3, 7, 9}}, {"dim", {0, 3, 6, 9}},
    {"9", {0, 4, 10, 14}}, {"sus", {0, 5, 7, 10}},
};

/// Reads the letter and its sharps or flats and moves `text` behind them.
int readStep(const std::string& text, size_t& at) {
    static const std::map<char, int> steps = {{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5},
                                              {'G', 7}, {'A', 9}, {'B', 11}};
    // An `at` behind the end counts as an unknown note and throws instead of reading past the
    // text.
    const auto step = at < text.size() ? steps.find(text[at]) : steps.end();
    if (step == steps.end()) throw std::runtime_error("no such note: " + text);
    int semitones = step->second;
    // Signs add up and do not wrap at the octave: "Ebb" is 4 - 2 = 2, "Cb" is -1, which makes
    // "Cb4" 59, just below "C4".
    for (at++; at < text.size() && (text[at] == '#' || text[at] == 'b'); at++)
        semitones += text[at] == '#' ? 1 : -1;
    return semitones;
}

// For "Bbm7" readStep takes "Bb" as 10 and leaves `at` on "m7", which names the kind.
Chord readChord(const std::string& name) {
    size_t at = 0;
    const int root = readStep(name, at);
    return {root, choose(chordKinds, name.substr(at), "kind of chord")};
}

std::vector<std::string> words(const std::string& text) {
    std::istringstream stream(text);
    std::vector<std::string> found;
    for (std::string word; stream >> word;) found.push_back(word);
    return found;
}

/// The chords of a section, bar by bar; several chords of one bar share it evenly.
class Harmony {
public:
    // Stretches without a chord are dropped, so bar lines at either end add no bar, and a stored
    // bar has at least one chord, which at() relies on.
    Harmony(const std::string& text, double beatsPerBar) : _beatsPerBar(beatsPerBar) {
        std::istringstream stream(text);
        for (std::string bar; std::getline(stream, bar, '|');) {
            std::vector<Chord> chords;
            for (const std::string& name : words(bar)) chords.push_back(readChord(name));
            if (!chords.empty()) _bars.push_back(chords);
        }
    }
    [[nodiscard]] double beats() const { return _beatsPerBar * static_cast<double>(_bars.size()); }
    // The whole part of `bar` picks the bar, its fraction the chord: beat 6 in bars of 4 is 1.5,
    // so the second bar and, of two chords, the second. The 1e-6 keeps a beat that rounding left
    // just short of a change from getting the chord before it. Beats behind the last bar throw
    // std::out_of_range.
    [[nodiscard]] const Chord& at(double beat) const {
        const double bar = beat / _beatsPerBar + 1e-6;
        const auto& chords = _bars.at(static_cast<size_t>(bar));
        return chords[static_cast<size_t>((bar - std::floor(bar)) * static_cast<double>(chords.size()))];
    }

private:
    double _beatsPerBar;
    std::vector<std::vector<Chord>> _bars;
};

struct Token {
    std::string played;
    double beats = 1, loudness = 1;
};

/// The tokens of a line, each with its length; complains about bars that are too short or too long.
std::vector<Token> readLine(const std::string& line, double beatsPerBar) {
    std::vector<Token> tokens;
    // `beats` lives outside the loop because a length holds until the next one is given: in "C4:2
    // D4 E4:1" D4 also lasts 2 beats.
    double beats = 1, inBar = 0;
    int bar = 1;
    // With beatsPerBar at 0 the lengths of bars go unchecked. `bar` counts from 1 for the message.
    const auto closeBar = [&] {
        if (beatsPerBar > 0 && std::abs(inBar - beatsPerBar) > 1e-6) {
            throw std::runtime_error("bar " + std::to_string(bar) + " has " + std::to_string(inBar) +
                                     " beats");
        }
        inBar = 0;
        bar++;
    };
    for (std::string word : words(line)) {
        if (word == "|") {
            closeBar();
            continue;
        }
        Token token;
        // Marks stand at the very end, behind the length, and must be gone before the length is
        // read. They multiply: "C4:2!!" is 1.35 * 1.35 = 1.82 times as loud.
        for (; word.back() == '!' || word.back() == '~'; word.pop_back())
            token.loudness *= word.back() == '!' ? 1.35 : 0.6;
        const size_t colon = word.find(':');
        if (colon != std::string::npos) beats = std::stod(word.substr(colon + 1));
        token.played = word.substr(0, colon);
        token.beats = beats;
        inBar += beats;
        tokens.push_back(token);
    }
    // The last bar needs no bar line; if it has one, inBar is already 0 and no empty bar is
    // checked.
    if (inBar > 0) closeBar();
    return tokens;
}

/// The tone of the chord that lies within an octave above the instrument's lowest note.
double placed(int semitones, double lowest) {
    // The inner fmod can be negative, hence the + 12 and the second fmod. For tone 7 above a
    // lowest note of 48: -41 becomes -5, then 7, and the result is 55.
    return lowest + std::fmod(std::fmod(semitones - lowest, 12) + 12, 12);
}

std::vector<double> pitchesOf(const std::string& played, const Chord* chord, double lowest) {
    // Must come before the test for letters, which would take "x" for the name of a note.
    if (played == "x") return {lowest};
    if (std::isalpha(static_cast<unsigned char>(played.front()))) return {pitchOf(played)};
    if (!chord) throw std::runtime_error("no chord to play " + played + " from");
    if (played == "*") {
        std::vector<double> pitches;
        for (const int tone : chord->tones) pitches.push_back(placed(chord->root + tone, lowest));
        return pitches;
    }
    // Odd digits count the chord's tones: 1, 3, 5 and 7 become places 0, 1, 2 and 3. A place the
    // chord lacks falls back to its last tone, so 7 on a triad plays the fifth.
    const size_t place = static_cast<size_t>(std::stoi(played) - 1) / 2;
    return {placed(chord->root + chord->tones[std::min(place, chord->tones.size() - 1)], lowest)};
}

class ScoreReader {
public:
    ScoreReader(const json& recipe, const Band& band)
        : _band(band),
          _secondsPerBeat(60 / recipe.value("tempo", 60.0)),
          _beatsPerBar(recipe.value("beatsPerBar", 0.0)),
          _swing(recipe.value("swing", 0.0)) {}

    void readSection(const json& section) {
        std::optional<Harmony> harmony;
        if (section.contains("chords"))
            harmony.emplace(section.at("chords").get<std::string>(), _beatsPerBar);
        // Chords, if there are any, set the length and "beats" is ignored. A line that ends later
        // lengthens the section; scattered notes never do.
        double longest = harmony ? harmony->beats() : section.value("beats", 0.0);
        for (const json& part : section.at("parts")) {
            const std::string name = part.at("plays");
            const Instrument& instrument = choose(_band, name, "instrument");
            naming(name, [&] {
                if (part.contains("scatter"))
                    scatter(part, instrument);
                else
                    longest = std::max(longest, readPart(part, instrument, harmony));
            });
        }
        _sectionStart += longest;
    }

    Score finish() {
        _score.seconds = _sectionStart * _secondsPerBeat;
        // Moves the notes out, so the reader is of no use afterwards.
        return std::move(_score);
    }

private:
    /// Gives back the beat on which the part ends.
    double readPart(const json& part, const Instrument& instrument, const std::optional<Harmony>& harmony) {
        allowOnly(part, {"plays", "line", "at", "loudness", "detached"});
        const std::vector<Token> tokens = readLine(part.at("line"), _beatsPerBar);
        const double lowest = pitchOf(instrument.from), loudness = part.value("loudness", 1.0);
        const double detached = part.value("detached", 0.9);  // the share of its length that a note sounds
        double beat = part.value("at", 0.0);
        // The line is played at least once and, over chords, starts again until they are used up:
        // a line of 4 beats over 8 beats of chords sounds twice. The 1e-6 prevents one more round
        // when the sum of the lengths falls short by rounding.
        do {
            for (const Token& token : tokens) {
                if (token.played != "-") {
                    const Chord* chord = harmony ? &harmony->at(beat) : nullptr;
                    for (const double pitch : pitchesOf(token.played, chord, lowest)) {
                        add(instrument, beat, token.beats * detached, pitch, token.loudness * loudness);
                    }
                }
                beat += token.beats;
            }
        } while (harmony && beat < harmony->beats() - 1e-6);
        return beat;
    }

    /// Many short notes thrown over a stretch of time: coins, clapping hands, a murmuring street.
    void scatter(const json& part, const Instrument& instrument) {
        allowOnly(part, {"plays", "scatter", "between", "over", "length", "loudness", "seed"});
        const int count = part.at("scatter");
        const auto between =
            part.value("between", std::array<std::string, 2>{instrument.from, instrument.from});
        const auto over = part.at("over").get<std::array<double, 2>>();
        const double low = pitchOf(between[0]), range = pitchOf(between[1]) - low;
        const double length = part.value("length", 0.1), loudness = part.value("loudness", 1.0);
        unsigned dice = part.value("seed", 1u);
        // Steps the dice and makes a number from 0 up to, but not including, 1 out of its upper 24
        // bits; 16777216 is 2 to the 24th.
        const auto roll = [&dice] {
            dice = dice * 1664525u + 1013904223u;
            return (dice >> 8) / 16777216.0;
        };
        for (int i = 0; i < count; i++) {
            // Each note falls somewhere within its own slice, so the stretch is filled without
            // large gaps: with 8 notes over beats 0 to 4, the one with i = 3 starts between 1.5
            // and 2.
            const double beat = over[0] + (over[1] - over[0]) * (i + roll()) / count;
            const double pitch = low + range * roll();
            add(instrument, beat, length * (0.7 + 0.6 * roll()), pitch, loudness * (0.6 + 0.4 * roll()));
        }
    }

    void add(const Instrument& instrument, double beat, double beats, double pitch, double loudness) {
        const double place = beat - std::floor(beat);
        // Swing delays only notes that start on the half beat: with a swing of 0.3 a note at 1.5
        // starts at 1.65. Its length stays the same, so it also ends later.
        const double late = std::abs(place - 0.5) < 1e-6 ? _swing / 2 : 0;
        _score.notes.push_back({&instrument,
                                {.start = (_sectionStart + beat + late) * _secondsPerBeat,
                                 .length = beats * _secondsPerBeat,
                                 .pitch = pitch,
                                 .loudness = loudness}});
    }

    const Band& _band;
    double _secondsPerBeat, _beatsPerBar, _swing;
    double _sectionStart = 0;  // in beats
    Score _score;
};

}  // namespace

double pitchOf(const std::string& name) {
    size_t at = 0;
    const int step = readStep(name, at);
    // Octaves start at C, and C4 is 12 * (4 + 1) + 0 = 60; "Bb3" is 12 * 4 + 10 = 58.
    return 12 * (std::stoi(name.substr(at)) + 1) + step;
}

Score readScore(const json& recipe, const Band& band) {
    ScoreReader reader(recipe, band);
    if (recipe.contains("parts")) reader.readSection(recipe);
    // Parts of the recipe itself come first, then the sections in this order. A name may be
    // repeated and is then read again at its new place; sections not named here stay silent.
    for (const std::string& section : recipe.value("order", std::vector<std::string>{})) {
        naming("section " + section, [&] {
            const json& played = recipe.at("sections").at(section);
            allowOnly(played, {"chords", "beats", "parts"});
            reader.readSection(played);
        });
    }
    return reader.finish();
}

}  // namespace atelier
