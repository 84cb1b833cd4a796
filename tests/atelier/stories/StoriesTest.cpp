#include "atelier/stories/Stories.h"

#include "atelier/bake/Image.h"

#include <gtest/gtest.h>

using namespace atelier;

// Places are drawn piece by piece: a wall that ends too early leaves a hole, through which the paper shows.
TEST(Stories, FillTheirWholePicture) {
    constexpr double width = 105, height = 119.25, corner = 8;
    for (const std::string& name : stories::storyNames()) {
        const Image image = render({"story",
                                    {0, 0, width, height},
                                    [&](Pen& pen) { stories::drawStory(pen, {0, 0, width, height}, name); }},
                                   1);
        int holes = 0;
        for (int y = corner; y < height - corner; ++y) {
            for (int x = corner; x < width - corner; ++x) holes += image.at(x, y) >> 24 < 255;
        }
        EXPECT_EQ(holes, 0) << "story " << name;
    }
}
