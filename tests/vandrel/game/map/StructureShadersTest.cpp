#include "vandrel/game/map/structures/StructureShaders.h"

#include "pelk/render/Texture.h"
#include "quarlo/startup/Framework.h"
#include "support/Stage.h"
#include "support/pixels.h"

#include <gtest/gtest.h>

namespace vandrel {
namespace {

TEST(StructureShaders, ARepaintedHouseTakesTintsAndFadesAsOthersDo) {
    Stage stage({100, 100});
    const quarlo::Framework framework;
    const Pixel white{255, 255, 255, 255}, lilac{128, 128, 255, 255};
    auto textures = std::make_shared<pelk::MultiTexture>(3);
    textures->set(0, textureOf({{{200, 0, 0, 255}}}));
    textures->set(1, textureOf({{lilac}}));
    textures->set(2, textureOf({{white}}));
    auto deck = std::make_shared<pelk::QuadDeck>();
    deck->setTexture(textures);
    deck->setRect(pelk::Rect::centered({100, 100}));
    pelk::Prop house(deck);
    house.setShader(DecayLightnessShader().spawnShader(Decay::none));
    pelk::Layer layer(stage.viewport());
    layer.insert(house);

    struct Case {
        const char* name;
        pelk::Color color;
        Pixel expected;
    };
    const Case cases[] = {{"as it is", {}, {100, 100, 200, 255}},
                          {"selected", {0.5, 0.5, 0.5, 1}, {50, 50, 100, 255}},
                          {"half transparent, and as bright", {0.5, 0.5, 0.5, 0.5}, {50, 50, 100, 255}},
                          {"in the way of something", {1, 0, 0, 1}, {100, 0, 0, 255}},
                          {"in a decoration's range", {0, 1, 0, 1}, {0, 100, 0, 255}},
                          {"gone", {0, 0, 0, 0}, {0, 0, 0, 255}}};
    for (const Case& c : cases) {
        house.setColor(c.color);
        expectPixels(stage.draw({&layer}), {{c.name, 50, 50, c.expected}}, 3);
    }
}

}  // namespace
}  // namespace vandrel
