#include "pelk/particles/ParticleSystem.h"

#include "pelk/Platform.h"
#include "pelk/scene/Layer.h"
#include "pelk/scene/Painter.h"

#include <gtest/gtest.h>

#include <cmath>
#include <memory>
#include <string>
#include <vector>

namespace pelk {
namespace {

TEST(ParticleRecipe, IsReadFromAPropertyList) {
    const auto recipe = readParticleRecipe(R"(<?xml version="1.0" encoding="UTF-8"?>
<plist version="1.0"><dict>
    <key>maxParticles</key> <real>50</real>
    <key>particleLifespan</key><real>2.5</real>
    <key>particleLifespanVariance</key><real>-0.5</real>
    <key>gravityy</key><integer>-300</integer>
    <key>yCoordFlipped</key><true/>
    <key>blendFuncDestination</key><integer>1</integer>
    <key>finishColorVarianceGreen</key><real>0.25</real>
    <key>textureFileName</key><string>particles/coin.png</string>
    <key>speed</key><real>nan</real>
</dict></plist>)");
    ASSERT_TRUE(recipe);
    EXPECT_EQ(recipe->mostParticles, 50);
    EXPECT_EQ(recipe->lifespan.middle, 2.5);
    EXPECT_EQ(recipe->lifespan.variance, 0.5);
    EXPECT_EQ(recipe->gravity, (Vec2{0, -300}));
    EXPECT_EQ(recipe->blend, Blend::add);
    EXPECT_EQ(recipe->finishColor[1].variance, 0.25);
    EXPECT_EQ(recipe->texture, "particles/coin.png");
    EXPECT_EQ(recipe->speed.middle, 0);
}

TEST(ParticleRecipe, RefusesWhatSendsOutNothing) {
    const std::string whole =
        "<dict><key>maxParticles</key><real>9</real><key>particleLifespan</key><real>1</real></dict>";
    ASSERT_TRUE(readParticleRecipe(whole));
    for (std::size_t length = 0; length < whole.find("1</real>"); ++length) {
        EXPECT_FALSE(readParticleRecipe(whole.substr(0, length))) << length;
    }
    EXPECT_FALSE(readParticleRecipe("\x89PNG<key><key>><<"));
}

/// Ten a second, each a unit wide for a second, 30 units a second to the right.
const ParticleRecipe train{.mostParticles = 10,
                           .lifespan = {1},
                           .speed = {30},
                           .startSize = {1},
                           .finishSize = {1},
                           .startColor = {{{1}, {1}, {1}, {1}}},
                           .finishColor = {{{1}, {1}, {1}, {0}}}};

class Particles : public testing::Test {
protected:
    Particles() { layer.insert(system); }

    /// Where the particles are, the eldest first, in units of the layer.
    std::vector<double> places() {
        Painter painter;
        painter.begin({200, 200});
        painter.drawLayer(layer);
        std::vector<double> found;
        const std::vector<Vertex>& vertices = painter.list().vertices;
        for (std::size_t i = 0; i < vertices.size(); i += 4) {
            found.push_back(std::round((vertices[i].x + vertices[i + 2].x) * 50 * 100) / 100);
        }
        return found;
    }

    void play(double seconds, int frames) {
        for (int i = 0; i < frames; ++i) {
            platform.step(seconds / frames);
            (void)places();
        }
    }

    static std::shared_ptr<Deck> square() {
        const Rect area = Rect::centered({1, 1});
        return std::make_shared<CallbackDeck>(area, [area](Painter& painter) { painter.fillRect(area, {}); });
    }

    Platform platform;
    Layer layer{std::make_shared<Viewport>(Viewport{{200, 200}, {200, 200}})};
    ParticleSystem system{train};
};

TEST_F(Particles, FlyTheSameAtEveryFrameRate) {
    system.setDeck(square());
    for (const int frames : {1, 7, 60}) {
        system.clear();
        system.startEmitting();
        play(0.35, frames);
        EXPECT_EQ(places(), (std::vector<double>{10.5, 7.5, 4.5, 1.5})) << frames << " frames";
        system.stopEmitting();
    }
}

TEST_F(Particles, AreAllSentOutHoweverLongAFrameTakes) {
    system.setDeck(square());
    system.setDuration(0.25);
    for (const int frames : {1, 7, 60}) {
        system.clear();
        system.startEmitting();
        play(0.9, frames);
        EXPECT_EQ(places(), (std::vector<double>{27, 24, 21})) << frames << " frames";
    }
}

TEST_F(Particles, StayBehindAMovingEmitter) {
    system.setDeck(square());
    Node floatNode;
    system.emitter.setParent(&floatNode);
    system.setAngleRange(90, 90);
    system.startEmitting();
    floatNode.setLoc(35, 0);
    play(0.35, 1);
    EXPECT_EQ(places(), (std::vector<double>{0, 10, 20, 30}));
}

TEST_F(Particles, LiveToTheirEndAfterTheEmitterStopped) {
    system.setDeck(square());
    system.startEmitting();
    play(5, 50);
    EXPECT_NEAR(static_cast<double>(places().size()), 10, 1);
    system.stopEmitting();
    play(0.5, 5);
    EXPECT_NEAR(static_cast<double>(places().size()), 5, 1);
    play(0.6, 6);
    EXPECT_TRUE(places().empty());
}

TEST_F(Particles, OfADamagedRecipeDoNotHoldUpTheFrame) {
    ParticleRecipe recipe = train;
    recipe.lifespan = {.middle = 1e-12, .variance = 1};
    ParticleSystem countless(recipe);
    countless.setDeck(square());
    layer.insert(countless);
    countless.startEmitting();
    play(1, 60);
    EXPECT_LE(places().size(), 10u);
}

}  // namespace
}  // namespace pelk
