#include "vandrel/game/map/manipulators/StructureBuyer.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/events/Events.h"
#include "quarlo/log/Logger.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"
#include "vandrel/game/map/inFront.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/map/structures/StructureServices.h"
#include "vandrel/game/map/structures/particleEffects.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/Wallet.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using quarlo::Cell;

constinit const quarlo::Logger structureBuyerLog(StructureBuyer::kClassName);

/// In the middle of the screen. What is high begins further down, clear of the buttons for placing it.
pelk::Vec2 placeInView(const Structure& structure) {
    constexpr double buttons = 320;  // from the top of the screen to below them, in units of the HUD
    constexpr double lowest = 0.9;   // of the screen's height
    const StructureMap& map = StructureBuyer::getMap();
    const auto [width, height] = quarlo::renderService().getWindowSize();
    const auto [columns, rows] = structure.getCellSize();
    const double farEnd = std::max(columns, rows) * map.getGeometry().getCellSize().height / 2;
    const double top = (BubbleBase::heightOver(structure.getVerticalSize()) + farEnd) /
                       quarlo::cameraController().getCamera()->getScl().y;
    const double y = std::clamp(quarlo::unpacker().unpack("ui", buttons) + top, height / 2, height * lowest);
    return map.getObjectLayer()->wndToWorld({width / 2, y});
}

}  // namespace

StructureBuyer::StructureBuyer() {
    StructureServices& services = structureServices();
    services.finishBuying = [this](const auto& structure) { finishBuying(structure); };
    services.findRotation = &findRotation;
    quarlo::events().addEventHandler(*this, {LeavingCity::name});
}

StructureMap& StructureBuyer::getMap() { return getMapController().getMap(); }

bool StructureBuyer::start(const std::string& id, const PlacementStart& where) {
    if (isBuying() || !tables().structures.contains(id)) return false;
    // Save now: during a placement nothing is saved, and the app may end meanwhile.
    quarlo::events().fire(WorthSaving());
    getStructureSelector().deselect();
    _selectorHold = getStructureSelector().hold();

    _id = id;
    _placement.emplace(id, where.skin, [this] {
        refresh();
        remember();
    });
    if (where.finger) {
        _placement->hangAt(where.finger);
    } else if (where.place) {
        _placement->moveTo(*where.place);
    } else if (const auto cell = std::exchange(_forcedPosition, std::nullopt)) {
        _placement->moveTo(*cell);
    } else {
        _placement->moveTo(placeInView(*_placement->getStructure()));
    }
    return true;
}

bool StructureBuyer::rotate() {
    if (!isBuying()) {
        structureBuyerLog.warn("Tried to rotate structure without a structure selected");
        return false;
    }
    _placement->rotate();
    return true;
}

bool StructureBuyer::offset(int offsetId) {
    if (!isBuying()) {
        structureBuyerLog.warn("Tried to offset structure without a structure selected");
        return false;
    }
    _placement->offset(offsetId);
    return true;
}

void StructureBuyer::adjustDecoration(Cell cell) {
    if (isBuying()) _placement->turnAsOn(cell);
}

bool StructureBuyer::canBuild() { return isBuying() && _placement->fits(); }

void StructureBuyer::setPosition(Cell cell) {
    if (isBuying()) {
        _placement->moveTo(cell);
    } else {
        _forcedPosition = cell;
    }
}

void StructureBuyer::setLimitCell(std::optional<Cell> cell, const std::shared_ptr<Structure>& model) {
    _limitCell = cell;
    if (model && !_arrow) {
        _arrow = std::make_shared<ArrowPointer>(getMap().getObjectLayer(), model);
        _arrow->setPriority(model->getPriority() + InFront::arrow);
    }
    if (isBuying()) refresh();
}

void StructureBuyer::refresh() {
    const bool isGood = canBuild() && isOnLimitCell();
    _placement->show(isGood);
    if (_arrow) isGood ? _arrow->hide() : _arrow->show();
    _buildController.updateBuildStatus(isGood);
    _buildController.onStructureMoved();
}

/// The app may be killed: after a restart the placement goes on from this record.
void StructureBuyer::remember() const {
    const std::vector<std::string>& billboards = tables().social.billboards.variants;
    if (!billboards.empty() && _id == billboards.front()) return;
    const auto [x, y] = getStructure()->getProp().getLoc();
    setActionState(ActionStates::StructureBuyer, {{"structureId", _id}, {"pos", {{"x", x}, {"y", y}}}});
}

// The end.

bool StructureBuyer::confirm() {
    if (!isBuying()) {
        structureBuyerLog.warn("Tried to confirm buying without a structure selected");
        return false;
    }
    if (!canBuild()) {
        structureBuyerLog.warn("trying to build a structure that cant be built");
        return false;
    }
    if (!isOnLimitCell()) {
        structureBuyerLog.warn("trying to build a structure outside of limits");
        return false;
    }
    const StructureRecord& record = _placement->getStructure()->getRecord();
    if (whyNotBuy(record)) return false;
    crew().reserveBuilder();
    if (record.price > 0) wallet().payCoins(record.price);

    const std::shared_ptr<Structure> built = _placement->keep();
    const Cell cell = _placement->getCell();
    // The structure remembers the price of when it was created; the server may have changed it since.
    built->setBoughtForCoins(record.price);
    finish();
    city().addMapObject(built, cell);
    playEffect("building_bought", *built);
    quarlo::audioService().playSound("build");
    // It had the priority of a placement, above everything, until now.
    pelk::performAfterDelay(0, [] { getMap().recalculateZOrder(); });
    built->startConstructionTimer(record.buildTime);
    postStoryByConfig("build_decoration");
    quarlo::events().fire(WorthSaving());
    return true;
}

bool StructureBuyer::abort() {
    if (!isBuying()) {
        structureBuyerLog.warn("Tried to abort buying without a structure selected");
        return false;
    }
    finish();
    return true;
}

void StructureBuyer::finish() {
    _placement.reset();
    if (_arrow) _arrow->destroy();
    _arrow = nullptr;
    setActionState();
    _selectorHold.reset();
}

void StructureBuyer::finishBuying(const std::shared_ptr<Structure>& structure) {
    crew().releaseBuilder();
    quarlo::events().fire(StructureBuilt{structure});
    sendByConfig("build_decoration", {}, structure->getId());
}

void StructureBuyer::handleEvent(const quarlo::Event& /*event*/) {
    if (isBuying()) abort();
}

}  // namespace vandrel
