#include "pelk/net/message.h"

#include <gtest/gtest.h>

#include <string>

namespace pelk {
namespace {

TEST(Message, IsShallowEnoughToBeSavedInsideACity) {
    const auto nested = [](int levels) { return std::string(levels, '[') + std::string(levels, ']'); };
    EXPECT_TRUE(parseMessage(nested(32)));
    EXPECT_FALSE(parseMessage(nested(33)));
    EXPECT_FALSE(parseMessage("{"));
}

}  // namespace
}  // namespace pelk
