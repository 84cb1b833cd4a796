#pragma once

#include "quarlo/map/GameObject.h"
#include "quarlo/map/MapGeometry.h"
#include "quarlo/map/MapObjectDescription.h"

#include <optional>

namespace quarlo {

class Map;

/// A drawable that stands on cells of the map: structures, and what lies on the streets.
class MapObject : public GameObject {
public:
    static constexpr const char* kClassName = "quarlo.map.MapObject";

    explicit MapObject(std::shared_ptr<pelk::Layer> layer) : GameObject(std::move(layer)) {}

    /// Once. Variation and rotation count from 1, as in saved cities; those that it doesn't have become the
    /// first. `description` stays its owner's and must outlive the object.
    void loadConfig(std::string id, const MapObjectDescription& description, int variation = 1,
                    int rotation = 1);
    [[nodiscard]] int getRotation() const { return _rotation; }
    [[nodiscard]] int getVariation() const { return _variation; }
    [[nodiscard]] int getRotationCount() const;
    [[nodiscard]] bool hasRotations() const { return getRotationCount() > 1; }

    /// The anchor: of the cells it covers, the lowest on the screen. Fixed while it stands on the map.
    void setCellPos(Cell cell) { _cell = cell; }
    [[nodiscard]] Cell getCellPos() const { return _cell; }
    void setCellSize(Footprint footprint) { _footprint = footprint; }
    [[nodiscard]] Footprint getCellSize() const { return _footprint; }
    /// What it writes into the placement grid, cell by cell; empty for plain ground.
    [[nodiscard]] const std::vector<int>& getCells() const { return _cells; }
    [[nodiscard]] int getVerticalSize() const { return _verticalSize; }
    /// The middle of its ground in cells, with halves where a side is even.
    [[nodiscard]] pelk::Vec2 getCenterCellPos() const;
    /// Whether a circle around its centre reaches ground that the other one covers.
    [[nodiscard]] bool reaches(Cell anchor, Footprint footprint, double radius) const {
        return circleReaches(getCenterCellPos(), radius, anchor, footprint);
    }
    [[nodiscard]] bool reachesMapObject(const MapObject& other, double radius) const {
        return reaches(other._cell, other._footprint, radius);
    }

    /// Moves the pictures to the middle of the covered ground. nullptr off the map.
    void setMap(Map* map);
    [[nodiscard]] Map* getMap() const { return _map; }
    virtual void onMapAdd() {}
    virtual void onMapRemoval() {}
    /// The camera has come to another cell. Whatever is seen farther than the object itself may show or hide.
    virtual void onCameraMove(const pelk::Rect& /*seen*/) {}

protected:
    [[nodiscard]] pelk::Node& layerParent() override { return _middle; }
    /// Lets equal neighbours not move as one.
    void randomizeRigAnimations();

private:
    [[nodiscard]] const std::vector<MapObjectRotation>& getRotations() const;

    const MapObjectDescription* _description = nullptr;
    int _variation = 1, _rotation = 1;
    Cell _cell;
    Footprint _footprint;
    std::vector<int> _cells;
    int _verticalSize = 5;
    pelk::Node _middle;
    Map* _map = nullptr;
};

}  // namespace quarlo
