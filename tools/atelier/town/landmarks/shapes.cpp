/*
 * Builds round piles from loft, and upright cut-outs from a slanted cairo matrix that upright sets
 * around the caller's drawing.
 */
#include "atelier/town/landmarks/shapes.h"

#include <cairo.h>

namespace atelier {

void pile(Pen& pen, const std::vector<Slice>& slices) {
    for (const Slice& slice : slices) {
        loft(pen, circle(0, 0, slice.radius), {{slice.bottom, 0}, {slice.top, -slice.taper}}, slice.coat, 9);
    }
}

void upright(Pen& pen, double x, double y, double z, const Pen::Drawing& draw) {
    const Point foot = project(x, y, z);
    cairo_save(pen.context());
    cairo_translate(pen.context(), foot.x, foot.y);
    // 100 units along x go half a cell's width right and half its height down; 100 along y go
    // straight down.
    const cairo_matrix_t slant{cellWidth / 200, cellHeight / 200, 0, heightOfOne / 100, 0, 0};
    cairo_transform(pen.context(), &slant);
    draw();
    cairo_restore(pen.context());
}

void cutOut(Pen& pen, Point foot, double z, double thickness, Colour colour,
            const std::function<Pen&()>& shape, const Pen::Drawing& face) {
    // At least four layers, painted from the back to the front; a thickness of 0.14 gives 8. The
    // shape must therefore build its whole path on each call.
    const int layers = std::max(4, int(thickness * 60));
    for (int i = layers; i > 0; --i) {
        upright(pen, foot.x, foot.y + thickness * i / layers, z,
                [&] { shape().fill(mix(dark(colour), outlineOf(colour), 0.35)); });
    }
    upright(pen, foot.x, foot.y, z, [&] {
        shape().solid(colour, 0, 7);
        face();
    });
}

}  // namespace atelier
