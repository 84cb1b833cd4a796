#include "vandrel/ui/hud/buildings/BuildController.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/HudController.h"

#include <algorithm>
#include <cassert>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr double arrowPriority = 10000000;
BuildController* current = nullptr;

pelk::Layer& mapLayer() { return *getMapController().getMap().getObjectLayer(); }

UIDescription confirmLayout() {
    constexpr double depth = 100000;
    const char* const loop = "animation";
    return {.position = {center, center},
            .children = {
                {.id = "confirm",
                 .globalId = "confirm_construction",
                 .depth = depth,
                 .method = "ui",
                 .rig = rig({.file = "ui/bubbles/building_confirm.json",
                             .skin = "can_build",
                             .animations = {{"hide", loop},
                                            {"hide_rotation", loop},
                                            {"idle", loop},
                                            {"idle_rotation", loop},
                                            {"show", loop},
                                            {"show_rotation", loop}},
                             .highlighting = {pressable("confirm", {"icon_confirm"}),
                                              pressable("cancel", {"icon_cancel"}),
                                              {.tappable = {"rotate"}, .highlight = {"rotate_add"}}}})}}};
}

}  // namespace

BuildController& buildController() {
    assert(current && "placing needs the market");
    return *current;
}

std::array<ArrowPlace, 4> arrowPlaces(Cell anchor, Footprint ground) {
    const auto [x, y] = anchor;
    const auto [w, h] = ground;
    const bool evenWidth = w % 2 == 0, evenHeight = h % 2 == 0;
    const pelk::Vec2 alongY = evenHeight ? pelk::Vec2{-1, -1} : pelk::Vec2{};
    return {{{{x - w / 2, y + h}, evenWidth ? pelk::Vec2{1, -1} : pelk::Vec2{}},
             {{x + 1, y + h / 2}, alongY},
             {{x - (w + 1) / 2 + 1, y - 1}, evenWidth ? pelk::Vec2{-1, 1} : pelk::Vec2{}},
             {{x - w, y + h / 2}, alongY}}};
}

pelk::Vec2 bubblePlace(pelk::Vec2 wanted, pelk::Size screen, double unit) {
    // How far the buttons reach from the bubble's origin, below them. The player's coins stand at the top.
    constexpr double aside = 200, lowest = 125, highest = 305, coins = 130;
    const double left = aside * unit, top = (coins + highest) * unit;
    return {std::clamp(wanted.x, left, std::max(screen.width - left, left)),
            std::clamp(wanted.y, top, std::max(screen.height + lowest * unit, top))};
}

BuildController::BuildController(const std::shared_ptr<pelk::Layer>& hudLayer)
    : _confirmView(UIFactory(hudLayer).createUI(confirmLayout())),
      _bubble(_confirmView->getElementById<Rig>("confirm")) {
    current = this;
    bindButtons();
    const auto& looks = tables().overlays.buildingArrows;
    for (std::size_t side = 0; side < _arrows.size() && side < looks.size(); ++side) {
        _arrows[side] = std::make_unique<GameObject>(getMapController().getMap().getObjectLayer());
        _arrows[side]->loadConfig("building_arrow", looks[side]);
        _arrows[side]->setPriority(arrowPriority);
        _arrows[side]->setVisible(false);
    }
    getStructureBuyer().setBuildController(
        {.updateBuildStatus =
             [this](bool canBuild) { _bubble->setSkin(canBuild ? "can_build" : "cant_build"); },
         .onStructureMoved = [this] { placeArrows(); }});
}

BuildController::~BuildController() {
    getStructureBuyer().setBuildController({});
    current = nullptr;
}

void BuildController::bindButtons() {
    const std::pair<const char*, void (BuildController::*)()> buttons[] = {
        {"confirm", &BuildController::confirm},
        {"rotate", &BuildController::rotate},
        {"cancel", &BuildController::abort},
    };
    for (const auto& [slot, press] : buttons) {
        // The structure below must not be grabbed by a finger that presses a button.
        _bubble->addTouchCallback(slot, Touch::Type::down, [](const auto&, auto*) { return true; });
        _bubble->onTap(slot, [this, press = press] { (this->*press)(); });
    }
}

bool BuildController::startBuying(const std::string& id, const PlacementStart& where) {
    if (!getStructureBuyer().start(id, where)) return false;
    getHudController().pushBottomHud(shared_from_this(), {.canSelect = false});
    return true;
}

void BuildController::confirm() {
    const auto self = shared_from_this();
    const std::shared_ptr<Structure> built = getStructureBuyer().getStructure();
    if (!built || !getStructureBuyer().confirm()) return;
    getHudController().removeBottomHud(*this);
    if (const OnBuy onBuy = _onBuy) onBuy(built);
}

void BuildController::rotate() {
    if (!getStructureBuyer().isBuying()) return;
    getStructureBuyer().rotate();
    setActionState();
}

void BuildController::abort() {
    const auto self = shared_from_this();
    if (!getStructureBuyer().isBuying() || !getStructureBuyer().abort()) return;
    getHudController().removeBottomHud(*this);
    if (const auto onCancel = _onCancel) onCancel();
}

void BuildController::show(std::shared_ptr<pelk::Layer> /*layer*/) {
    audioService().playSound("popup_open");
    showArrows(true);
    _confirmView->show();
    const bool canTurn = getStructureBuyer().isBuying() && getStructureBuyer().getStructure()->hasRotations();
    _bubble->switchAnimation(canTurn ? "show_rotation" : "show", pelk::Playing::once, {},
                             canTurn ? "idle_rotation" : "idle");
    follow();
    _following = GameLoop([this](double) { follow(); });
}

void BuildController::hide() {
    audioService().playSound("popup_close");
    showArrows(false);
    _following.stop();
    _confirmView->hide();
}

bool BuildController::handleTouch(const std::shared_ptr<Touch>& touch) {
    return _confirmView->handleTouch(touch) || getStructureBuyer().handleTouch(touch);
}

void BuildController::follow() {
    const std::shared_ptr<Structure>& structure = getStructureBuyer().getStructure();
    if (!structure) return;
    const auto [width, height] = structure->getCellSize();
    const pelk::Size cell = getMapController().getMap().getGeometry().getCellSize();
    const int size = std::max(width, height) + structure->getVerticalSize();
    const pelk::Vec2 above{(height - width) * cell.width / 4, size * cell.height * 0.75};
    const pelk::Vec2 place = bubblePlace(mapLayer().worldToWnd(structure->getProp().getWorldLoc() + above),
                                         renderService().getWindowSize(), unpacker().unpack("ui", 1));
    _confirmView->setWorldPosition(_confirmView->getLayer()->wndToWorld(place));
}

void BuildController::placeArrows() {
    const std::shared_ptr<Structure>& structure = getStructureBuyer().getStructure();
    const MapGeometry& geometry = getMapController().getMap().getGeometry();
    const auto places = arrowPlaces(structure->getCellPos(), structure->getCellSize());
    for (std::size_t side = 0; side < _arrows.size(); ++side) {
        const pelk::Vec2 shift{places[side].shift.x * geometry.getCellSize().width / 4,
                               places[side].shift.y * geometry.getCellSize().height / 4};
        if (_arrows[side])
            _arrows[side]->getProp().setLoc(geometry.getWorldPosFromCell(places[side].cell) + shift);
    }
}

void BuildController::showArrows(bool shown) {
    for (const auto& arrow : _arrows) {
        if (arrow) arrow->setVisible(shown);
    }
}

}  // namespace vandrel
