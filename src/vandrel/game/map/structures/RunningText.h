#pragma once

#include "pelk/text/TextBox.h"

#include <memory>
#include <optional>
#include <string>

namespace vandrel {

/// What a club writes on its billboard. Font and style count from 1.
struct BillboardStyle {
    std::string text;
    int fontIndex = 1, styleIndex = 1;

    friend bool operator==(const BillboardStyle&, const BillboardStyle&) = default;
};

/// The words that run along a billboard, in the city or on a screen.
class RunningText {
public:
    /// A billboard is seen from the side, so its text climbs along it.
    struct Face {
        double slant;
        pelk::Vec2 start;    ///< where it appears again
        double end;          ///< where a text of no width has left it
        pelk::Rect visible;  ///< beyond it the text can't be seen
        double textScale = 2.2;
        /// Where it appears from the second time on; otherwise at its start, moved as its font needs.
        std::optional<pelk::Vec2> restart{};
    };
    /// In the units of the board, with which it moves.
    RunningText(const Face& face, pelk::Node& board, pelk::Layer& layer);

    void write(const BillboardStyle& style);
    void run(double seconds);
    void setPriority(double priority) { _box.setPriority(priority); }

private:
    Face _face;
    std::shared_ptr<pelk::ScissorRect> _clip;
    pelk::TextBox _box;
    pelk::Vec2 _fontShift;
};

}  // namespace vandrel
