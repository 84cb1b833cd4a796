#include "quarlo/base/Random.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <vector>

namespace quarlo {
namespace {

TEST(Random, TablesWithMistakesDoNotEndThePlay) {
    Random random(1);
    for (int i = 0; i < 100; ++i) {
        const int delay = random.whole(300, 180);
        EXPECT_TRUE(delay >= 180 && delay <= 300) << delay;
    }
    const std::vector<int> none;
    EXPECT_THROW((void)random.pickRandom(none), std::out_of_range);
}

}  // namespace
}  // namespace quarlo
