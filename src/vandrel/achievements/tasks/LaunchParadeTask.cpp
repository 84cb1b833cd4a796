#include "vandrel/achievements/tasks/LaunchParadeTask.h"

#include "quarlo/achievements/QuestKinds.h"
#include "vandrel/config/floats.h"
#include "vandrel/config/reading/tableValues.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>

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

LaunchParadeTask::LaunchParadeTask(const Json& settings)
    : CountingTask({.event = LaunchedParade::name,
                    .required = pelk::readNumber(settings, "launches").value_or(1),
                    .savedAs = "launches"}),
      _inFriendsCity(pelk::readBool(settings, "should_guest").value_or(false)),
      _keyFloatsOnly(pelk::readBool(settings, "key_sections_only").value_or(false)),
      _atLeast(pelk::readNumber(settings, "flotilla_count").value_or(0)),
      _category(pelk::readText(settings, "category")) {
    for (const char* key : {"path_length", "start_end_same_spot", "starting_building", "ending_building",
                            "must_complete_parade"}) {
        if (settings.contains(key))
            throw quarlo::BadQuest(std::string("Parades don't tell their way for ") + key);
    }
    if (_category) _categoryShare = quarlo::requiredNumber(settings, "category_percentage");
    const Json* sections = pelk::findMember(settings, "sections");
    if (sections && !readValue(*sections, _sections))
        throw quarlo::BadQuest("sections must be numbers of floats");
}

double LaunchParadeTask::worthOf(const quarlo::Event& event) {
    const auto* launched = event.as<LaunchedParade>();
    return launched && accepts(launched->floats);
}

bool LaunchParadeTask::accepts(const Floats& floats) const {
    if (_inFriendsCity && !isGuesting()) return false;
    if (static_cast<double>(floats.size()) < _atLeast) return false;
    if (_keyFloatsOnly && !std::ranges::all_of(floats, needsKeys)) return false;
    if (_category) {
        const auto& tabs = tables().shops.flotillaShop;
        const auto tab = tabs.find(*_category);
        if (tab == tabs.end()) return false;
        const auto inTab = static_cast<double>(std::ranges::count_if(floats, isIn(tab->second)));
        if (inTab < _categoryShare * static_cast<double>(floats.size())) return false;
    }
    return std::ranges::all_of(_sections, [&](const auto& section) {
        const Floats family = floatFamily(tables().floats, section.first);
        return std::ranges::count_if(floats, isIn(family)) >= section.second;
    });
}

}  // namespace vandrel
