#include "vandrel/ui/hud/book/MissingBuildings.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/map/camera/CameraController.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/parade/BookMissionController.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/ui/UIController.h"
#include "vandrel/ui/isCityInView.h"

#include <algorithm>

namespace vandrel {
namespace {

using quarlo::LocalizedString, quarlo::tr;

constexpr const char* helperLayout = "ftue_button_popup_se";
constexpr double cameraTime = 1.5;
/// In front of the building, and of the bubbles over it.
constexpr double inFront = 120;
constexpr pelk::Vec2 aboveUpgradeBubble{0, 150};

LocalizedString textFor(std::size_t missing) {
    if (missing == 1) {
        return tr("BOOK_MISSION_BUILDING_NOT_BUILT",
                  "You need to have a building built on this spot to start this mission");
    }
    return format(
        tr("BOOK_MISSION_BUILDINGS_NOT_BUILT",
           "You need to have ${numMissingBuildings} buildings built on these spots to start this mission"),
        {{"numMissingBuildings", missing}});
}

/// Between its foot and the arrow over its roof.
pelk::Vec2 middleOf(const Structure& building) {
    constexpr double arrow = 200;
    const double roof = BubbleBase::OFFSET_BY_VERTICAL_SIZE * (building.getVerticalSize() + 1);
    return mapController().getMap().getGeometry().centerOf(building.getCellPos()) +
           pelk::Vec2{0, (roof + arrow) / 2};
}

}  // namespace

void MissingBuildings::show(const BookMission& mission) {
    hide();
    const auto missing = missingBuildings(mission);
    if (missing.empty()) return;
    quarlo::CameraController& camera = quarlo::cameraController();
    // Whoever builds one already looks for the next.
    const auto waiting = std::ranges::find_if_not(missing, &Structure::isConstructing);
    const auto& next = waiting == missing.end() ? missing.front() : *waiting;
    const double zoom = camera.getZoomValue();
    const double beside = hudController().helperLayouts.getPlaceBeside(helperLayout);
    camera.seekZoom(zoom, cameraTime, middleOf(*next) - pelk::Vec2{beside * zoom, 0});
    for (const auto& building : missing) {
        const auto arrow = std::make_shared<ArrowPointer>(building->getLayer(), building);
        arrow->setPriority(building->getPriority() + inFront);
        const auto home = std::dynamic_pointer_cast<Building>(building);
        if (home && home->isFunFull()) arrow->setOffset(aboveUpgradeBubble);
        arrow->show();
        _arrows.push_back(arrow);
    }
    _helper->setOnCloseCallback([this] { hide(); });
    _helper->show(helperLayout,
                  {.consequentText = {textFor(missing.size()),
                                      tr("BOOK_MISSION_BUILDING_ADVICE",
                                         "A green arrow? Tap it! None yet? Parades fill the fun meter.")},
                   .closePopupOnTextOver = true});
    gameLoops().addUIObject(*this);
}

void MissingBuildings::update(double) {
    const auto isBuilt = [](const auto& arrow) { return !arrow->template getOwner<Structure>(); };
    if (std::ranges::any_of(_arrows, isBuilt)) return hide();  // what it says is no longer true
    isCityInView() ? _helper->unHide() : _helper->hideForNow();
}

void MissingBuildings::hide() {
    gameLoops().removeUIObject(*this);
    _helper->hide();
    for (const auto& arrow : _arrows) {
        arrow->hide();
        arrow->destroy();
    }
    _arrows.clear();
}

}  // namespace vandrel
