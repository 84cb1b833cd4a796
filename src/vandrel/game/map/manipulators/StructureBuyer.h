#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/tools/Locks.h"
#include "quarlo/touches/Touch.h"
#include "vandrel/game/map/bubbles/ArrowPointer.h"
#include "vandrel/game/map/manipulators/Placement.h"
#include "vandrel/game/map/structures/Structure.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>

namespace vandrel {

class StructureMap;

/// Where a placement begins: under the finger, at a place of the world, or on the tutorial's cell; without
/// any of these in the middle of the screen.
struct PlacementStart {
    std::shared_ptr<quarlo::Touch> finger{};
    std::optional<pelk::Vec2> place{};
    std::string skin{};  ///< of a club's billboard
};

/// What shows the player how the placement goes.
struct PlacementButtons {
    /// After each move and turn: whether the structure may stand there.
    std::function<void(bool canBuild)> updateBuildStatus = [](bool) {};
    std::function<void()> onStructureMoved = [] {};
};

/// Sells what stands on streets and squares: the player places it, and pays when confirming.
class StructureBuyer : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.map.manipulators.StructureBuyer";

    StructureBuyer();

    /// Begins a placement. false while another one is under way, and for an unknown structure.
    bool start(const std::string& id, const PlacementStart& where = {});
    [[nodiscard]] bool isBuying() const { return _placement.has_value(); }
    /// What is being placed, or nullptr. After each turn it is another object.
    [[nodiscard]] std::shared_ptr<Structure> getStructure() const {
        return isBuying() ? _placement->getStructure() : nullptr;
    }
    /// On which it is placed.
    [[nodiscard]] static StructureMap& getMap();

    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) {
        return isBuying() && _placement->handleTouch(touch);
    }
    /// To the next of its rotations. false while nothing is being placed.
    bool rotate();
    /// Draws a decoration beside the middle of its cell, as the tables count such places. It stays so until
    /// it is moved. false while nothing is being placed.
    bool offset(int offsetId);
    /// Turns the structure as the streets around the cell want it.
    void adjustDecoration(quarlo::Cell cell);
    /// Whether it may stand where it is.
    [[nodiscard]] bool canBuild();
    /// Pays and builds. false when it can't stand there, or when coins or a builder are missing.
    bool confirm();
    /// false when there was nothing to give up.
    bool abort();

    void setBuildController(PlacementButtons controller) { _buildController = std::move(controller); }

    // The tutorial.

    /// Allows only this cell, or with nothing all of them again. An arrow over `model` shows the way.
    void setLimitCell(std::optional<quarlo::Cell> cell, const std::shared_ptr<Structure>& model = nullptr);
    /// Moves what is being placed to the cell; when there is nothing, the next placement begins there.
    void setPosition(quarlo::Cell cell);

    /// Gives the placement up when another city comes.
    void handleEvent(const quarlo::Event& event) override;

private:
    [[nodiscard]] bool isOnLimitCell() const { return !_limitCell || *_limitCell == _placement->getCell(); }
    /// Brings up to date what shows whether it may stand there.
    void refresh();
    void remember() const;
    void finish();
    void finishBuying(const std::shared_ptr<Structure>& structure);

    PlacementButtons _buildController;
    std::optional<Placement> _placement;
    std::string _id;
    quarlo::Hold _selectorHold;
    std::optional<quarlo::Cell> _limitCell, _forcedPosition;
    std::shared_ptr<ArrowPointer> _arrow;
};

[[nodiscard]] StructureBuyer& getStructureBuyer();

}  // namespace vandrel
