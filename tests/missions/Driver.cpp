#include "missions/Driver.h"

#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/streetPosition.h"

#include <utility>

namespace vandrel {

using quarlo::Cell;

Driver::Driver(const BookMission& mission, BookMission::Start start, std::size_t patience, Style style)
    : _finder(getMapController().getMap(), mission, parade().flotilla()->getLength(),
              tables().floats.find("mayor")->funRadius),
      _patience(style == Style::hasty ? 0 : patience),
      _style(style),
      _run(_finder.begin(start.cell, start.direction)) {
    if (_run) plan();
}

void Driver::plan() { _plan = _style == Style::hasty ? _finder.toNearestGoal(*_run) : _finder.finish(*_run); }

std::optional<int> Driver::direct() {
    const Flotilla& flotilla = *parade().flotilla();
    const Cell head = flotilla.getPosition();
    if (!_plan || head == _last || !flotilla.isMoving()) return {};
    if (_last && (!_finder.step(*_run, flotilla.getDirection()) || _finder.cellOf(_run->place) != head)) {
        _plan.reset();
        return {};
    }
    _last = head;
    // Whoever steers may have missed a turn.
    const std::size_t steps = _run->path.size();
    if (steps > 0 && steps <= _plan->path.size() && _plan->path[steps - 1] != _run->place) plan();
    if (!_plan) return {};
    if (_patience > 0) lookAhead();
    if (_style == Style::hasty && _run->path.size() >= _plan->path.size()) {
        if (auto next = _finder.toNearestGoal(*_run)) _plan = std::move(*next);
    }
    if (_run->path.size() >= _plan->path.size()) return {};
    const Cell next = _finder.cellOf(_plan->path[_run->path.size()]);
    for (int direction = 1; direction <= 4; ++direction) {
        if (head + getDirVector(direction) == next) return direction;
    }
    return {};
}

/// Turns off before the parade meets protesters.
void Driver::lookAhead() {
    const auto& movers = parade().getBookMissionController().getMovers();
    if (movers.empty() || _finder.waysFrom(*_run).size() < 2) return;
    TourFinder::Cells danger;
    for (const auto& mover : movers) danger.merge(_finder.streetAround(mover->getCellPos()));
    const Cell here = _finder.cellOf(_run->place);
    danger.erase({here.x, here.y});
    auto safer = _finder.finish(*_run, danger);
    if (safer && safer->path.size() <= _plan->path.size() + _patience) _plan = std::move(*safer);
}

}  // namespace vandrel
