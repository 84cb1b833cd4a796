#include "vandrel/game/map/MapController.h"

#include "pelk/base/contains.h"
#include "quarlo/base/Random.h"
#include "quarlo/map/camera/CameraController.h"
#include "vandrel/game/base/tables.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace vandrel {

using quarlo::Cell;

MapController::MapController(quarlo::TiledMap roads) : _map(tables().map, std::move(roads)), _funMap(_map) {
    collectStreetLocations();
}

quarlo::LayerList MapController::getMapLayers() const {
    return {_map.getObjectLayer(), _map.getColoringLayer(), _funMap.getObjectLayer()};
}

quarlo::LayerList MapController::getVisibleLayers() const {
    return {_map.getObjectLayer(), _funMap.getObjectLayer()};
}

void MapController::centerOnPosition(pelk::Vec2 position, double zoomCoefficient) {
    constexpr double seconds = 7;
    quarlo::CameraController& camera = quarlo::cameraController();
    camera.forceCameraPosition(position);
    camera.seekZoom(camera.getZoomMax() * zoomCoefficient, seconds, position, pelk::ease::sineOut);
}

// Streets

void MapController::collectStreetLocations() {
    if (!_baseStreetNodes) {
        _baseStreetNodes.emplace();
        const quarlo::MapGeometry& geometry = _map.getGeometry();
        std::vector<bool> listed(static_cast<std::size_t>(geometry.cellCount()));
        for (int index = 0; index < geometry.cellCount(); ++index) {
            const std::optional<Cell> anchor = _map.getAnchorPos(geometry.getCellFromObjectMapIndex(index));
            const std::optional<int> place =
                anchor ? geometry.getObjectMapIndexFromCell(*anchor) : std::nullopt;
            if (!place || listed[static_cast<std::size_t>(*place)]) continue;
            listed[static_cast<std::size_t>(*place)] = true;
            _baseStreetNodes->push_back(*anchor);
        }
    }
    _streetLocations = *_baseStreetNodes;
}

void MapController::removeStreetLocation(Cell cell) {
    const auto found = std::find(_streetLocations.begin(), _streetLocations.end(), cell);
    if (found != _streetLocations.end()) _streetLocations.erase(found);
    if (const auto index = _map.getGeometry().getObjectMapIndexFromCell(cell)) {
        _funLocations.erase(*index);
        _unfunLocations.erase(*index);
    }
}

std::vector<Cell> MapController::getRandomStreetLocations(std::optional<quarlo::Footprint> size, int amount) {
    if (_streetLocations.empty()) collectStreetLocations();
    std::vector<Cell> picked;
    for (int i = 0; i < amount && !_streetLocations.empty(); ++i) {
        const Cell cell = quarlo::randomSource().pickRandom(_streetLocations);
        if (!size || _map.areCellsFree(cell, *size)) picked.push_back(cell);
        removeStreetLocation(cell);
    }
    return picked;
}

void MapController::updateFunLocations() {
    _funLocations.clear();
    _unfunLocations.clear();
    for (std::size_t place = 0; place < _streetLocations.size(); ++place) {
        const Cell cell = _streetLocations[place];
        const auto index = _map.getGeometry().getObjectMapIndexFromCell(cell);
        if (index) (_funMap.hasFun(cell) ? _funLocations : _unfunLocations)[*index] = place;
    }
}

void MapController::setFunLocation(Cell cell, bool fun) {
    const auto index = _map.getGeometry().getObjectMapIndexFromCell(cell);
    if (!index) return;
    if (auto moved = (fun ? _unfunLocations : _funLocations).extract(*index))
        (fun ? _funLocations : _unfunLocations).insert(std::move(moved));
}

std::vector<Cell> MapController::getProtestersSpawnCells(int amount, Fun fun) {
    if (_streetLocations.empty()) collectStreetLocations();
    quarlo::Random& random = quarlo::randomSource();
    std::vector<Cell> drawn;
    for (int i = 0; i < amount; ++i) {
        const auto withFun = static_cast<double>(_funLocations.size());
        const double without = static_cast<double>(_unfunLocations.size()) * tables().misc.funToNotfunRatio;
        const int chance = fun == Fun::only ? 0 : random.whole(0, static_cast<int>(withFun + without));
        Locations& locations = withFun < chance ? _unfunLocations : _funLocations;
        if (locations.empty()) continue;
        const auto chosen =
            std::next(locations.begin(), random.whole(0, static_cast<int>(locations.size()) - 1));
        drawn.push_back(_map.getGeometry().getCellFromObjectMapIndex(chosen->first));
        locations.erase(chosen);
    }
    // Not within the loop: both tables hold positions in the list, which removing shifts.
    for (const Cell cell : drawn) removeStreetLocation(cell);
    std::erase_if(drawn,
                  [this](Cell cell) { return !_map.areCellsFree(cell, tables().protesters.genericSize); });
    return drawn;
}

const std::vector<Cell>& MapController::getSidewalkLocations() {
    if (!_sidewalks) {
        _sidewalks.emplace();
        const std::vector<int>& codes = tables().map.sidewalks;
        for (int index = 0; index < _map.getGeometry().cellCount(); ++index) {
            const Cell cell = _map.getGeometry().getCellFromObjectMapIndex(index);
            if (pelk::contains(codes, _map.getShownValue(cell))) _sidewalks->push_back(cell);
        }
    }
    return *_sidewalks;
}

// Touches

bool MapController::handleTouch(const std::shared_ptr<quarlo::Touch>& touch) {
    // With a second finger the player zooms.
    const bool isZoom = quarlo::cameraController().getMaxTouchCount() > 1;
    if (isZoom || !touch->canTouchUI() || touch->onlyDrags) return false;
    const std::vector<quarlo::TouchReceiver*> selectors = _selectors;
    return std::any_of(selectors.begin(), selectors.end(),
                       [&](quarlo::TouchReceiver* selector) { return selector->handleTouch(touch); });
}

}  // namespace vandrel
