#pragma once

#include "missions/TourFinder.h"

#include <cstddef>
#include <optional>

namespace vandrel {

/// Steers the parade through its mission, on a short way and around protesters, or hastily: to whichever
/// goal lies nearest. Made when the parade is placed, asked in every frame from its start on.
class Driver {
public:
    enum class Style { clever, hasty };

    /// Around protesters it takes at most `patience` steps more; with 0 it doesn't look out for them.
    Driver(const BookMission& mission, BookMission::Start start, std::size_t patience,
           Style style = Style::clever);

    /// Whether a way leads through the mission.
    [[nodiscard]] bool knowsTheWay() const { return _plan.has_value(); }
    /// The direction of the next step, once for every cell that the parade comes to. After a turn that
    /// was not taken it looks for another way; it has none when the parade drives where none can.
    [[nodiscard]] std::optional<int> direct();

private:
    void plan();
    void lookAhead();

    TourFinder _finder;
    std::size_t _patience;
    Style _style;
    std::optional<TourFinder::Run> _run, _plan;
    std::optional<quarlo::Cell> _last;
};

}  // namespace vandrel
