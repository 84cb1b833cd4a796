#pragma once

#include "vandrel/game/map/structures/Structure.h"

#include <optional>
#include <vector>

namespace vandrel {

class Building;

/// A decoration. The buildings that it reaches keep some fun for good, and parades give them more.
class Improvement : public Structure {
public:
    static constexpr const char* kClassName = "vandrel.game.map.structures.Improvement";

    using Structure::Structure;

    [[nodiscard]] double getImprovementFun() const { return getRecord().funImprovement; }
    [[nodiscard]] double getFlotillaImprovementBonus() const {
        return getRecord().flotillaImprovementBonus.value_or(1);
    }
    /// Buildings within reach of its cell, also while it is still being placed.
    [[nodiscard]] std::vector<std::shared_ptr<Building>> getObjectsInImprovementRange() const;

    /// Stands line the streets and turn towards them. Other small decorations are moved to a side of their
    /// cell.
    [[nodiscard]] bool isStand() const { return getRecord().stand; }
    /// Moves it to a side of its cell: 1 to 3. Other numbers change nothing.
    void setOffset(int offsetId);
    [[nodiscard]] std::optional<int> getOffsetId() const { return _offsetId; }

    void onSelected(Quiet quiet = Quiet::no) override;
    void onDeselected() override;
    void onMapAdd() override;
    void onMapRemoval() override;
    /// Called by buildings that come within reach, and that leave the map.
    void improve(Building& building);
    void forget(Building& building) { std::erase(_improvedBuildings, &building); }

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

protected:
    /// Whether the streets around it decide where in its cell it is drawn.
    [[nodiscard]] virtual bool takesOffset() const { return !isStand(); }

private:
    void colorImprovedBuildings(pelk::Color tint);

    std::optional<int> _offsetId;
    std::vector<Building*> _improvedBuildings;
};

}  // namespace vandrel
