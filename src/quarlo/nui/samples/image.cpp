/*
 * Lays out thirteen image panels in three columns, so four full rows and one more cell. Beside the
 * plain one, they vary alignment, blend, shader, tint and stretch, the last both without and with
 * wrapping.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

#include "quarlo/shaders/GrayscaleShader.h"

namespace quarlo::nui::samples {
namespace {

PanelDescription cell(Image::Settings image) {
    // Smaller than its panel of 200 by 200, so that alignment and stretching have room to show. A
    // size or texture set by the caller is overwritten.
    image.size = {100, 100};
    image.texture = {image.wrap ? "debug_img_wrap.png" : "debug_img.png"};
    return {.size = {200, 200}, .debug = true, .image = std::move(image)};
}

}  // namespace

std::shared_ptr<Panel> image() {
    PanelDescription tinted = cell({});
    tinted.color = pelk::Color{0, 1, 0, 1};
    return create(
        {.type = Grid::Settings{.columns = 3, .rows = Grid::InfiniteRows, .gaps = {5, 5}},
         .scaler = Scaler::UI,
         .children = {cell({}), cell({.align = Align::TopLeft}), cell({.align = Align::BottomRight}),
                      cell({.blend = pelk::Blend::add}), cell({.blend = pelk::Blend::multiply}),
                      cell({.shader = grayscaleShader().getShader()}), tinted,
                      cell({.flags = Stretch::ScaleHorizontal}), cell({.flags = Stretch::ScaleVertical}),
                      cell({.flags = Stretch::ScaleFill}),
                      cell({.flags = Stretch::ScaleHorizontal, .wrap = true}),
                      cell({.flags = Stretch::ScaleVertical, .wrap = true}),
                      cell({.flags = Stretch::ScaleFill, .wrap = true})}});
}

}  // namespace quarlo::nui::samples
