#pragma once

#include "quarlo/touches/Touch.h"
#include "vandrel/game/map/structures/Structure.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// How a decoration or stand turns to the streets around a cell; nothing when it stays as it is.
[[nodiscard]] std::optional<int> findRotation(const Structure& structure, quarlo::Cell cell);

/// A structure that isn't built yet: it hangs at the finger, snaps to cells, turns to the streets and shows
/// whether it may stand there. When the placement goes, the city looks as before.
class Placement {
public:
    /// It shows with its first cell. `onMoved` hears of each cell and each turn.
    Placement(std::string id, std::string skin, std::function<void()> onMoved);
    ~Placement();
    Placement(const Placement&) = delete;
    Placement& operator=(const Placement&) = delete;

    /// After each turn it is another object.
    [[nodiscard]] const std::shared_ptr<Structure>& getStructure() const { return _spot.variant; }
    [[nodiscard]] quarlo::Cell getCell() const { return _spot.cell; }

    /// There it turns to the streets.
    void moveTo(quarlo::Cell cell);
    void moveTo(pelk::Vec2 place);
    /// Above the finger, which goes on moving it.
    void hangAt(const std::shared_ptr<quarlo::Touch>& finger);
    /// A finger that lands near it moves it.
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch);
    /// To the next of its rotations.
    void rotate();
    /// Draws a decoration beside the middle of its cell, as the tables count such places, until it is moved.
    void offset(int offsetId);
    /// Turns it as it would stand on that cell.
    void turnAsOn(quarlo::Cell cell);

    /// Whether it may stand where it is.
    [[nodiscard]] bool fits();
    /// Colours it, the ground below it, and whom it reaches or finds in its way.
    void show(bool isGood);
    /// It stays on the map when the placement goes.
    std::shared_ptr<Structure> keep();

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
    /// The nearest spot that fits an auto-rotating structure.
    [[nodiscard]] std::optional<Spot> canBuildRotated(const Spot& spot);
    void settle(const Spot& spot);

    void grab(const std::shared_ptr<quarlo::Touch>& finger);
    void drag(const quarlo::Touch& touch);

    void coverTiles(bool isGood);
    void uncoverTiles();
    void tintNeighbours();
    void untintNeighbours();

    std::string _id, _skin;
    std::function<void()> _onMoved;
    std::map<int, Variant> _variants;  ///< by rotation, from 1
    Spot _spot;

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
};

}  // namespace vandrel
