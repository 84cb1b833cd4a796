#pragma once

#include "pelk/render/Shader.h"

#include <memory>

namespace vandrel {

/// Draws an open magazine that lies still: its pages bulge near the spine and shine along their curve. The
/// picture holds the left page in its left half and the right page in its right half.
[[nodiscard]] std::shared_ptr<pelk::Shader> createPageShader();

/// Draws a single sheet as it is turned over the spread. Its front is the right half of the picture, its back
/// the left one. At the begin and at the end it looks as a page that lies still.
class PageTurnShader {
public:
    PageTurnShader();

    [[nodiscard]] const std::shared_ptr<pelk::Shader>& shader() const { return _shader; }
    /// 0: it lies on the right; 1: on the left.
    void setProgress(double progress);
    /// Shows the edges of the pages beneath along the sheet's own.
    void showStack(bool show);

private:
    std::shared_ptr<pelk::Shader> _shader;
};

/// From a point of the spread to one of the sheet's back, both from 0 to 1, y downwards:
/// x' = m11·x + m12·y + m13, and so on.
struct TurnedSheet {
    double m11, m12, m13;
    double m21, m22, m23;
    double slant;  ///< of the fold: how much further right its upper end is
};
[[nodiscard]] TurnedSheet turnedSheet(double progress);

}  // namespace vandrel
