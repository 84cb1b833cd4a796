#include "pelk/sound/Mixer.h"

#include "pelk/base/GameThread.h"

#include <gtest/gtest.h>

namespace pelk {
namespace {

TEST(Mixer, ANightAsleepIsNotMadeUpFor) {
    GameThread gameThread;
    Mixer mixer(gameThread);
    double heard = 0;
    mixer.setListener([&](std::span<const float> samples) {
        heard += static_cast<double>(samples.size()) / 2 / Mixer::rate;
    });
    mixer.pass(1);
    EXPECT_NEAR(heard, 1, 0.01);
    mixer.pass(8 * 3600);
    EXPECT_LT(heard, 60);
}

}  // namespace
}  // namespace pelk
