#include "vandrel/game/CityTest.h"

#include <map>

namespace vandrel {
namespace {

using quarlo::Touch;

class Placement : public CityTest {
protected:
    static constexpr Cell begin{-6, 40};

    Placement() {
        quarlo::DrawableDescription& look =
            kind("lamp", "improvement", {1, 1}).variations.front().front().look;
        look.layers = {{.kind = quarlo::ImageLayer{"lamp.png", {60, 60}, {}}}};
    }

    /// true when the finger is left to the camera.
    bool touch(Touch::Type phase, int finger, Cell cell) {
        const StructureMap& map = mapController().getMap();
        const pelk::Vec2 place = map.getObjectLayer()->worldToWnd(map.getGeometry().centerOf(cell));
        if (phase == Touch::Type::down) fingers[finger] = std::make_shared<Touch>(finger, place);
        fingers[finger]->update({.phase = phase, .finger = finger, .position = place});
        fingers[finger]->dismissed = phase == Touch::Type::up;
        return !structureBuyer().handleTouch(fingers[finger]);
    }

    std::map<int, std::shared_ptr<Touch>> fingers;
};

TEST_F(Placement, FollowsTheFingerThatTookIt) {
    using enum pelk::TouchPhase;
    struct Case {
        const char* name;
        std::function<void()> play;
        Cell end;
    };
    const Case cases[] = {
        {"one finger",
         [&] {
             touch(down, 0, begin);
             touch(move, 0, {-6, 44});
             touch(up, 0, {-6, 44});
             touch(move, 0, {-6, 50});
         },
         {-6, 44}},
        {"from far away",
         [&] {
             touch(down, 0, {-6, 50}), touch(move, 0, {-6, 44});
         },
         begin},
        {"a hand that rests on the screen",
         [&] {
             touch(down, 0, begin);
             touch(move, 0, {-6, 44});
             EXPECT_FALSE(touch(down, 1, {-12, 50}));
             touch(move, 1, {-12, 52});
             touch(up, 1, {-12, 52});
             touch(move, 0, {-6, 46});
         },
         {-6, 46}},
        {"two fingers that land on it zoom",
         [&] {
             EXPECT_TRUE(touch(down, 0, begin));
             EXPECT_TRUE(touch(down, 1, begin));
         },
         begin},
        {"a popup kept the lift of the first finger",
         [&] {
             touch(down, 0, begin);
             touch(move, 0, {-6, 44});
             fingers[0]->dismissed = true;
             touch(down, 1, {-12, 50});
             touch(move, 1, {-12, 54});
         },
         {-6, 44}},
    };
    for (const Case& c : cases) {
        ASSERT_TRUE(structureBuyer().start("lamp"));
        structureBuyer().setPosition(begin);
        c.play();
        EXPECT_EQ(structureBuyer().getStructure()->getCellPos(), c.end) << c.name;
        structureBuyer().abort();
    }
}

TEST_F(Placement, ATapUnderTheArrowIsAsGoodAsADrag) {
    constexpr Cell goal{-6, 48}, elsewhere{-12, 54};
    struct Case {
        const char* name;
        Cell touched, lifted, end;
    };
    const Case cases[] = {
        {"another place says nothing", elsewhere, elsewhere, begin},
        {"nor does a finger that pans the town", elsewhere, goal, begin},
        {"the place under the arrow", goal, goal, goal},
    };
    const auto model = place<Structure>("lamp", goal);
    ASSERT_TRUE(structureBuyer().start("lamp"));
    structureBuyer().setPosition(begin);
    structureBuyer().setLimitCell(goal, model);
    for (const Case& c : cases) {
        touch(Touch::Type::down, 0, c.touched);
        touch(Touch::Type::move, 0, c.lifted);
        touch(Touch::Type::up, 0, c.lifted);
        EXPECT_EQ(structureBuyer().getStructure()->getCellPos(), c.end) << c.name;
    }
    structureBuyer().setLimitCell({});
    structureBuyer().abort();
}

TEST_F(Placement, BeginsBesideWhatStandsInTheMiddle) {
    const auto start = [] {
        EXPECT_TRUE(structureBuyer().start("lamp"));
        const Cell cell = structureBuyer().getStructure()->getCellPos();
        const bool fits = structureBuyer().canBuild();
        structureBuyer().abort();
        return std::pair(cell, fits);
    };
    const Cell middle = start().first;
    mapController().getFunMap().setFun(middle, 12, 1);
    place<Structure>("lamp", middle);
    const auto [beside, fits] = start();
    EXPECT_TRUE(fits);
    EXPECT_NE(beside, middle);
}

}  // namespace
}  // namespace vandrel
