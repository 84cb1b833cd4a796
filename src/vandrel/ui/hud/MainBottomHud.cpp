#include "vandrel/ui/hud/MainBottomHud.h"

#include <utility>

namespace vandrel {

MainBottomHud::MainBottomHud(const std::shared_ptr<pelk::Layer>& layer, const HudNeighbours& neighbours)
    : _neighbours(neighbours), _mainButtons(layer, neighbours) {
    analyticsScreen = "Game";
}

void MainBottomHud::show(std::shared_ptr<pelk::Layer> layer) {
    _mainButtons.show();
    if (const auto& friends = _neighbours.friends) friends->show(std::move(layer));
}

void MainBottomHud::hide() {
    _mainButtons.hide();
    if (const auto& friends = _neighbours.friends) friends->hide();
}

bool MainBottomHud::handleTouch(const std::shared_ptr<quarlo::Touch>& touch) {
    return _neighbours.steerParade(touch) || _mainButtons.handleTouch(touch) ||
           (_neighbours.friends && _neighbours.friends->handleTouch(touch));
}

}  // namespace vandrel
