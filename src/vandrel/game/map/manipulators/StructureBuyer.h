#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/tools/Locks.h"
#include "quarlo/touches/Touch.h"
#include "vandrel/game/map/bubbles/ArrowPointer.h"
#include "vandrel/game/map/structures/Structure.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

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

/// Places a structure that the player buys: it hangs at the finger, snaps to cells, turns to the streets,
/// shows whether it may stand there, and is paid when the player confirms.
class StructureBuyer : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.map.manipulators.StructureBuyer";

    StructureBuyer();

    /// Begins a placement. false while another one is under way, and for an unknown structure.
    bool start(const std::string& id, const PlacementStart& where = {});
    [[nodiscard]] bool isBuying() const { return _structure != nullptr; }
    /// What is being placed, or nullptr. After each turn it is another object.
    [[nodiscard]] const std::shared_ptr<Structure>& getStructure() const { return _structure; }
    /// On which it is placed.
    [[nodiscard]] static StructureMap& getMap();

    /// A finger that lands near the structure moves it.
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch);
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
    /// How a decoration or stand turns to the streets around a cell; nothing when it stays as it is.
    [[nodiscard]] static std::optional<int> findRotation(const Structure& structure, quarlo::Cell cell);

    /// Gives the placement up when another city comes.
    void handleEvent(const quarlo::Event& event) override;

private:
    /// The structure in one of its rotations.
    using Variant = std::shared_ptr<Structure>;
    struct Spot {
        Variant variant;
        quarlo::Cell cell;
    };

    [[nodiscard]] Variant variantOf(int rotation);
    /// The same place, turned around its middle.
    [[nodiscard]] Spot turned(const Spot& spot);
    /// The same place, turned as the streets around it want it.
    [[nodiscard]] Spot turnedToStreets(const Spot& spot);
    [[nodiscard]] static bool fits(const Spot& spot);
    /// The nearest spot that fits an auto-rotating structure.
    [[nodiscard]] std::optional<Spot> canBuildRotated(const Spot& spot);

    void grab(const std::shared_ptr<quarlo::Touch>& finger);
    void drag(const quarlo::Touch& touch);
    void moveTo(const Spot& spot);
    [[nodiscard]] bool isOnLimitCell() const { return !_limitCell || *_limitCell == _cell; }
    /// Brings up to date what shows whether it may stand there.
    void refresh();
    void coverTiles(bool fits);
    void uncoverTiles();
    void tintNeighbours();
    void untintNeighbours();
    /// Ends the placement: the city looks as before, and all variants but `kept` are gone.
    void finish(const Variant& kept);
    void finishBuying(const std::shared_ptr<Structure>& structure);

    PlacementButtons _buildController;
    Variant _structure;
    quarlo::Cell _cell;
    std::string _id, _skin;
    std::map<int, Variant> _variants;  ///< by rotation, from 1

    std::shared_ptr<quarlo::Touch> _finger;  ///< that moves it
    pelk::Vec2 _grip;                        ///< of the finger, from the middle of the structure's ground
    std::optional<quarlo::Cell> _draggedTo;

    struct Tile {
        quarlo::Cell cell;
        int shown;
        std::optional<int> actual;
    };
    std::vector<Tile> _coveredTiles;
    std::vector<std::weak_ptr<quarlo::MapObject>> _tinted;

    quarlo::Hold _selectorHold;
    std::optional<quarlo::Cell> _limitCell, _forcedPosition;
    std::shared_ptr<ArrowPointer> _arrow;
};

[[nodiscard]] StructureBuyer& getStructureBuyer();

}  // namespace vandrel
