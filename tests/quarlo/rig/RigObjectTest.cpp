/*
 * Checks RigObject by what can be seen and touched: a panel built from a skeleton and an atlas
 * gets touches, settings and time, and is judged by pixels, answers and animation names. Touches
 * go straight into onTouchEnter and onTouchRelease; update() or play() must follow before an
 * easing or an animation has moved. The root lies at pixel (50, 50), and bones count upwards but
 * rows downwards, so a bone at y 30 appears in row 20.
 */
#include "quarlo/rig/RigObject.h"

#include "quarlo/rig/RigTest.h"

namespace quarlo {
namespace {

/// A red button with a blue glow, a text above it, and an empty frame at the right.
const char* const actingPanel = R"({
    "bones": [{"name": "root"}, {"name": "top", "parent": "root", "y": 30}, {"name": "right", "parent": "root", "x": 35}],
    "slots": [{"name": "button", "bone": "root", "attachment": "red"},
              {"name": "glow", "bone": "root", "attachment": "blue"},
              {"name": "_text_TITLE[fs_20][a_c]", "bone": "top", "attachment": "red"},
              {"name": "frame", "bone": "right", "attachment": "blue"}],
    "skins": {"default": {"button": {"red": {"width": 20, "height": 20}}, "glow": {"blue": {"width": 20, "height": 20}},
                          "_text_TITLE[fs_20][a_c]": {"red": {"width": 90, "height": 20}},
                          "frame": {"blue": {"width": 20, "height": 20}}},
              "night": {"frame": {"blue": {"width": 20, "height": 20}}}},
    "animations": {"idle": {}, "show": {"bones": {"root": {"rotate": [{"time": 1, "angle": 0}]}}}}
})";

class Panel : public RigTest {
protected:
    Panel() {
        write("panel.json", actingPanel);
        // Red takes pixels 1 and 2 of four red ones, blue 5 and 6 of four blue ones. With
        // neighbours of its own colour, a region mixes in no other one when it is enlarged.
        write("panel.atlas", "panel.png\nred\n xy: 1, 0\n size: 2, 1\nblue\n xy: 5, 0\n size: 2, 1\n");
        writePicture("panel.png",
                     {{redPixel, redPixel, redPixel, redPixel, bluePixel, bluePixel, bluePixel, bluePixel}});
        writePicture("green.png", {{greenPixel}});
    }
    std::shared_ptr<RigSettings> settings(RigExtras extras) {
        return rig({.file = "panel.json", .atlas = "panel.atlas", .extras = std::move(extras)});
    }
    std::shared_ptr<Touch> touchAt(double x, double y) {
        return std::make_shared<Touch>(0, pelk::Vec2{x, y});
    }
};

TEST_F(Panel, ButtonsEaseInAndOut) {
    // The button covers columns 40 to 59, so column 39 is coloured only once it has grown. The
    // glow has the same size and place and lies above it, so the middle turns blue when the glow
    // is shown.
    RigObject panel(
        layer, settings({.touch = {{.slot = "button", .alpha = {"glow"}, .expand = {"button", "glow"}}}}));
    panel.setString("TITLE", "");
    expectPixels(draw(), {{"at rest", 50, 50, redPixel}, {"of its size", 39, 50, blackPixel}});

    panel.onTouchEnter(touchAt(80, 10));
    panel.update(0.2);
    expectPixels(draw(), {{"touched elsewhere", 50, 50, redPixel}});

    panel.onTouchEnter(touchAt(50, 50));
    panel.update(0.2);
    expectPixels(draw(), {{"pressed", 50, 50, bluePixel}, {"grown", 39, 50, bluePixel}});
    panel.onTouchRelease(touchAt(80, 10));
    panel.update(0.2);
    expectPixels(draw(), {{"at rest again", 50, 50, redPixel}, {"of its size again", 39, 50, blackPixel}});
}

TEST_F(Panel, TapsCountWhereTheyBegan) {
    RigObject panel(layer, settings({}));
    int taps = 0;
    panel.onTap("button", "", [&](const std::shared_ptr<Touch>&) {
        ++taps;
        return true;
    });
    EXPECT_FALSE(panel.onTouchEnter(touchAt(80, 10)));
    EXPECT_TRUE(panel.onTouchEnter(touchAt(50, 50)));
    EXPECT_TRUE(panel.onTouchRelease(touchAt(51, 50)));
    EXPECT_EQ(taps, 1);

    // Neither of these touches may count: the first ends beside the button, the second begins and
    // ends while the panel is locked.
    panel.onTouchEnter(touchAt(50, 50));
    panel.onTouchRelease(touchAt(80, 10));
    panel.lock(true);
    panel.onTouchEnter(touchAt(50, 50));
    panel.onTouchRelease(touchAt(50, 50));
    EXPECT_EQ(taps, 1) << "slipped off, then locked";
    panel.lock(false);
    panel.clearTouch("button");
    EXPECT_FALSE(panel.onTouchEnter(touchAt(50, 50)));
}

TEST_F(Panel, ATapMayCloseThePanelItself) {
    auto panel = std::make_unique<RigObject>(layer, settings({.touch = {{.slot = "button"}}}));
    panel->onTap("button", "", [&](const std::shared_ptr<Touch>&) {
        // This destroys the RigObject while its own onTouchRelease is still running, so whatever
        // that method does after the callback must not need the object any more.
        panel.reset();
        return true;
    });
    panel->onTouchEnter(touchAt(50, 50));
    EXPECT_TRUE(panel->onTouchRelease(touchAt(50, 50)));
    EXPECT_TRUE(layer->getProps().empty());
}

TEST_F(Panel, SlotsHoldTextsAndPictures) {
    RigObject panel(layer, settings({.tags = {{"TITLE", {.string = "HHHHHHHH"}}},
                                     .attachments = {{.slot = "frame", .prop = "green.png"}}}));
    const auto brightRows = [](const pelk::Image& image) {
        int bright = 0;
        // White letters are high in the green channel, the black ground is not. The result is a
        // number of pixels along row 20, not of rows.
        for (int x = 20; x < 80; ++x) bright += pixelAt(image, x, 20)[1] > 200;
        return bright;
    };
    const pelk::Image picture = draw();
    expectPixels(picture, {{"the picture", 85, 50, greenPixel}});
    EXPECT_GT(brightRows(picture), 10) << "white letters";
    panel.setString("TITLE", "");
    EXPECT_EQ(brightRows(draw()), 0);

    // Both skins bring a blue picture for the frame, so the green one from the settings has to
    // outlast each change.
    for (const char* skin : {"night", "default"}) {
        panel.setSkin(skin);
        expectPixels(draw(), {{skin, 85, 50, greenPixel}});
    }
}

TEST_F(Panel, TellsEveryButtonUnderTheFinger) {
    RigObject panel(layer, settings({}));
    std::string told;
    for (const char* slot : {"button", "glow", "frame"}) {
        panel.onTouch(slot, "", Touch::Type::down, [&told, slot](const std::shared_ptr<Touch>&) {
            told += slot;
            return false;
        });
    }
    // The frame, centred at column 85, stays silent. Callbacks that return false let the touch go
    // on, so the glow hears it after the button, and the answer as a whole is false.
    EXPECT_FALSE(panel.onTouchEnter(touchAt(50, 50)));
    EXPECT_EQ(told, "buttonglow");
}

TEST_F(Panel, TextsBelongToOneSkeletonAlone) {
    const auto shared = settings({.tags = {{"TITLE", {.string = ""}}}});
    RigObject written(nullptr, shared), other(layer, shared);
    written.setString("TITLE", "HHHHHHHH");
    EXPECT_EQ(shared->extras.tags.at("TITLE").string->get(), "");
    const auto brightPixels = [this] {
        const pelk::Image picture = draw();
        int bright = 0;
        for (int x = 20; x < 80; ++x) bright += pixelAt(picture, x, 20)[1] > 200;
        return bright;
    };
    EXPECT_EQ(brightPixels(), 0);
    // From here on only the first object is drawn, so the letters counted below are its own.
    other.hide();
    written.show(layer);
    written.setSkin("default");
    EXPECT_GT(brightPixels(), 10) << "also after a change of clothes";
}

TEST_F(Panel, OneAnimationPlaysOnTheTrackThatIsAskedFor) {
    RigObject panel(layer, settings({.tracks = {{"one", {{.animation = "show"}}},
                                                {"two", {{.animation = "idle"}, {.animation = "show"}}}}}));
    panel.start();
    std::size_t endedOn = 0;
    // The group has one animation, which goes to track 3 as asked, and the callback is told that
    // track at the end. In the group of two, show is the second entry and is found on track 1,
    // although 3 is asked for again.
    panel.setAnimation(
        "one", Playing::once,
        [&](RigObject&, std::size_t track, int) {
            endedOn = track;
            return false;
        },
        3);
    EXPECT_EQ(panel.prop().getCurrentAnimation(3), "show");
    play(1.2);
    EXPECT_EQ(endedOn, 3U);
    panel.setAnimation("two", Playing::inLoop, {}, 3);
    EXPECT_EQ(panel.prop().getCurrentAnimation(1), "show");
}

TEST_F(Panel, ComesBackAfterItsEnd) {
    RigObject panel(layer, settings({.attachments = {{.slot = "frame", .prop = "green.png"}}}));
    panel.destroy();
    expectPixels(draw(), {{"gone", 85, 50, blackPixel}});
    panel.show();
    expectPixels(draw(), {{"built anew", 85, 50, greenPixel}});
}

TEST_F(Panel, ShowsWithAnAnimationThatEndsInTheIdleOne) {
    RigObject panel(nullptr, settings({.defaultShow = true}));
    panel.start();
    expectPixels(draw(), {{"no layer yet", 50, 50, blackPixel}});
    panel.show(layer);
    EXPECT_EQ(panel.prop().getCurrentAnimation(), "show");
    // The only key of show lies at 1 second, so 1.2 seconds run past its end.
    play(1.2);
    EXPECT_EQ(panel.prop().getCurrentAnimation(), "idle");
}

}  // namespace
}  // namespace quarlo
