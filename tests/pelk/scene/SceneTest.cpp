#include "pelk/base/guard.h"
#include "pelk/scene/Camera2D.h"
#include "pelk/scene/Painter.h"
#include "pelk/scene/TileGrid.h"
#include "support/Stage.h"
#include "support/pixels.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace pelk;

namespace {

/// A sheet of one colour around the origin.
std::shared_ptr<QuadDeck> sheet(Size size, Pixel color = whitePixel) {
    auto deck = std::make_shared<QuadDeck>();
    deck->setTexture(textureOf({{color}}));
    deck->setRect(Rect::centered(size));
    return deck;
}

}  // namespace

TEST(Scene, PicturesStandUprightAtTheirPlace) {
    Stage stage;
    Layer layer(stage.viewport());
    const auto deck = std::make_shared<QuadDeck>();
    deck->setTexture(textureOf({{redPixel, greenPixel}, {bluePixel, whitePixel}}));
    deck->setRect({-10, -10, 10, 10});
    Prop prop(deck);
    prop.setLoc(20, 30);
    layer.insert(prop);

    const Image picture = stage.draw({&layer});
    expectPixels(picture, {
                              {"upper left", 61, 11, redPixel},
                              {"upper right", 78, 11, greenPixel},
                              {"lower left", 61, 28, bluePixel},
                              {"lower right", 78, 28, whitePixel},
                              {"outside", 50, 50, blackPixel},
                          });
}

/// Throws in the middle of its drawing.
class BrokenProp : public Prop {
public:
    void draw(Painter& painter) const override {
        painter.push({.a = 0, .d = 0});
        throw std::runtime_error("A bad house");
    }
};

TEST(Scene, WhatCannotBeDrawnHidesNothingElse) {
    Stage stage;
    Layer layer(stage.viewport());
    BrokenProp broken;
    Prop neighbour(sheet({10, 10}));
    layer.insert(broken);
    layer.insert(neighbour);
    int reports = 0;
    setErrorSink([&](const std::exception_ptr&) { ++reports; });
    expectPixels(stage.draw({&layer}), {{"the neighbour", 50, 50, whitePixel}});
    setErrorSink({});
    EXPECT_EQ(reports, 1);
}

TEST(Scene, LinksAreFollowedOneByOne) {
    Stage stage;
    Layer layer(stage.viewport());
    Prop place, color, child(sheet({10, 10}));
    layer.insert(child);
    place.setLoc(20, 0);
    place.setScl(2);
    place.setRot(90);
    place.setColor(0, 0, 0);
    color.setColor(1, 0, 0);
    child.setLoc(10, 0);  // upwards after the quarter turn

    child.setTransformParent(&place);
    child.setColorParent(&color);
    expectPixels(stage.draw({&layer}),
                 {{"turned, grown and red", 61, 21, redPixel}, {"not at its own place", 50, 50, blackPixel}});

    child.setParent(&place);
    expectPixels(stage.draw({&layer}), {{"black as its parent", 61, 21, blackPixel}});

    place.setColor({});
    expectPixels(stage.draw({&layer}), {{"white as its parent", 61, 21, whitePixel}});
    place.setVisible(false);
    expectPixels(stage.draw({&layer}), {{"hidden with its parent", 61, 21, blackPixel}});

    child.setParent(nullptr);
    expectPixels(stage.draw({&layer}), {{"back at its own place", 55, 50, whitePixel}});
}

TEST(Scene, ClipsLieWithinClipsAndTurnWithTheirParents) {
    Stage stage;
    Layer layer(stage.viewport());
    Prop ground(sheet({100, 100}));
    layer.insert(ground);
    Node frame;
    const auto outer = std::make_shared<ScissorRect>(Rect{-40, -40, 0, 40});
    const auto inner = std::make_shared<ScissorRect>(Rect{-10, -10, 30, 10});
    inner->setOuter(outer);
    inner->setParent(&frame);
    ground.setScissorRect(inner);

    expectPixels(stage.draw({&layer}), {
                                           {"within both", 45, 50, whitePixel},
                                           {"right of the outer one", 55, 50, blackPixel},
                                           {"above the inner one", 45, 35, blackPixel},
                                       });
    EXPECT_TRUE(ground.inside({-5, 0}));
    EXPECT_FALSE(ground.inside({5, 0})) << "fingers find only what is seen";

    frame.setRot(135);  // the inner one now points to the upper left
    expectPixels(stage.draw({&layer}), {
                                           {"along its way", 33, 33, whitePixel},
                                           {"beside its way", 33, 50, blackPixel},
                                           {"behind the outer border", 55, 45, blackPixel},
                                       });

    frame.setScl(0);
    expectPixels(stage.draw({&layer}), {{"nothing fits through a flat one", 50, 50, blackPixel}});
}

TEST(Scene, AMovingCameraLooksAtItsPlace) {
    Stage stage;
    Layer layer(stage.viewport());
    const auto camera = std::make_shared<Camera2D>();
    layer.setCamera(camera);
    Prop house(sheet({10, 10}));
    house.setLoc(300, 200);
    layer.insert(house);

    expectPixels(stage.draw({&layer}), {{"far away", 50, 50, blackPixel}});
    camera->seek({300, 200}, 0, 2, 1);
    stage.platform.step(1);
    expectPixels(stage.draw({&layer}), {
                                           {"in the middle", 50, 50, whitePixel},
                                           {"half as large", 54, 50, blackPixel},
                                       });
    EXPECT_EQ(layer.wndToWorld({50, 50}), (Vec2{300, 200}));
    EXPECT_EQ(layer.worldToWnd({310, 220}), (Vec2{55, 40}));
    EXPECT_EQ(layer.propsAt(layer.wndToWorld({51, 51})), std::vector<Prop*>{&house});
}

TEST(Scene, HigherPrioritiesCoverLowerOnes) {
    Stage stage;
    Layer layer(stage.viewport());
    Prop red(sheet({10, 10}, redPixel)), green(sheet({10, 10}, greenPixel)), blue(sheet({10, 10}, bluePixel));
    const auto top = [&] {
        Prop* highest = layer.propsAt({0, 0}).front();
        const Pixel shown = pixelAt(stage.draw({&layer}), 50, 50);
        EXPECT_EQ(shown, highest == &red     ? redPixel
                         : highest == &green ? greenPixel
                                             : bluePixel)
            << "touched as seen";
        return highest;
    };
    for (Prop* prop : {&red, &green, &blue}) layer.insert(*prop);
    EXPECT_EQ(top(), &blue) << "of equal ones the last";
    red.setPriority(10000.00002);
    green.setPriority(10000.00001);
    EXPECT_EQ(top(), &red);
    green.setPriority(10000.00002);
    EXPECT_EQ(top(), &green) << "of equal ones the last that got it";
    layer.remove(green);
    layer.remove(green);
    EXPECT_EQ(top(), &red);
    {
        Prop(sheet({10, 10})).setPriority(1);
    }
    red.setVisible(false);
    EXPECT_EQ(top(), &blue) << "hidden ones are neither seen nor touched";
}

TEST(Scene, PixelsMeetAsTheirBlendSays) {
    Stage stage;
    Layer layer(stage.viewport());
    Prop ground(sheet({100, 100}, {200, 100, 0, 255})), glass(sheet({10, 10}, {50, 50, 50, 128}));
    layer.insert(ground);
    layer.insert(glass);
    struct Case {
        const char* name;
        Blend blend;
        Pixel shown;
    };
    const Case cases[] = {
        {"half of the ground shines through", Blend::normal, {150, 100, 50, 255}},
        {"light is added", Blend::add, {250, 150, 50, 255}},
        {"the ground is tinted", Blend::multiply, {139, 70, 0, 255}},
        {"the ground is replaced", Blend::opaque, {50, 50, 50, 128}},
    };
    for (const Case& c : cases) {
        glass.setBlend(c.blend);
        expectPixels(stage.draw({&layer}), {{c.name, 50, 50, c.shown}});
    }
}

TEST(Scene, AGridShowsItsItemsInStaggeredDiamonds) {
    Stage stage;
    Layer layer(stage.viewport());
    const auto tiles = std::make_shared<QuadListDeck>();
    tiles->setTexture(textureOf({{redPixel, greenPixel}}));
    const Rect small = Rect::centered({4, 4});
    tiles->items = {{small, {{{0, 0}, {0.4, 0}, {0.4, 1}, {0, 1}}}},
                    {small, {{{0.6, 0}, {1, 0}, {1, 1}, {0.6, 1}}}}};
    const auto grid = std::make_shared<TileGrid>(3, 4, Size{20, 12});
    grid->set(0, 0, 1);
    grid->set(1, 1, 2);
    grid->set(7, 7, 1);
    Prop ground(tiles);
    ground.setGrid(grid);
    layer.insert(ground);

    expectPixels(stage.draw({&layer}), {
                                           {"first cell of the lowest row", 60, 46, redPixel},
                                           {"second cell of the shifted row", 90, 40, greenPixel},
                                           {"an empty cell", 80, 46, blackPixel},
                                       });
    for (int y = 0; y < 4; ++y) {
        for (int x = 0; x < 3; ++x) {
            const Vec2 middle = grid->tileLoc(x, y);
            for (const Vec2 step : {Vec2{0, 0}, Vec2{9, 0}, Vec2{-9, 0}, Vec2{0, 5}, Vec2{0, -5}}) {
                EXPECT_EQ(grid->locToTile(middle + step), (TileGrid::Cell{x, y}));
            }
        }
    }
    EXPECT_EQ(grid->locToTile({-5, -20}).y, -4) << "also outside";

    Painter painter;
    const auto quadsDrawn = [&] {
        painter.begin({100, 100});
        painter.drawLayer(layer);
        return painter.list().vertices.size() / 4;
    };
    EXPECT_EQ(quadsDrawn(), 2u);
    ground.setColor({0, 0, 0, 0});
    EXPECT_EQ(quadsDrawn(), 0u) << "nobody would see them";
}
