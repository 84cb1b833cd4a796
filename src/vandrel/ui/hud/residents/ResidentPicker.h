#pragma once

#include "vandrel/game/friends/movingIn.h"
#include "vandrel/ui/base/Screen.h"

#include <functional>
#include <memory>

namespace vandrel {

/// A row of players, of whom one is to live in a house.
class ResidentPicker : public Screen {
public:
    /// It has closed by then.
    std::function<void(const Candidate&)> onSelection;

protected:
    using Screen::Screen;

    /// Lies over the panel. Its upper left corner is counted from the window's middle, y up.
    [[nodiscard]] static quarlo::UIDescription rowLayout(pelk::Vec2 corner, double width);
    [[nodiscard]] static double cardWidth();
    /// A tap on it chooses the candidate.
    [[nodiscard]] std::shared_ptr<quarlo::UIElement> makeCard(const Candidate& candidate);
    void addCard(const Candidate& candidate);
    void removeCards();
    virtual void select(const Candidate& candidate);
};

}  // namespace vandrel
