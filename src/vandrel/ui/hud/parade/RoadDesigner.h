#pragma once

#include "quarlo/ui/Window.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/map/ParadeRoute.h"
#include "vandrel/game/map/RoadDesignElement.h"
#include "vandrel/game/map/RouteArrows.h"

#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

namespace vandrel {

/// A finger draws a parade's way over the streets, on from either of two pins; back over its arrows it rubs
/// them out.
class RoadDesigner : public quarlo::Window {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.parade.RoadDesigner";

    RoadDesigner();
    ~RoadDesigner() override;

    /// The player confirms a way that is long enough.
    void setOnDoneCallback(std::function<void()> callback) { _done = std::move(callback); }
    /// The player gives it up: the way is gone, and no touch of the map counts until the next `start`.
    void setOnCancelCallback(std::function<void()> callback) { _cancel = std::move(callback); }

    /// Lets the player draw, on from this way or from the one of before.
    void start(int flotillaLength = 1, std::optional<ParadeRoute::Path> route = {});
    /// The way stays for the next time.
    void stop();

    [[nodiscard]] bool isReady() const { return _route.isReady(); }
    [[nodiscard]] const ParadeRoute::Path& getPath() const { return _route.getPath(); }
    void setPath(ParadeRoute::Path path) { _route.setPath(std::move(path)); }
    void removePath() { _route.setPath({}); }
    [[nodiscard]] bool canMoveTo(quarlo::Cell cell) const { return _route.canMoveTo(cell); }
    /// Allows only these cells, and only the first of them as the start.
    void setFilterCells(std::optional<std::vector<quarlo::Cell>> cells) {
        _route.setFilterCells(std::move(cells));
    }

    void show(std::shared_ptr<pelk::Layer> layer) override;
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
    std::function<void()> _done = [] {}, _cancel = [] {};
    bool _isStarted = false;
    std::shared_ptr<quarlo::UIElement> _view;
    std::shared_ptr<quarlo::Rig> _buttons, _info;
    RoadDesignElement _start, _goal;
    RouteArrows _arrows;
    pelk::Vec2 _grip;  // from the finger to the foot of the pin that it holds
};

}  // namespace vandrel
