#include "vandrel/ui/hud/book/MissingBuildings.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/map/camera/CameraController.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/missions/BookMissionController.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/ui/base/isCityInView.h"
#include "vandrel/ui/hud/HudController.h"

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
        return tr("BOOK_MISSION_BUILDING_NOT_BUILT", "This story needs a colourful house here.");
    }
    return format(tr("BOOK_MISSION_BUILDINGS_NOT_BUILT",
                     "This story needs ${numMissingBuildings} colourful houses. Here's the first!"),
                  {{"numMissingBuildings", missing}});
}

/// Between its foot and the arrow over its roof.
pelk::Vec2 middleOf(const Structure& building) {
    constexpr double arrow = 200;
    const double roof = BubbleBase::heightOver(building.getVerticalSize());
    return mapController().getMap().getGeometry().centerOf(building.getCellPos()) +
           pelk::Vec2{0, (roof + arrow) / 2};
}

}  // namespace

void MissingBuildings::show(const BookMission& mission) {
    hide();
    auto missing = missingBuildings(mission);
    if (missing.empty()) return;
    // Whoever builds one already looks for the next.
    std::stable_partition(missing.begin(), missing.end(),
                          [](const auto& building) { return !building->isConstructing(); });
    for (const auto& building : missing) {
        const auto arrow = std::make_shared<ArrowPointer>(building->getLayer(), building);
        arrow->setPriority(building->getPriority() + inFront);
        const auto home = std::dynamic_pointer_cast<Building>(building);
        if (home && home->isFunFull()) arrow->setOffset(aboveUpgradeBubble);
        arrow->show();
        _arrows.push_back(arrow);
    }

    std::vector<LocalizedString> texts = {textFor(missing.size())};
    for (std::size_t place = 2; place <= missing.size(); ++place) {
        texts.push_back(
            format(tr("BOOK_MISSION_NEXT_BUILDING", "And here's number ${number}."), {{"number", place}}));
    }
    texts.push_back(tr("BOOK_MISSION_BUILDING_ADVICE", "A green arrow? Tap it! None yet? Parade past it."));
    _helper->setOnCloseCallback([this] { hide(); });
    _helper->show(helperLayout, {.consequentText = std::move(texts),
                                 // The way ends where it began: with the first one there is most to do.
                                 .onText = [this](std::size_t text) { lookAt(text % _arrows.size()); },
                                 .closePopupOnTextOver = true});
    gameLoops().addUIObject(*this);
}

void MissingBuildings::lookAt(std::size_t place) {
    const auto building = _arrows[place]->getOwner<Structure>();
    if (!building) return;
    quarlo::CameraController& camera = quarlo::cameraController();
    // From afar the arrows hover over the house behind.
    const double zoom =
        std::min(camera.getZoomValue(), 0.75 * camera.getZoomMin() + 0.25 * camera.getZoomMax());
    camera.seekZoom(zoom, cameraTime,
                    hudController().helperLayouts.getViewBeside(helperLayout, middleOf(*building), zoom));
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
