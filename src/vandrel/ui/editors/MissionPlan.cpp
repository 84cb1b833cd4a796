#include "vandrel/ui/editors/MissionPlan.h"

#include "pelk/base/contains.h"
#include "vandrel/ui/editors/MissionFolder.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::Cell;
using vandrel::listed;

Cell cellOf(Cell cell) { return cell; }
template <class Object>
Cell cellOf(const Object& object) {
    return object.cell;
}

Json listed(const std::vector<BookMission::Letter>& letters) {
    Json list = Json::array();
    for (const auto& letter : letters) list.push_back({letter.cell.x, letter.cell.y, letter.letter});
    return list;
}
Json listed(const std::vector<BookMission::ColorKey>& keys) {
    Json list = Json::array();
    for (const auto& key : keys) list.push_back({key.cell.x, key.cell.y, key.color});
    return list;
}
Json listed(const std::vector<BookMission::Block>& blocks) {
    Json list = Json::array();
    for (const auto& block : blocks) {
        list.push_back({block.cell.x, block.cell.y, block.rotation});
        if (block.color > 0) list.back().push_back(block.color);
    }
    return list;
}

/// Whole numbers are written without a decimal point.
Json asNumber(double value) {
    return value == std::floor(value) ? Json(static_cast<int>(value)) : Json(value);
}

/// The members of a mission's file; null where the game's default holds.
Json valuesOf(const BookMission& mission) {
    Json values = Json::object();
    const auto add = [&](const char* key, Json value, bool isThere) {
        values[key] = isThere ? std::move(value) : Json();
    };
    const auto addList = [&](const char* key, const auto& list) { add(key, listed(list), !list.empty()); };
    addList("stars", mission.stars);
    addList("roadblocks", mission.roadblocks);
    addList("movers", mission.movers);
    addList("color_keys", mission.colorKeys);
    addList("color_blocks", mission.colorBlocks);
    addList("word_letters", mission.wordLetters);
    addList("marked_buildings", mission.markedBuildings);
    add("word_to_capture", mission.wordToCapture, !mission.wordToCapture.empty());
    add("disabled_dynamic_roadblocks", true, mission.disabledDynamicRoadblocks);
    add("time", asNumber(mission.time.value_or(0)), mission.time.has_value());
    const auto start = mission.forcePosition.value_or(BookMission::Start{});
    add("force_position", {start.cell.x, start.cell.y, start.direction}, mission.forcePosition.has_value());
    add("speed_multiplier", asNumber(mission.speedMultiplier), mission.speedMultiplier != 1);
    add("zoom_multiplier", asNumber(mission.zoomMultiplier), mission.zoomMultiplier != 1);
    return values;
}

}  // namespace

std::optional<MissionPlan> MissionPlan::read(const Json& file) {
    const auto mission = readBookMission(file.dump());
    if (!mission) return std::nullopt;
    MissionPlan plan;
    plan._file = file;
    plan._asRead = plan._mission = *mission;
    return plan;
}

Json MissionPlan::toFile() const {
    Json file = _file;
    const Json before = valuesOf(_asRead), now = valuesOf(_mission);
    for (const auto& [key, value] : now.items()) {
        if (value == before[key]) continue;
        if (value.is_null()) {
            file.erase(key);
        } else {
            file[key] = value;
        }
    }
    return file;
}

bool MissionPlan::isFree(Cell cell, const Ground& ground) const {
    const auto isFarFrom = [cell](const auto& objects) {
        return std::none_of(objects.begin(), objects.end(), [cell](const auto& object) {
            const Cell other = cellOf(object);
            return std::abs(other.x - cell.x) <= 1 && std::abs(other.y - cell.y) <= 1;
        });
    };
    return ground(cell) && isFarFrom(_mission.stars) && isFarFrom(_mission.roadblocks) &&
           isFarFrom(_mission.wordLetters) && isFarFrom(_mission.colorKeys) &&
           isFarFrom(_mission.colorBlocks) && isFarFrom(_mission.movers);
}

template <class Object, class Next>
bool MissionPlan::cycle(std::vector<Object>& objects, Object first, const Ground& ground, Next next) {
    const Cell cell = cellOf(first);
    const auto there = std::find_if(objects.begin(), objects.end(),
                                    [cell](const Object& object) { return cellOf(object) == cell; });
    if (there == objects.end()) {
        if (!isFree(cell, ground)) return false;
        objects.push_back(std::move(first));
        return true;
    }
    Object changed = *there;
    objects.erase(there);
    if (next(changed) && isFree(cell, ground)) objects.push_back(std::move(changed));
    return true;
}

bool MissionPlan::cycleStar(Cell cell, const Ground& ground) {
    return cycle(_mission.stars, cell, ground, [](Cell) { return false; });
}

bool MissionPlan::cycleMover(Cell cell, const Ground& ground) {
    return cycle(_mission.movers, cell, ground, [](Cell) { return false; });
}

bool MissionPlan::cycleRoadblock(Cell cell, const Ground& ground) {
    constexpr int rotations = 3;
    return cycle(_mission.roadblocks, BookMission::Block{cell}, ground,
                 [](BookMission::Block& block) { return ++block.rotation <= rotations; });
}

bool MissionPlan::cycleColorKey(Cell cell, int colors, const Ground& ground) {
    return cycle(_mission.colorKeys, BookMission::ColorKey{cell}, ground,
                 [colors](BookMission::ColorKey& key) { return ++key.color <= colors; });
}

bool MissionPlan::cycleColorBlock(Cell cell, int colors, const Ground& ground) {
    return cycle(_mission.colorBlocks, BookMission::Block{cell, 1, 1}, ground,
                 [colors](BookMission::Block& block) {
                     if (block.rotation == 2) ++block.color;
                     block.rotation = 3 - block.rotation;
                     return block.color <= colors;
                 });
}

bool MissionPlan::cycleLetter(Cell cell, const Ground& ground) {
    const std::vector<std::string> letters = getLetters();
    // Letters of an older word can still be taken away.
    const auto isOnCell = [cell](const BookMission::Letter& letter) { return letter.cell == cell; };
    if (letters.empty() && std::none_of(_mission.wordLetters.begin(), _mission.wordLetters.end(), isOnCell))
        return false;
    return cycle(_mission.wordLetters, BookMission::Letter{cell, letters.empty() ? "" : letters.front()},
                 ground, [&letters](BookMission::Letter& letter) {
                     const auto now = std::find(letters.begin(), letters.end(), letter.letter);
                     if (now == letters.end() || now + 1 == letters.end()) return false;
                     letter.letter = *(now + 1);
                     return true;
                 });
}

bool MissionPlan::cycleStart(Cell cell, const Ground& ground) {
    if (!isFree(cell, ground)) return false;
    auto& start = _mission.forcePosition;
    const int direction = start ? start->direction + 1 : 1;
    start = direction <= 4 ? std::optional(BookMission::Start{cell, direction}) : std::nullopt;
    return true;
}

void MissionPlan::markBuilding(Cell anchor) {
    if (std::erase(_mission.markedBuildings, anchor) == 0) _mission.markedBuildings.push_back(anchor);
}

std::vector<std::string> MissionPlan::getLetters() const {
    std::vector<std::string> letters;
    for (const char letter : _mission.wordToCapture) {
        const std::string text(1, letter);
        if (!pelk::contains(letters, text)) letters.push_back(text);
    }
    return letters;
}

void MissionPlan::addTime(double seconds) {
    const double time = _mission.time.value_or(0) + seconds;
    _mission.time = time > 0 ? std::optional(time) : std::nullopt;
}

double MissionPlan::rounded(double factor) { return std::round(factor * 100) / 100; }

}  // namespace vandrel
