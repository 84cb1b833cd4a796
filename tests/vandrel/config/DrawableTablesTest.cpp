#include "vandrel/config/reading/drawableTables.h"

#include "pelk/Platform.h"
#include "quarlo/map/DrawnLayer.h"
#include "quarlo/shaders/HSVShader.h"
#include "quarlo/startup/Framework.h"

#include <gtest/gtest.h>

namespace vandrel {
namespace {

/// Fails where the row has a problem.
quarlo::LayerDescription readLayer(const char* text) {
    const pelk::Json fields = pelk::Json::parse(text);
    TableReport report;
    TableRow row(fields, "lamps.json", "lamp", report);
    quarlo::LayerDescription layer;
    readFields(row, layer);
    EXPECT_TRUE(row.finish()) << text;
    return layer;
}

TEST(DrawableTables, PicturesTellHowTheyAreShown) {
    const auto layer = readLayer(R"({"texture": ["lamp.png", "glow.png"], "size": [10, 20], "scale": 2,
                                     "wrap": true, "name": "lamp", "color": [1, 0.5, 0, 0.5]})");
    const auto& image = std::get<quarlo::ImageLayer>(layer.kind);
    EXPECT_EQ(image.texture, "lamp.png");
    EXPECT_EQ(image.moreTextures, std::vector<std::string>{"glow.png"});
    EXPECT_EQ(image.color, (pelk::Color{0.5f, 0.25f, 0, 0.5f}));
    EXPECT_TRUE(image.wrap && image.scale == 2 && image.name == "lamp");
}

TEST(DrawableTables, FiguresMayStartWithAnAnimation) {
    const auto layer = readLayer(R"({"frame_animation": "cars.json", "size": [10, 20], "extra_offset": [1, 2],
                                     "animation": "drive", "play_once": true})");
    const auto& figure = std::get<quarlo::FrameAnimationLayer>(layer.kind);
    EXPECT_EQ(figure.extraOffset, (pelk::Vec2{1, 2}));
    EXPECT_TRUE(figure.playOnce && figure.animation == "drive");
}

TEST(DrawableTables, AFigureMayWearOtherParts) {
    const pelk::Json fields = pelk::Json::parse(R"({
        "layers": [{"id": "band", "frame_animation": "peep.json", "size": [10, 20]}],
        "parts_map": {"band": {"parts": ["hat_01", "drum", "flag"],
                               "colors": [[30, 10, 0, 1], [1, 0.5, 0, 1, 7], [1, 0, 0, 0.5]],
                               "shaders": ["hsv", "lightness"]}}})");
    TableReport report;
    TableRow row(fields, "stands.json", "stage", report);
    quarlo::DrawableDescription stage;
    readFields(row, stage);
    ASSERT_TRUE(row.finish());
    pelk::Platform platform;
    quarlo::Framework framework;
    framework.config.game.palettes = {{"lightness", "light/map%d.png"}};
    const auto parts = redressed({{.name = "body"}}, stage.partsMap.at("band"));
    ASSERT_EQ(parts.size(), 3u);
    EXPECT_TRUE(parts[0].name == "hat_01" && parts[1].name == "drum");
    EXPECT_EQ(parts[0].color, quarlo::HSVShader::convertColor(30, 10, 0, 1));
    EXPECT_EQ(parts[1].color, (pelk::Color{1, 0.5f, 0, 1}));
    EXPECT_EQ(parts[1].palette, "light/map7.png");
    EXPECT_EQ(parts[2].color, (pelk::Color{0.5f, 0, 0, 0.5f})) << "without a shader it is a plain colour";
}

}  // namespace
}  // namespace vandrel
