#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/missions/ParadeMission.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/SectionItem.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/Persona.h"

#include <set>
#include <string>

namespace vandrel {

/// What a player has seen for the first time: what one comes back for.
class News : public quarlo::EventHandler {
public:
    struct Count {
        int stories = 0, rounds = 0;
        int floats = 0;     ///< each step of a family
        int buildings = 0;  ///< each level of a kind looks different
        int clothes = 0, decorations = 0;
        [[nodiscard]] int sum() const {
            return stories + rounds + floats + buildings + clothes + decorations;
        }
    };

    News() { quarlo::events().addEventHandler(*this, {ParadeMissionFinished::name}); }

    void handleEvent(const quarlo::Event& /*event*/) override { ++_rounds; }

    /// Since the last call.
    Count take() {
        Count count{.stories = playerLevel() - _level, .rounds = _rounds};
        _level = playerLevel();
        _rounds = 0;
        for (const auto& item : sectionInventory().getItems())
            count.floats += !item->isConstructing() && _floats.insert(item->getId()).second;
        for (const StructureRecord& record : tables().structures) {
            if (!techTree().isUnlocked(record.id) || !_structures.insert(record.id).second) continue;
            ++(record.type == StructureType::improvement ? count.decorations : count.buildings);
        }
        for (const auto& [part, tag] : tables().designer.prices)
            count.clothes += persona().isPartUnlocked(part) && _clothes.insert(part).second;
        return count;
    }

private:
    int _level = 1, _rounds = 0;
    std::set<std::string> _floats, _structures, _clothes;
};

}  // namespace vandrel
