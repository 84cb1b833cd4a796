/*
 * Checks where a scroll's content ends up after calls to scrollTo and after drags, and which
 * touches still reach the content. The tests open a view of 800 by 800 around a panel called
 * "content", move it by code or by finger, let time pass where it matters and compare the offset.
 * An offset is how far the content has moved from its place at rest: negative x shows what lies
 * further right, positive y what lies further down.
 */
#include "quarlo/nui/NuiTest.h"

namespace quarlo::nui {
namespace {

using pelk::Vec2;

class Scrolling : public NuiTest {
protected:
    /// A view of 800 by 800 with one panel in it.
    Scroll& openScroll(Scroll::Settings settings, PanelDescription content) {
        // The description is taken by value, so the id can be set here whatever the caller passes,
        // and the tests can rely on finding the panel by it.
        content.id = "content";
        open({.id = "scroll", .type = settings, .size = {800, 800}, .children = {content}});
        return get<Scroll>("scroll");
    }
    // The content starts at the view's left edge, so the offset can run from 0 down to 800 - 5000
    // = -4200.
    Scroll& openWide(Scroll::Settings settings = {}) {
        return openScroll(settings, {.align = Align::Left, .size = {5000, 100}});
    }
    // Listens on the content that is open now, so it has to be called again after each openScroll.
    // The handlers return true to claim the touch, and the order of the words in heard is the
    // order of the events.
    void hearContent() {
        const auto note = [this](Touch::Type phase, const char* name) {
            get("content").onTouch(phase, [this, name](const auto&) {
                heard += name;
                return true;
            });
        };
        note(Touch::Type::down, "down ");
        note(Touch::Type::cancel, "cancel ");
        note(Touch::Type::up, "up ");
    }
    std::string heard;
};

TEST_F(Scrolling, BringsAPointToTheMiddleAsFarAsTheEndsAllow) {
    struct Case {
        const char* name;
        Direction direction;
        PanelDescription content;
        Vec2 point, offset;
    };
    // The high panel hangs 200 below the view, which gives offsets from 0 to 200. The centred one
    // sticks out by 100 on both sides, which gives -100 to 100. The small one fits and can't leave
    // 0.
    const PanelDescription high{.align = Align::Top, .size = {100, 1000}}, centred{.size = {100, 1000}},
        small{.size = {100, 100}}, wide{.align = Align::Left, .size = {2000, 1000}};
    constexpr auto down = Direction::Vertical;
    // Points count from the content's top left corner, and the view's middle is at 400. Point 500
    // of the high panel thus needs an offset of 500 - 400 = 100, while point 1000 would need 600
    // and is held at 200. Sideways, point 1000 gives 400 - 1000 = -600, and point 5000 stops at
    // 800 - 2000 = -1200. An axis outside the scroll's direction keeps 0.
    const Case cases[] = {
        {"the top", down, high, {0, 0}, {0, 0}},
        {"the middle", down, high, {0, 500}, {0, 100}},
        {"the end", down, high, {0, 1000}, {0, 200}},
        {"the top of a centred one", down, centred, {0, 0}, {0, -100}},
        {"the end of a centred one", down, centred, {0, 1000}, {0, 100}},
        {"what fits stays", down, small, {0, 1000}, {0, 0}},
        {"one way only", down, wide, {1000, 1000}, {0, 100}},
        {"both ways", Direction::Both, wide, {1000, 1000}, {-600, 100}},
        {"beyond the right end", Direction::Horizontal, wide, {5000, 0}, {-1200, 0}},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(openScroll({.direction = c.direction}, c.content).scrollTo(c.point).getOffset(), c.offset)
            << c.name;
    }

    open({.id = "scroll",
          .type = Scroll::Settings{},
          .children = {{.id = "content", .pos = {10, 0}, .size = {100, 100}}}});
    // The content settles over several frames, not at once, hence the five seconds of updates and
    // the tolerance.
    for (int i = 0; i < 100; ++i) root->update(0.05);
    EXPECT_NEAR(get<Scroll>("scroll").getOffset().x, -10, 0.01)
        << "without a size it shows its content's beginning";

    Scroll& scroll = openWide();
    // The second argument is the duration in seconds. Halfway the offset has to be between 0 and
    // the goal of -600, and after 1.1 seconds exactly on it.
    scroll.scrollTo({1000, 0}, 1);
    stage.platform.step(0.5);
    EXPECT_LT(scroll.getOffset().x, 0);
    EXPECT_GT(scroll.getOffset().x, -600);
    stage.platform.step(0.6);
    EXPECT_EQ(scroll.getOffset().x, -600);
    scroll.scrollTo({4000, 0}, 1);
    stage.platform.step(0.5);
    touch(Touch::Type::down, {0, 0});
    // Read after the finger went down and before more time passes. The goal of -3600 is still
    // ahead, so any further movement would show.
    const Vec2 held = scroll.getOffset();
    stage.platform.step(0.2);
    EXPECT_EQ(scroll.getOffset(), held) << "a finger stops it";
}

TEST_F(Scrolling, GlidesAsTheFingerMovedLast) {
    struct Case {
        const char* name;
        std::vector<double> steps;  // an event before each frame of 0.03 s
        double firstGlide;
    };
    // An even drag of 10 a frame expects 0.9 * 9 = 8.1 in the first frame after the release, and 5
    // a frame expects 0.9 * 4.5, the same share. The short turn expects a glide to the positive
    // side although its last two moves went the other way.
    const Case cases[] = {
        {"an even drag", {-10, -10, -10, -10, -10, -10}, -8.1},
        {"turned within a moment, which counts from there", {5, -5, -5}, 0.9 * 1.5},
        {"turned long ago", {5, 5, 5, 5, -5, -5, -5}, -0.9 * 4.5},
        {"no move", {}, 0},
    };
    for (const Case& c : cases) {
        Scroll& scroll = openWide();
        // Puts the offset at 400 - 2500 = -2100, halfway between the ends, so that neither the
        // drag nor the glide runs into one of them.
        scroll.scrollTo({2500, 0});
        double x = 0;
        touch(Touch::Type::down, {x, 0});
        root->update(0.03);
        for (const double step : c.steps) {
            // Touches carry absolute places, so the steps are summed up. The frame after each move
            // gives the drag its speed.
            touch(Touch::Type::move, {x += step, 0});
            root->update(0.03);
        }
        touch(Touch::Type::up, {x, 0});
        // Taken after the release, so that only the glide is measured and not the drag.
        const double before = scroll.getOffset().x;
        root->update(0.03);
        EXPECT_NEAR(scroll.getOffset().x - before, c.firstGlide, 1e-9) << c.name;
        // Six seconds later the offset must not change at all between two frames: the glide has to
        // end, not just fade.
        for (int i = 0; i < 200; ++i) root->update(0.03);
        const double rest = scroll.getOffset().x;
        root->update(0.03);
        EXPECT_EQ(scroll.getOffset().x, rest) << c.name;
    }
}

TEST_F(Scrolling, ComesBackFromBeyondItsEnds) {
    // The content is smaller than the view, so 0 is its only place of rest and any drag leads
    // beyond the ends.
    Scroll& scroll = openScroll({.direction = Direction::Both}, {.size = {100, 100}});
    touch(Touch::Type::down, {0, 0});
    touch(Touch::Type::move, {30, 0});
    touch(Touch::Type::up, {30, 0});
    root->update(0.02);
    // The first frame of 0.02 s takes back a fifth of the 30 units, which leaves 24.
    EXPECT_NEAR(scroll.getOffset().x, 24, 1e-9);
    for (int i = 0; i < 100; ++i) root->update(0.02);
    EXPECT_NEAR(scroll.getOffset().x, 0, 0.01);
}

TEST_F(Scrolling, TellsTapsFromDrags) {
    struct Case {
        const char* name;
        Scroll::Settings settings;
        std::vector<Vec2> steps;
        const char* heard;
        Vec2 offset;
    };
    const Scroll::Settings down{.direction = Direction::Vertical};
    // A slip of 10 units is still a tap and 10.5 is a drag. What counts is the distance from the
    // start and not the path: 8 there and 8 back stay a tap. Only the scroll's own direction
    // counts, so 100 sideways changes nothing, but 300 sideways leaves the content, which reaches
    // 200 from its middle, and lifting there cancels.
    const Case cases[] = {
        {"a tap", down, {}, "down up ", {}},
        {"the finger slips a little", down, {{0, 10}}, "down up ", {0, 10}},
        {"further", down, {{0, 10.5}}, "down cancel ", {0, 10.5}},
        {"there and back", down, {{0, 8}, {0, -8}}, "down up ", {}},
        {"sideways, where it doesn't scroll", down, {{100, 0}}, "down up ", {}},
        {"lifted outside", down, {{300, 0}}, "down cancel ", {}},
        {"the content keeps the touch", {.noscrollcancel = true}, {{100, 0}}, "down up ", {100, 0}},
        {"pinned", {.anchor = true}, {{50, 0}}, "down up ", {}},
    };
    for (const Case& c : cases) {
        Scroll& scroll = openScroll(c.settings, {.size = {400, 1000}});
        heard.clear();
        // Has to follow openScroll, which has just made the content these handlers hang on.
        hearContent();
        Vec2 place;
        touch(Touch::Type::down, place);
        for (const Vec2 step : c.steps) touch(Touch::Type::move, place = place + step);
        touch(Touch::Type::up, place);
        EXPECT_EQ(heard, c.heard) << c.name;
        // No frame has passed since the release, so an offset beyond the ends, such as the 100 of
        // the content that fits, hasn't begun to return.
        EXPECT_EQ(scroll.getOffset(), c.offset) << c.name;
    }
}

TEST_F(Scrolling, MovesAScrollInAScrollAlongItsOwnAxis) {
    open({.id = "outer",
          .type = Scroll::Settings{.direction = Direction::Vertical, .noscrollcancel = true},
          .size = {800, 800},
          .children = {{.id = "inner",
                        .type = Scroll::Settings{},
                        .size = {800, 1600},
                        .children = {{.id = "content", .size = {2000, 200}}}}}});
    touch(Touch::Type::down, {0, 0});
    // One slanting move feeds both scrolls: the outer takes the 70 down, the inner the 40 across.
    // Both lie within their ends, which are 400 and 600 away.
    touch(Touch::Type::move, {40, 70});
    EXPECT_EQ(get<Scroll>("outer").getOffset(), (Vec2{0, 70}));
    EXPECT_EQ(get<Scroll>("inner").getOffset(), (Vec2{40, 0}));
}

}  // namespace
}  // namespace quarlo::nui
