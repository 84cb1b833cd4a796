#include "vandrel/game/CityTest.h"
#include "vandrel/game/base/refuse.h"

namespace vandrel {
namespace {

class Selection : public CityTest {
protected:
    Selection() { kind("house", "building"); }

    /// How much of it is left to see, once all moves have ended.
    float opacityOf(const std::shared_ptr<Structure>& house) {
        runFrames(60);
        return house->getProp().getColor().a;
    }
};

TEST_F(Selection, HousesStepBackOnlyWhileTheyHideTheChosenOne) {
    const auto left = place("house", {-10, 40}), beforeLeft = place("house", {-8, 38});
    const auto right = place("house", {8, 50}), beforeRight = place("house", {10, 48});
    struct Case {
        const char* name;
        std::shared_ptr<Structure> chosen;
        float beforeLeft, beforeRight;
    };
    const Case cases[] = {
        {"nobody", nullptr, 1, 1},
        {"left", left, 0.5, 1},
        {"straight on to the right", right, 1, 0.5},
        {"nobody again", nullptr, 1, 1},
    };
    for (const Case& c : cases) {
        c.chosen ? structureSelector().select(c.chosen) : structureSelector().deselect();
        EXPECT_FLOAT_EQ(opacityOf(beforeLeft), c.beforeLeft) << c.name;
        EXPECT_FLOAT_EQ(opacityOf(beforeRight), c.beforeRight) << c.name;
        EXPECT_FLOAT_EQ(opacityOf(left), 1) << c.name;
        EXPECT_FLOAT_EQ(opacityOf(right), 1) << c.name;
    }
}

TEST_F(Selection, WhatRefusesATouchShakesAndStandsWhereItStood) {
    const auto house = place("house", {-10, 40});
    const pelk::Vec2 place = house->getProp().getLoc();
    refuse(house->getProp(), house);
    runFrames(3);
    EXPECT_NE(house->getProp().getLoc(), place);
    refuse(house->getProp(), house);  // somebody is impatient
    runFrames(60);
    EXPECT_NEAR(house->getProp().getLoc().x, place.x, 1e-6);
}

}  // namespace
}  // namespace vandrel
