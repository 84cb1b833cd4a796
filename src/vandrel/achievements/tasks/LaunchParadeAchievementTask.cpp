#include "vandrel/achievements/tasks/LaunchParadeAchievementTask.h"

#include "pelk/base/contains.h"
#include "pelk/base/findValue.h"
#include "vandrel/achievements/tasks/taskSettings.h"
#include "vandrel/config/floats.h"
#include "vandrel/config/reading/tableValues.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <utility>

namespace vandrel {

using Floats = std::vector<std::string>;
using Sections = std::map<std::string, int>;

namespace {

auto isIn(const Floats& floats) {
    return [&floats](const std::string& id) { return pelk::contains(floats, id); };
}

bool needsKeys(const std::string& id) {
    const FloatRecord* record = tables().floats.find(id);
    // Every parade has the mayor, whose float costs no keys and must not spoil the count.
    return record && (!record->keys.empty() || record->special);
}

}  // namespace

LaunchParadeAchievementTask::LaunchParadeAchievementTask(quarlo::PartSettings& settings)
    : CountingTask({.event = LaunchedParade::name,
                    .required = settings.number("launches").value_or(1),
                    .savedAs = "launches"}),
      _inFriendsCity(settings.flag("should_guest")),
      _keyFloatsOnly(settings.flag("key_sections_only")),
      _atLeast(settings.number("flotilla_count").value_or(0)),
      _category(readId(tables().shops.flotillaShop, settings, "category")),
      _categoryShare(settings.number("category_percentage")),
      _sections(readSetting<Sections>(settings, "sections").value_or(Sections())),
      _pathLength(settings.number("path_length").value_or(0)),
      _endsWhereItStarted(settings.flag("start_end_same_spot")),
      _startingBuilding(readId(tables().structures, settings, "starting_building")),
      _endingBuilding(readId(tables().structures, settings, "ending_building")),
      _buildingRadius(std::clamp(readSetting<int>(settings, "building_radius").value_or(1), 0, longestSide)),
      _mustComplete(settings.flag("must_complete_parade")) {
    for (const auto& [id, count] : _sections) expectIn(tables().floats, id, settings, "sections");
}

void LaunchParadeAchievementTask::handleEvent(const quarlo::Event& event) {
    CountingTask::handleEvent(event);
    if (event != GameEvents::PARADE_END) return;
    const auto finished = std::exchange(_running, std::nullopt);
    if (finished && accepts(*finished)) setCount(getCount() + 1);
}

double LaunchParadeAchievementTask::worthOf(const quarlo::Event& event) {
    const auto* launched = event.as<LaunchedParade>();
    if (launched && _mustComplete) _running = *launched;
    return launched && !_mustComplete && accepts(*launched);
}

bool LaunchParadeAchievementTask::accepts(const LaunchedParade& launched) const {
    return (!_inFriendsCity || isGuesting()) && acceptsFloats(launched.floats) && acceptsPath(launched.path);
}

bool LaunchParadeAchievementTask::acceptsPath(const std::vector<quarlo::Cell>& path) const {
    if (static_cast<double>(path.size()) < _pathLength) return false;
    const bool asksForPlaces = _endsWhereItStarted || _startingBuilding || _endingBuilding;
    if (!asksForPlaces) return true;
    return !path.empty() && (!_endsWhereItStarted || path.front() == path.back()) &&
           (!_startingBuilding || passes(*_startingBuilding, path.front())) &&
           (!_endingBuilding || passes(*_endingBuilding, path.back()));
}

bool LaunchParadeAchievementTask::passes(const std::string& structure, quarlo::Cell cell) const {
    for (int x = cell.x - _buildingRadius; x <= cell.x + _buildingRadius; ++x) {
        for (int y = cell.y - _buildingRadius; y <= cell.y + _buildingRadius; ++y) {
            const auto standing = city().structureAt({x, y});
            if (standing && standing->getId() == structure) return true;
        }
    }
    return false;
}

bool LaunchParadeAchievementTask::acceptsFloats(const Floats& floats) const {
    if (static_cast<double>(floats.size()) < _atLeast) return false;
    if (_keyFloatsOnly && !std::ranges::all_of(floats, needsKeys)) return false;
    if (_category && _categoryShare) {
        const auto* tab = pelk::findIn(tables().shops.flotillaShop, *_category);
        if (!tab) return false;
        const auto inTab = static_cast<double>(std::ranges::count_if(floats, isIn(*tab)));
        if (inTab < *_categoryShare * static_cast<double>(floats.size())) return false;
    }
    return std::ranges::all_of(_sections, [&](const auto& section) {
        const Floats family = floatFamily(tables().floats, section.first);
        return std::ranges::count_if(floats, isIn(family)) >= section.second;
    });
}

}  // namespace vandrel
