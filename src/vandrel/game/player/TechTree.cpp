#include "vandrel/game/player/TechTree.h"

#include "pelk/base/contains.h"
#include "quarlo/device/Host.h"
#include "vandrel/game/base/tables.h"

#include <algorithm>
#include <variant>

namespace vandrel {
namespace {

/// What counts as built together with it.
std::vector<std::string> variantsOf(const std::string& structure) {
    const StructureRecord* record = tables().structures.find(structure);
    return record ? record->tech : std::vector<std::string>();
}

}  // namespace

bool TechTree::isUnlocked(const std::string& structure) const {
    return quarlo::host().unlocked || _unlocked.contains(structure);
}

bool TechTree::haveTechForFloat(const std::string& floatId) const {
    return std::ranges::all_of(getTechForFloat(floatId),
                               [this](const std::string& structure) { return isUnlocked(structure); });
}

std::vector<std::string> TechTree::getTechForFloat(const std::string& floatId) const {
    const FloatRecord* record = tables().floats.find(floatId);
    return record ? record->requiredTech : std::vector<std::string>();
}

void TechTree::collectBuildingUnlocks() {
    _buildingUnlocks.clear();
    for (const FloatRecord& record : tables().floats) {
        for (const std::string& structure : record.requiredTech) {
            _buildingUnlocks[structure].push_back(record.id);
            for (const std::string& variant : variantsOf(structure)) {
                _buildingUnlocks[variant].push_back(record.id);
            }
        }
    }
}

const std::vector<std::string>& TechTree::getBuildingUnlocks(const std::string& structure) const {
    static const std::vector<std::string> none;
    const auto found = _buildingUnlocks.find(structure);
    return found == _buildingUnlocks.end() ? none : found->second;
}

void TechTree::registerEvents() { quarlo::events().addEventHandler(*this, {"built", "upgrade"}); }

void TechTree::handleEvent(const quarlo::Event& event) {
    const quarlo::EventArgument kind = event.getArgument();
    if (const auto* structure = std::get_if<std::string>(&kind)) addBuilt(*structure);
}

void TechTree::addBuilt(const std::string& structure) {
    unlock(structure);
    for (const std::string& variant : variantsOf(structure)) unlock(variant);
}

void TechTree::unlock(const std::string& structure) {
    const bool isNew = !isUnlocked(structure);
    _unlocked[structure] = true;
    if (!isNew) return;
    for (const FloatRecord& record : tables().floats) {
        if (pelk::contains(record.requiredTech, structure) && haveTechForFloat(record.id)) {
            quarlo::events().fire(UnlockedFloat{record.id});
        }
    }
}

pelk::Json TechTree::serialize() const { return {{"unlocked", _unlocked}}; }

void TechTree::deserialize(const quarlo::SavedRecord& record) {
    _unlocked.clear();
    record.read("unlocked", _unlocked);
}

}  // namespace vandrel
