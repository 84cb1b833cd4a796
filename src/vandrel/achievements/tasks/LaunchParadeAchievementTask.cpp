#include "vandrel/achievements/tasks/LaunchParadeAchievementTask.h"

#include "quarlo/achievements/QuestKinds.h"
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

using quarlo::Json;
using Floats = std::vector<std::string>;

namespace {

auto isIn(const Floats& floats) {
    return [&floats](const std::string& id) { return std::ranges::find(floats, id) != floats.end(); };
}

bool needsKeys(const std::string& id) {
    const FloatRecord* record = tables().floats.find(id);
    // Every parade has the mayor, whose float costs no keys and must not spoil the count.
    return record && (!record->keys.empty() || record->special);
}

}  // namespace

LaunchParadeAchievementTask::LaunchParadeAchievementTask(const Json& settings)
    : CountingTask({.event = LaunchedParade::name,
                    .required = pelk::readNumber(settings, "launches").value_or(1),
                    .savedAs = "launches"}),
      _inFriendsCity(pelk::readBool(settings, "should_guest").value_or(false)),
      _keyFloatsOnly(pelk::readBool(settings, "key_sections_only").value_or(false)),
      _atLeast(pelk::readNumber(settings, "flotilla_count").value_or(0)),
      _category(pelk::readText(settings, "category")),
      _categoryShare(pelk::readNumber(settings, "category_percentage")),
      _pathLength(pelk::readNumber(settings, "path_length").value_or(0)),
      _endsWhereItStarted(pelk::readBool(settings, "start_end_same_spot").value_or(false)),
      _startingBuilding(pelk::readText(settings, "starting_building")),
      _endingBuilding(pelk::readText(settings, "ending_building")),
      _buildingRadius(std::clamp(pelk::readInt(settings, "building_radius").value_or(1), 0, longestSide)),
      _mustComplete(pelk::readBool(settings, "must_complete_parade").value_or(false)) {
    const Json* sections = pelk::findMember(settings, "sections");
    if (sections && !readValue(*sections, _sections))
        throw quarlo::BadQuest("sections must be numbers of floats");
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
        const auto& tabs = tables().shops.flotillaShop;
        const auto tab = tabs.find(*_category);
        if (tab == tabs.end()) return false;
        const auto inTab = static_cast<double>(std::ranges::count_if(floats, isIn(tab->second)));
        if (inTab < *_categoryShare * static_cast<double>(floats.size())) return false;
    }
    return std::ranges::all_of(_sections, [&](const auto& section) {
        const Floats family = floatFamily(tables().floats, section.first);
        return std::ranges::count_if(floats, isIn(family)) >= section.second;
    });
}

}  // namespace vandrel
