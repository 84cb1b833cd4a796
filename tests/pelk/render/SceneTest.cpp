#include "support/Stage.h"
#include "support/pixels.h"

#include <gtest/gtest.h>

using namespace pelk;

namespace {

constexpr Pixel kBlack{0, 0, 0, 255}, kWhite{255, 255, 255, 255}, kRed{255, 0, 0, 255},
    kGreen{0, 255, 0, 255}, kBlue{0, 0, 255, 255};

/// A sheet of one colour around the origin.
std::shared_ptr<QuadDeck> sheet(Size size, Pixel color = kWhite) {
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
    deck->setTexture(textureOf({{kRed, kGreen}, {kBlue, kWhite}}));
    deck->setRect({-10, -10, 10, 10});
    Prop prop(deck);
    prop.setLoc(20, 30);
    layer.insert(prop);

    const Image picture = stage.draw({&layer});
    expectPixels(picture, {
                              {"upper left", 61, 11, kRed},
                              {"upper right", 78, 11, kGreen},
                              {"lower left", 61, 28, kBlue},
                              {"lower right", 78, 28, kWhite},
                              {"outside", 50, 50, kBlack},
                          });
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
                 {{"turned, grown and red", 61, 21, kRed}, {"not at its own place", 50, 50, kBlack}});

    child.setParent(&place);
    expectPixels(stage.draw({&layer}), {{"black as its parent", 61, 21, kBlack}});

    place.setColor({});
    expectPixels(stage.draw({&layer}), {{"white as its parent", 61, 21, kWhite}});
    place.setVisible(false);
    expectPixels(stage.draw({&layer}), {{"hidden with its parent", 61, 21, kBlack}});

    child.setParent(nullptr);
    expectPixels(stage.draw({&layer}), {{"back at its own place", 55, 50, kWhite}});
}
