/*
 * Plays a small particle effect from a file and checks when it can be seen. The fixture writes the
 * effect into a bundle folder of its own and starts the services; each test then loads it onto the
 * shared layer. Whether particles are seen is decided by painting that layer and looking for
 * vertices, so the tests need no access to the effect's inner state.
 */
#include "quarlo/particles/Particle.h"

#include "pelk/files/files.h"
#include "pelk/scene/Painter.h"
#include "quarlo/FrameworkTest.h"

#include <memory>

namespace quarlo {
namespace {

class ParticleTest : public FrameworkTest {
protected:
    ParticleTest() {
        // 60 a second, each for a tenth of one, for half a second.
        const std::string effect =
            "<dict><key>maxParticles</key><real>6</real><key>particleLifespan</key><real>0.1</real>"
            "<key>duration</key><real>0.5</real><key>startParticleSize</key><real>5</real></dict>";
        // The path and the file have to be in place before a test loads "fun.plist", a name
        // relative to this folder. The checks are EXPECT because the fatal ASSERT kind can't be
        // used in a constructor.
        config().game.bundlePath = folder + "bundle/";
        EXPECT_TRUE(pelk::files::makeDirectories(folder + "bundle"));
        EXPECT_TRUE(pelk::files::write(folder + "bundle/fun.plist", effect));
        deckService().initService();
    }

    /// Plays on and tells whether particles are seen at the end.
    bool isSeenAfter(double seconds) {
        const auto isSeen = [this] {
            pelk::Painter painter;
            painter.begin({100, 100});
            painter.drawLayer(*layer);
            return !painter.list().vertices.empty();
        };
        (void)isSeen();
        // Paints after each of ten equal steps, as a running game would, but only the last picture
        // gives the answer. For 0.4 seconds a step is 0.04, shorter than a particle's life.
        for (int i = 0; i < 10; ++i) {
            platform.step(seconds / 10);
            if (i == 9) return isSeen();
            (void)isSeen();
        }
        return false;
    }

    std::shared_ptr<pelk::Layer> layer = std::make_shared<pelk::Layer>(
        std::make_shared<pelk::Viewport>(pelk::Viewport{{100, 100}, {100, 100}}));
};

TEST_F(ParticleTest, PlaysForItsDuration) {
    Particle effect(layer);
    ASSERT_TRUE(effect.load("fun.plist"));
    EXPECT_FALSE(isSeenAfter(0.2)) << "not started yet";

    effect.start();
    EXPECT_TRUE(isSeenAfter(0.4));
    // At 0.7 seconds both the half second of emitting and the last particle's tenth have passed.
    EXPECT_FALSE(isSeenAfter(0.3)) << "over";

    effect.setVisible(true);
    EXPECT_TRUE(isSeenAfter(0.2)) << "begins anew";
    effect.setVisible(false);
    EXPECT_TRUE(layer->getProps().empty());
    // Showing it again starts the time from zero. The two checks below stand at 0.45 and 0.7
    // seconds of this showing; counted from the earlier one, the first would already be at 0.65,
    // past the end at 0.6.
    effect.setVisible(true);
    EXPECT_TRUE(isSeenAfter(0.2));
    EXPECT_TRUE(isSeenAfter(0.25)) << "the first showing would be over";
    EXPECT_FALSE(isSeenAfter(0.25)) << "and this one is";
}

TEST_F(ParticleTest, ReadsEachFileOnce) {
    ASSERT_TRUE(Particle(layer).load("fun.plist"));
    // Spoils the file after the first load. The second can only succeed from what was kept in
    // memory, and that has to outlast the first Particle, a temporary that is already gone.
    ASSERT_TRUE(pelk::files::write(folder + "bundle/fun.plist", "no effect any more"));
    EXPECT_TRUE(Particle(layer).load("fun.plist"));
}

TEST_F(ParticleTest, StaysEmptyWithoutItsFile) {
    Particle effect(layer);
    EXPECT_FALSE(effect.load("missing.plist"));
    EXPECT_TRUE(logged("No particle effect in the file: missing.plist"));
    // After a failed load the calls must still go through and simply show nothing.
    effect.start();
    effect.setEmitterAngle(0, 90);
    EXPECT_FALSE(isSeenAfter(0.2));
    effect.stop();
}

}  // namespace
}  // namespace quarlo
