#pragma once

#include "quarlo/ui/Window.h"
#include "vandrel/ui/hud/MainButtonController.h"

#include <memory>

namespace vandrel {

/// The lowest of the bottom HUDs: the main buttons on the left and the friends on the right.
class MainBottomHud : public quarlo::Window {
public:
    MainBottomHud(const std::shared_ptr<pelk::Layer>& layer, const HudNeighbours& neighbours);

    [[nodiscard]] MainButtonController& getMainButtonController() { return _mainButtons; }
    [[nodiscard]] FriendsController& getFriendsController() const { return *_neighbours.friendsController; }

    void show(std::shared_ptr<pelk::Layer> layer) override;
    void hide() override;
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) override;

private:
    const HudNeighbours& _neighbours;
    MainButtonController _mainButtons;
};

}  // namespace vandrel
