#include "pelk/text/TextBox.h"

#include "pelk/scene/Painter.h"
#include "support/Stage.h"
#include "support/pixels.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cmath>
#include <cstdint>
#include <memory>
#include <string>
#include <thread>

namespace pelk {
namespace {

std::shared_ptr<Font> dosis(double stroke = 0) {
    return std::make_shared<Font>("/usr/share/fonts/opentype/dosis/Dosis-ExtraBold.otf", 32, stroke);
}

void fill(TextBox& box, const std::string& text, double size) {
    box.setFont(dosis());
    box.setTextSize(size);
    box.setString(text);
}

/// What is drawn of a layer, without a window.
DrawList listOf(const Layer& layer) {
    Painter painter;
    painter.begin({100, 100});
    painter.drawLayer(layer);
    return painter.list();
}

std::shared_ptr<const Viewport> pixelViewport() {
    return std::make_shared<Viewport>(Viewport{{100, 100}, {100, 100}});
}

TEST(TextBox, StandsWhereItIsAligned) {
    using enum HAlign;
    struct Case {
        const char* name;
        HAlign horizontal;
        VAlign vertical;
        bool yFlip;
        double x, y;  // where its letters' middle is expected
    };
    // "HIH" is 30 wide and 14 high at this size. Above it, letters with accents have room.
    const Case cases[] = {
        {"upper left, y downwards", left, VAlign::top, false, 15, 13.5},
        {"upper left, y upwards", left, VAlign::top, true, 15, 86.5},
        {"middle", center, VAlign::center, false, 100, 50},
        {"middle, y upwards", center, VAlign::center, true, 100, 50},
        {"lower right", right, VAlign::bottom, false, 185, 88},
        {"lower right, y upwards", right, VAlign::bottom, true, 185, 12},
    };
    for (const Case& c : cases) {
        TextBox box;
        fill(box, "HIH", 20);
        box.setRect({0, 0, 200, 100});
        box.setAlignment(c.horizontal, c.vertical);
        box.setYFlip(c.yFlip);
        ASSERT_TRUE(box.getBounds()) << c.name;
        EXPECT_NEAR(box.getBounds()->center().x, c.x, 1.5) << c.name;
        EXPECT_NEAR(box.getBounds()->center().y, c.y, 1.5) << c.name;
    }
}

TEST(TextBox, ManyNewLettersDelayNoFrame) {
    std::string text;
    for (int letter = 0; letter < 300; ++letter) {
        const int code = 0x4E00 + letter;
        for (const int byte : {0xE0 | code >> 12, 0x80 | (code >> 6 & 0x3F), 0x80 | (code & 0x3F)})
            text += static_cast<char>(byte);
    }
    TextBox box;
    fill(box, text, 4);
    box.setRect(Rect::centered({100, 100}));
    Layer layer(pixelViewport());
    layer.insert(box);
    const auto waitFor = [&](const auto& isDrawn) {
        for (int frame = 0; frame < 1000 && !isDrawn(listOf(layer).vertices); ++frame)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        return listOf(layer).vertices;
    };
    EXPECT_TRUE(listOf(layer).vertices.empty()) << "the first frame would be late";
    const auto small = waitFor([](const auto& vertices) { return !vertices.empty(); });
    EXPECT_EQ(small.size(), 300u * 4) << "all at once";

    box.setScl({4, 4});
    EXPECT_FALSE(listOf(layer).vertices.empty()) << "the text stays while its letters become sharper";
    const float blurred = listOf(layer).vertices.front().u;
    EXPECT_NE(waitFor([&](const auto& vertices) { return vertices.front().u != blurred; }).front().u,
              blurred);
}

TEST(TextBox, IsMeasuredByItsLetters) {
    TextBox box;
    EXPECT_EQ(box.getStringSize(), Size());
    fill(box, "HH", 20);
    const Size once = box.getStringSize();
    box.setTextScale(2);
    EXPECT_NEAR(box.getStringSize().width, once.width * 2, 0.001);
    EXPECT_NEAR(box.getStringSize().height, once.height * 2, 0.001);
    box.setShear(0.5);
    EXPECT_GT(box.getStringSize().height, once.height * 2 + once.width * 0.9);
    box.setString(" ");
    EXPECT_EQ(box.getStringSize(), Size());
}

TEST(TextBox, LongTextsGetSmallerUntilTheyFit) {
    struct Case {
        const char *name, *text;
        double smallestPart;
        bool isSmaller, fits;
    };
    const Case cases[] = {
        {"a short name keeps its size", "Ada", 0.5, false, true},
        {"a line more than the box holds", "The mayor of this fine town", 0.5, true, true},
        {"a word wider than the box", "Streetparadecommittee", 0.5, true, true},
        {"a novel stays readable, and ends early",
         "Once upon a time there was a mayor who liked long, long speeches", 0.8, true, true},
        {"a name without a space, too", "Βασιλοπαπαδοπούλουχατζηγιάννη", 0.8, true, true},
        {"unless asked to, all texts stay", "The mayor of this fine town", 1, false, false},
    };
    for (const Case& c : cases) {
        TextBox box;
        fill(box, c.text, 20);
        box.setRect({0, 0, 150, 26});
        TextBox same;
        fill(same, c.text, 20);
        same.setRect(box.getRect());
        box.setSmallestPart(c.smallestPart);
        EXPECT_EQ(box.getStringSize() != same.getStringSize(), c.isSmaller) << c.name;
        EXPECT_EQ(box.getStringSize().width <= 150 && box.getStringSize().height <= 26, c.fits) << c.name;
    }
}

TEST(TextBox, ReadsUprightInBothKindsOfFrames) {
    Stage stage;
    for (const bool yFlip : {false, true}) {
        Layer layer(stage.viewport());
        TextBox box;
        fill(box, "L", 100);
        box.setRect(Rect::centered({100, 100}));
        box.setAlignment(HAlign::center, VAlign::center);
        box.setYFlip(yFlip);
        if (!yFlip) box.setScl({1, -1});
        layer.insert(box);
        expectPixels(stage.draw({&layer}), {{"foot", 60, 80, {255, 255, 255, 255}},
                                            {"stem", 37, 25, {255, 255, 255, 255}},
                                            {"nothing beside the stem", 60, 25, {0, 0, 0, 255}}});
    }
}

TEST(TextBox, ItsShadowKeepsItsColorAndFadesWithIt) {
    const Color blue{0, 0, 1, 1};
    struct Case {
        const char* name;
        Color text, layer, shadow;
        std::uint32_t expectedShadow, expectedText;  // alpha, blue, green, red
    };
    const Case cases[] = {
        {"dark text, light edge", {0, 0, 0, 1}, {}, {}, 0xFFFFFFFF, 0xFF000000},
        {"half faded", {0.4f, 0.4f, 0.4f, 0.4f}, {}, blue, 0x66660000, 0x66666666},
        {"in a fading layer", {}, {0.4f, 0.4f, 0.4f, 0.4f}, blue, 0x66660000, 0x66666666},
        {"soft shadow", {1, 0, 0, 1}, {}, {0, 0, 0, 0.2f}, 0x33000000, 0xFF0000FF},
    };
    for (const Case& c : cases) {
        Layer layer(pixelViewport());
        layer.setColor(c.layer);
        TextBox box;
        fill(box, "H", 20);
        box.setColor(c.text);
        box.setupShadow(dosis(3), c.shadow);
        layer.insert(box);

        const DrawList list = listOf(layer);
        ASSERT_EQ(list.vertices.size(), 8u) << c.name;
        EXPECT_EQ(list.batches.size(), 1u) << c.name;
        EXPECT_EQ(list.vertices.front().color, c.expectedShadow) << c.name;
        EXPECT_EQ(list.vertices.back().color, c.expectedText) << c.name;
    }
}

TEST(TextBox, ShowsLetterByLetter) {
    Platform platform;
    Layer layer(pixelViewport());
    TextBox box;
    fill(box, "", 10);
    layer.insert(box);
    const auto shownLetters = [&] { return listOf(layer).vertices.size() / 4; };

    box.spool("Hello", 10);
    EXPECT_EQ(shownLetters(), 0u);
    platform.step(0.25);
    EXPECT_EQ(shownLetters(), 3u);
    EXPECT_TRUE(box.isSpooling());
    box.revealAll();
    EXPECT_EQ(shownLetters(), 5u);
    EXPECT_FALSE(box.isSpooling());

    box.spool("Hello", 10);
    platform.step(0.6);
    EXPECT_FALSE(box.isSpooling());
    EXPECT_EQ(shownLetters(), 5u);
}

}  // namespace
}  // namespace pelk
