#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/map/structures/RunningText.h"

#include <memory>

namespace vandrel {

/// A club's billboard on a popup, as it stands in the city, with its running words.
class BillboardPreview {
public:
    /// `place`: just below the middle of its board, from the middle of the screen in units of popups, y up.
    BillboardPreview(quarlo::UIElement& screen, pelk::Vec2 place, double scale);

    /// The running words go on from where they are.
    void refresh(const BillboardStyle& style);

private:
    void show();
    void run(double seconds);

    std::shared_ptr<quarlo::Rig> _board, _overlay;
    pelk::Node _frame;  ///< scales the words like the board
    BillboardStyle _style;
    std::unique_ptr<RunningText> _text;  ///< while it shows
    quarlo::GameLoop _running;
};

}  // namespace vandrel
