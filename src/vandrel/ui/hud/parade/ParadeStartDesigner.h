#pragma once

#include "quarlo/map/Cell.h"
#include "quarlo/tools/Locks.h"
#include "quarlo/ui/Window.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/config/BookMission.h"
#include "vandrel/game/map/RoadDesignElement.h"

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

namespace vandrel {

/// Where the parade begins: a pin on the street that the finger drags, and arrows for the ways that lead from
/// there.
class ParadeStartDesigner : public quarlo::Window {
public:
    static constexpr int DIRECTION_MARKER_LENGTH = 3;
    static constexpr double TOUCH_TAP_DURATION = 0.5;
    static constexpr double TOUCH_TAP_MOVED_DISTANCE = 15;

    using Start = BookMission::Start;
    static constexpr quarlo::Cell DEFAULT_START_POS{4, 178};
    static constexpr int DEFAULT_START_DIR = 1;
    /// While the player may not choose yet.
    static constexpr Start FTUE_START_POS{{-4, 178}, DEFAULT_START_DIR};

    ParadeStartDesigner();
    ~ParadeStartDesigner() override;

    void setOnDoneCallback(std::function<void()> callback) { _onDone = std::move(callback); }
    void setOnCancelCallback(std::function<void()> callback) { _onCancel = std::move(callback); }
    /// Where the player had stopped before a restart. The next `start` uses it, whenever that is.
    void setLoadData(Start saved) { _loadData = saved; }

    /// For the parade that is placed now: proposes a place and shows it.
    void start();
    /// Takes its marks away. The choice can still be asked for.
    void stop();
    /// Forgets the choice as well.
    void reset();

    void show(std::shared_ptr<pelk::Layer> layer) override;
    void hide() override;
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) override;

    /// Meanwhile only the buttons react.
    [[nodiscard]] quarlo::Hold hold();
    [[nodiscard]] quarlo::Cell getStartPos() const { return _position.value_or(quarlo::Cell()); }
    /// Nothing where no street leads on.
    [[nodiscard]] std::optional<int> getDirection() const { return _direction; }
    /// Whether a parade can begin there.
    [[nodiscard]] bool isReady() const;

private:
    using Markers = std::array<std::unique_ptr<RoadDesignElement>, DIRECTION_MARKER_LENGTH>;

    [[nodiscard]] std::optional<Start> findCandidate() const;
    void moveTo(quarlo::Cell cell);
    void turnTo(int direction);
    void highlight();
    void hideMarks();
    [[nodiscard]] bool isOffered(int direction) const;
    [[nodiscard]] Markers& markersOf(int direction) {
        return _markers[static_cast<std::size_t>(direction - 1)];
    }
    bool dragTo(quarlo::Cell cell);
    void tap(pelk::Vec2 world);

    std::function<void()> _onDone = [] {}, _onCancel = [] {};
    std::shared_ptr<quarlo::UIElement> _view;
    std::shared_ptr<quarlo::Rig> _buttons, _info;
    std::unique_ptr<RoadDesignElement> _pin;
    std::array<Markers, 4> _markers;  // by direction
    std::optional<quarlo::Cell> _position;
    std::optional<int> _direction;
    std::optional<Start> _loadData;
    std::optional<Start> _forced;
    quarlo::Locks _choosing;
    bool _isStarted = false, _isDragging = false;
};

}  // namespace vandrel
