#include "vandrel/game/map/FunMap.h"

#include "quarlo/map/camera/CameraController.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/StructureMap.h"

#include <algorithm>
#include <cmath>

namespace vandrel {
namespace {

/// How far the camera may leave the fun, in cells.
constexpr double margin = 5;

pelk::Rect withFunAt(pelk::Vec2 place, const std::optional<pelk::Rect>& bounds) {
    const pelk::Vec2 reach{margin * StructureMap::CELL_SIZE.width, margin * StructureMap::CELL_SIZE.height};
    return bounds.value_or(pelk::Rect{place.x, place.y, place.x, place.y})
        .with(place - reach)
        .with(place + reach);
}

}  // namespace

FunMap::FunMap(StructureMap& map)
    : Map(map.getGeometry().columns(), map.getGeometry().rows(), StructureMap::CELL_SIZE, 0) {
    getOrigin().setParent(&map.getOrigin());
    quarlo::cameraController().setBounds(tables().misc.cameraBounds);
    if constexpr (SHOW_DEBUG) {
        initGridTexture(tables().map.gridTexture, StructureMap::GRIDTEXTURE_TILES);
        fadeInGrid();
    }
}

void FunMap::setFun(quarlo::Cell center, double radius, int discs) {
    for (double h = -radius; h <= radius; ++h) {
        for (double w = -radius; w <= radius; ++w) {
            if (w * w + h * h > radius * radius) continue;
            // Radii with a half lead to the corners of cells; the grid says which cell such a corner means.
            const quarlo::Cell cell = quarlo::MapGeometry::getGridToCellCoords(
                {static_cast<int>(std::floor((center.x + w + center.y + h) / 2)),
                 static_cast<int>(center.y + h - center.x - w)});
            const std::optional<int> old = getObjectGridValue(cell);
            if (!old) continue;
            const int count = std::max(0, *old + discs);
            setObjectGridValue(cell, count);
            if ((*old > 0) != (count > 0)) getMapController().setFunLocation(cell, count > 0);
            // Only what comes widens the camera's bounds, not what goes.
            if (discs > 0) _cameraBounds = withFunAt(getGeometry().getWorldPosFromCell(cell), _cameraBounds);
        }
    }
    boundCamera();
    onChange();
}

// The camera

pelk::Rect FunMap::boundsWithFun() const { return _cameraBounds.value_or(tables().misc.cameraBounds); }

void FunMap::boundCamera() const {
    quarlo::cameraController().setBounds(_isCameraFree ? tables().misc.cameraBounds : boundsWithFun());
}

void FunMap::resetCameraBounds() {
    _comingHome.stop();
    _isCameraFree = false;
    _cameraBounds.reset();
}

void FunMap::freeCamera() {
    _comingHome.stop();
    _isCameraFree = true;
    boundCamera();
}

bool FunMap::isCameraHome() const {
    quarlo::CameraController& camera = quarlo::cameraController();
    const auto [x, y] = quarlo::cameraLimits(boundsWithFun())
                            .overshoot(camera.getCameraPosition(), camera.getCamera()->getScl().x);
    return x == 0 && y == 0 && !camera.getState().isActive();
}

void FunMap::callCameraBack() {
    // On the way from one far place to another it crosses the town.
    constexpr double restInSeconds = 3;
    _comingHome = quarlo::GameLoop([this, rest = 0.0](double seconds) mutable {
        rest = isCameraHome() ? rest + seconds : 0;
        if (rest < restInSeconds) return;
        _comingHome.stop();
        _isCameraFree = false;
        boundCamera();
    });
}

}  // namespace vandrel
