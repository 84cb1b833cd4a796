#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

#include "quarlo/shaders/ColorShaders.h"

namespace quarlo::nui::samples {
namespace {

PanelDescription cell(const char* about, Image::Settings image) {
    image.size = {100, 100};
    image.texture = {image.wrap ? "debug_img_wrap.png" : "debug_img.png"};
    const PanelDescription title{.align = image.align == Align::BottomRight ? Align::Top : Align::Bottom,
                                 .size = {200, 35},
                                 .debug = true,
                                 .text = about,
                                 .color = pelk::Color{0, 0, 0, 0.5f}};
    return {.size = {200, 200}, .debug = true, .image = std::move(image), .children = {title}};
}

}  // namespace

std::shared_ptr<Panel> image() {
    PanelDescription tinted = cell("color", {});
    tinted.color = pelk::Color{0, 1, 0, 1};
    const PanelDescription grid{
        .type = Grid::Settings{.columns = 3, .rows = Grid::InfiniteRows, .gaps = {5, 5}},
        .children = {cell("Center", {}), cell("TopLeft", {.align = Align::TopLeft}),
                     cell("BottomRight", {.align = Align::BottomRight}),
                     cell("additive", {.blend = pelk::Blend::add}),
                     cell("multiply", {.blend = pelk::Blend::multiply}),
                     cell("Grayscale", {.shader = colorShaders().grayscale()}), tinted,
                     cell("ScaleHorizontal", {.flags = Stretch::ScaleHorizontal}),
                     cell("ScaleVertical", {.flags = Stretch::ScaleVertical}),
                     cell("ScaleFill", {.flags = Stretch::ScaleFill}),
                     cell("wrap, ScaleHorizontal", {.flags = Stretch::ScaleHorizontal, .wrap = true}),
                     cell("wrap, ScaleVertical", {.flags = Stretch::ScaleVertical, .wrap = true}),
                     cell("wrap, ScaleFill", {.flags = Stretch::ScaleFill, .wrap = true})}};
    // Flat screens don't hold them all.
    return create({.type = Scroll::Settings{.direction = Direction::Vertical},
                   .scaler = Scaler::UI,
                   .size = ScreenSize,
                   .children = {grid}});
}

}  // namespace quarlo::nui::samples
