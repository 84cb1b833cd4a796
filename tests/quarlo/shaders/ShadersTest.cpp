/*
 * Draws one-pixel pictures through the colour shaders and compares what arrives on the stage. Each
 * case puts its picture in texture slot 0 and its palette in slot 1, hands the shader its setting
 * as the prop's colour, and looks at the middle of the frame. For the HSV shader that colour is no
 * tint but a packed shift of hue, saturation and value, which a second test checks without
 * drawing.
 */
#include "pelk/render/Texture.h"
#include "quarlo/shaders/GrayscaleShader.h"
#include "quarlo/shaders/HSVShader.h"
#include "quarlo/shaders/LightnessShader.h"
#include "quarlo/shaders/SaturationShader.h"
#include "quarlo/shaders/UIGrayscaleShader.h"
#include "quarlo/shaders/UIMaskShader.h"
#include "quarlo/startup/Framework.h"
#include "support/Stage.h"
#include "support/pixels.h"

#include <gtest/gtest.h>

namespace quarlo {
namespace {

TEST(Shaders, RecolourPicturesPixelByPixel) {
    Stage stage({100, 100});
    const Framework framework;
    const Pixel red{255, 0, 0, 255}, white{255, 255, 255, 255}, green{0, 255, 0, 255}, blue{0, 0, 255, 255};

    struct Case {
        const char* name;
        std::shared_ptr<pelk::Shader> shader;
        Pixel picture;
        pelk::Color color;
        Pixel palette, expected;
    };
    // Grey weighs the channels, so pure red becomes 0.299 * 255 = 76. A half transparent result
    // shows over black, which is why faded white ends at 127 with full alpha. The mask takes its
    // strength from the palette's alpha: 255 * 128 / 255 = 128.
    const Case cases[] = {
        {"red turned grey", grayscaleShader().getShader(), red, {}, {}, {76, 76, 76, 255}},
        {"white stays white", grayscaleShader().getShader(), white, {}, {}, white},
        {"half faded", grayscaleShader().getShader(), white, {0.5, 0.5, 0.5, 0.5}, {}, {127, 127, 127, 255}},
        {"what is grey on a screen doesn't fade",
         UIGrayscaleShader().getShader(),
         red,
         {0.5, 0.5, 0.5, 0.5},
         {},
         {76, 76, 76, 255}},
        {"cut out by half", uiMaskShader().getShader(), red, {}, {0, 0, 0, 128}, {128, 0, 0, 255}},
        {"no shift", hsvShader().getShader(), red, HSVShader::convertColor(0, 0, 0, 1), {}, red},
        {"a third of the circle on",
         hsvShader().getShader(),
         red,
         HSVShader::convertColor(120, 0, 0, 1),
         {},
         green},
        {"half as strong",
         hsvShader().getShader(),
         red,
         HSVShader::convertColor(0, -100, 0, 1),
         {},
         {255, 127, 127, 255}},
        {"half transparent, still red",
         hsvShader().getShader(),
         red,
         HSVShader::convertColor(0, 0, 0, 0.5),
         {},
         {127, 0, 0, 255}},
        {"takes the palette's colour, keeps its own light",
         lightnessShader().getShader(),
         {128, 0, 0, 255},
         {},
         blue,
         {0, 0, 128, 255}},
        {"takes the palette's colour, keeps its own strength",
         saturationShader().getShader(),
         {255, 128, 128, 255},
         {},
         blue,
         {128, 128, 255, 255}},
    };
    for (const Case& c : cases) {
        // Both slots are filled in every case, also for shaders whose result doesn't depend on the
        // palette.
        auto textures = std::make_shared<pelk::MultiTexture>(2);
        textures->set(0, textureOf({{c.picture}}));
        textures->set(1, textureOf({{c.palette}}));
        auto deck = std::make_shared<pelk::QuadDeck>();
        deck->setTexture(textures);
        // As large as the stage, so the pixel at 50, 50 lies well inside the picture.
        deck->setRect(pelk::Rect::centered({100, 100}));
        pelk::Prop prop(deck);
        prop.setShader(c.shader);
        prop.setColor(c.color);
        pelk::Layer layer(stage.viewport());
        layer.insert(prop);
        expectPixels(stage.draw({&layer}), {{c.name, 50, 50, c.expected}}, 3);
    }
}

TEST(Shaders, AShiftOfTheHueWrapsAround) {
    // No shift is 0.5 in each channel, which leaves room for shifts both ways in a colour from 0
    // to 1.
    EXPECT_EQ(HSVShader::convertColor(0, 0, 0, 1), (pelk::Color{0.5, 0.5, 0.5, 1}));
    // Half a circle gives 0.5 + 180 / 360 = 1, which wraps to 0. Saturation and value run from
    // -100 to 100, so these two land on the ends 1 and 0.
    EXPECT_EQ(HSVShader::convertColor(180, 100, -100, 1), (pelk::Color{0, 1, 0, 1}));
    // A quarter circle gives 0.5 + 0.25 = 0.75. A saturation of 150 would give 1.25 and is held at
    // 1, since only the hue wraps.
    EXPECT_EQ(HSVShader::convertColor(90, 150, 0, 1), (pelk::Color{0.75, 1, 0.5, 1}));
}

}  // namespace
}  // namespace quarlo
