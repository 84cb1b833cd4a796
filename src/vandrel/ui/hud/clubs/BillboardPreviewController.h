#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/map/structures/RunningText.h"

#include <memory>

namespace vandrel {

/// A club's billboard on a popup, as it stands in the city, with its running words.
class BillboardPreviewController {
public:
    /// From the middle of the screen, in units of popups, y up.
    struct Place {
        pelk::Vec2 words;    ///< where they begin
        pelk::Vec2 restart;  ///< where they come again
        pelk::Vec2 board;    ///< just below the middle of its face
        double scale = 1;    ///< of the board; words have one size
    };
    BillboardPreviewController(quarlo::UIElement& popup, const Place& place);

    /// Puts the billboard on the popup, the first time only.
    void createPreview();
    /// Shows it as long as its popup is on the screen. The words begin anew.
    void show();
    void hide();
    /// The running words go on from where they are.
    void refreshPreview(const BillboardStyle& style);

private:
    void begin();
    void run(double seconds);

    quarlo::UIElement& _popup;
    Place _place;
    std::shared_ptr<quarlo::Rig> _board, _overlay;
    pelk::Node _frame;  ///< moves the words with the board
    BillboardStyle _style;
    bool _isWanted = false;
    std::unique_ptr<RunningText> _text;  ///< while it shows
    quarlo::GameLoop _running;
};

}  // namespace vandrel
