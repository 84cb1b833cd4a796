#pragma once

#include "quarlo/ui/Window.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/map/ParadeRoute.h"
#include "vandrel/game/map/RoadDesignElement.h"
#include "vandrel/game/map/RouteArrows.h"

#include <functional>
#include <memory>

namespace vandrel {

/// A finger draws a parade's way over the streets, on from either of two pins; back over its arrows it rubs
/// them out.
class RoadDesigner : public quarlo::Window {
public:
    /// `done` is called when the player confirms a way that is long enough for a line-up of this length.
    RoadDesigner(std::function<void()> done, std::function<void()> cancel, int flotillaLength = 1);
    ~RoadDesigner() override;

    void show(std::shared_ptr<pelk::Layer> layer) override;
    /// The way stays for the next time.
    void hide() override;
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) override;

private:
    [[nodiscard]] quarlo::Cell cellAt(const quarlo::Touch& touch) const;
    /// A pin is held by its head, but marks what lies under its foot.
    void takePin(const quarlo::Touch& touch);
    void showRoute();
    /// The arrows play one after the other along the way.
    void startWave();

    ParadeRoute _route;
    std::function<void()> _done;
    std::shared_ptr<quarlo::UIElement> _view;
    std::shared_ptr<quarlo::Rig> _buttons, _info;
    RoadDesignElement _start, _goal;
    RouteArrows _arrows;
    pelk::Vec2 _grip;  // from the finger to the foot of the pin that it holds
};

}  // namespace vandrel
