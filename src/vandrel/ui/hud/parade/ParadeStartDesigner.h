#pragma once

#include "quarlo/map/Cell.h"
#include "quarlo/tools/Locks.h"
#include "quarlo/ui/Window.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/map/RoadDesignElement.h"

#include <array>
#include <functional>
#include <memory>
#include <optional>

namespace vandrel {

/// Where the parade begins: a pin on the street that the finger drags, and arrows for the ways that lead from
/// there.
class ParadeStartDesigner : public quarlo::Window {
public:
    static constexpr int DIRECTION_MARKER_LENGTH = 3;
    static constexpr double TOUCH_TAP_DURATION = 0.5;
    static constexpr double TOUCH_TAP_MOVED_DISTANCE = 15;

    struct Start {
        quarlo::Cell cell;
        int direction = 1;
    };
    static constexpr Start DEFAULT_START{{4, 178}, 1};
    /// While the player may not choose yet.
    static constexpr Start FTUE_START{{-4, 178}, 1};

    /// For the parade that is placed now. `saved` is where the player had stopped before a restart.
    ParadeStartDesigner(std::optional<Start> saved, std::function<void()> start,
                        std::function<void()> cancel);
    ~ParadeStartDesigner() override;

    void show(std::shared_ptr<pelk::Layer> layer) override;
    void hide() override;
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) override;

    /// Meanwhile only the buttons react.
    [[nodiscard]] quarlo::Hold hold();
    [[nodiscard]] Start getStart() const { return _start; }
    /// Whether a parade fits there.
    [[nodiscard]] bool isReady() const;

private:
    using Markers = std::array<std::unique_ptr<RoadDesignElement>, DIRECTION_MARKER_LENGTH>;

    void chooseStart(std::optional<Start> saved);
    void moveTo(quarlo::Cell cell);
    void turnTo(int direction);
    /// Houses in front of the pin and its way step back; with nothing they return.
    void seeThroughHousesAt(std::optional<Start> start);
    [[nodiscard]] bool isOffered(int direction) const;
    [[nodiscard]] Markers& markersOf(int direction) {
        return _markers[static_cast<std::size_t>(direction - 1)];
    }
    bool dragTo(quarlo::Cell cell);
    void tap(pelk::Vec2 world);

    std::function<void()> _onStart;
    std::shared_ptr<quarlo::UIElement> _view;
    std::shared_ptr<quarlo::Rig> _buttons, _info;
    std::shared_ptr<RoadDesignElement> _pin;
    std::array<Markers, 4> _markers;  // by direction
    Start _start;
    std::optional<Start> _seenThrough;
    bool _isForced = false;
    quarlo::Locks _choosing;
    bool _isDragging = false;
};

}  // namespace vandrel
