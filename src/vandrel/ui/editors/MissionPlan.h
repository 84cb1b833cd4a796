#pragma once

#include "pelk/base/Json.h"
#include "vandrel/config/BookMission.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace vandrel {

/// A mission of the book under the editor's hand: what each key does to it, and which file comes of it.
class MissionPlan {
public:
    MissionPlan() = default;
    /// Absent when the file holds no mission.
    [[nodiscard]] static std::optional<MissionPlan> read(const pelk::Json& file);

    /// The file that was read, with what has changed since, and nothing else.
    [[nodiscard]] pelk::Json toFile() const;
    [[nodiscard]] const BookMission& mission() const { return _mission; }

    /// Whether the ground allows something there.
    using Ground = std::function<bool(quarlo::Cell)>;

    // Each press on the same cell brings the next form of what lies there, and after the last one nothing.
    // They return false where nothing can lie.

    bool cycleStar(quarlo::Cell cell, const Ground& ground);
    bool cycleRoadblock(quarlo::Cell cell, const Ground& ground);
    bool cycleMover(quarlo::Cell cell, const Ground& ground);
    bool cycleColorKey(quarlo::Cell cell, int colors, const Ground& ground);
    bool cycleColorBlock(quarlo::Cell cell, int colors, const Ground& ground);
    bool cycleLetter(quarlo::Cell cell, const Ground& ground);
    bool cycleStart(quarlo::Cell cell, const Ground& ground);
    /// Adds the building with this anchor to those to be visited, or takes it out; the others keep their
    /// order.
    void markBuilding(quarlo::Cell anchor);

    void setWord(std::string word) { _mission.wordToCapture = std::move(word); }
    /// The word's letters, each once, in the order in which it first needs them.
    [[nodiscard]] std::vector<std::string> getLetters() const;
    void addTime(double seconds);
    void addSpeed(double factor) { _mission.speedMultiplier = rounded(_mission.speedMultiplier + factor); }
    void addZoom(double factor) { _mission.zoomMultiplier = rounded(_mission.zoomMultiplier + factor); }
    void switchDynamicRoadblocks() {
        _mission.disabledDynamicRoadblocks = !_mission.disabledDynamicRoadblocks;
    }

private:
    /// To hundredths, so that steps of 0.05 add up exactly.
    [[nodiscard]] static double rounded(double factor);
    /// Whether the ground is free, and nothing else of the mission lies beside it.
    [[nodiscard]] bool isFree(quarlo::Cell cell, const Ground& ground) const;
    /// `next` changes the object to its next form, or says that there is none.
    template <class Object, class Next>
    bool cycle(std::vector<Object>& objects, Object first, const Ground& ground, Next next);

    pelk::Json _file = pelk::Json::object();
    BookMission _asRead, _mission;
};

}  // namespace vandrel
