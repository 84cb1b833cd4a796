#include "vandrel/ui/TouchGuard.h"

#include "quarlo/FrameworkTest.h"

#include <gtest/gtest.h>

namespace vandrel {
namespace {

using quarlo::Touch;

class TouchGuardTest : public quarlo::FrameworkTest {};

TEST_F(TouchGuardTest, AFingerBelongsToTheScreenOnWhichItWentDown) {
    constexpr int shop = 1, message = 2;
    struct Case {
        const char* name;
        int firstDown, firstUp, secondDown;
        double pause, way;
        bool liftCounts, nextPresses;
    };
    const double width = quarlo::system().getScreenSize().width;
    const Case cases[] = {
        {"two taps on one screen", shop, shop, shop, 0.1, 0, true, true},
        {"a double tap on a button that closes its message", message, message, shop, 0.2, 0, true, false},
        {"the next tap comes later", message, message, shop, 0.5, 0, true, true},
        {"a quick tap elsewhere", message, message, shop, 0.1, width / 5, true, true},
        {"a message appears under the finger", shop, message, message, 0.1, 0, false, false},
    };
    for (const Case& c : cases) {
        TouchGuard guard;
        Touch first(1, {width / 2, 50}), second(2, {width / 2 + c.way, 50});
        EXPECT_TRUE(guard.counts(first, c.firstDown, 10)) << c.name;
        first.update({.phase = Touch::Type::up, .finger = 1, .position = {width / 2, 50}});
        first.setDismissed(true);
        EXPECT_EQ(guard.counts(first, c.firstUp, 10.1), c.liftCounts) << c.name;
        EXPECT_TRUE(guard.counts(second, c.secondDown, 10.1 + c.pause)) << c.name << ": it may drag";
        EXPECT_EQ(!second.onlyDrags, c.nextPresses) << c.name;
    }
}

TEST_F(TouchGuardTest, ADoubleTapStaysInItsPlace) {
    framework.host.simulated.screenWidth = 1493;
    framework.host.simulated.screenHeight = 640;
    constexpr int shop = 1;
    struct Case {
        const char* name;
        double way;
        bool repeats;
    };
    const Case cases[] = {
        {"a finger is never quite exact", 44, true},
        {"a float's price, and \"Buy\", which has come up beside it", 46, false},
    };
    for (const Case& c : cases) {
        TouchGuard guard;
        Touch first(1, {300, 260}), second(2, {300 + c.way, 260});
        EXPECT_TRUE(guard.counts(first, shop, 10)) << c.name;
        first.update({.phase = Touch::Type::up, .finger = 1, .position = {300, 260}});
        first.setDismissed(true);
        EXPECT_TRUE(guard.counts(first, shop, 10.05)) << c.name;
        EXPECT_TRUE(guard.counts(second, shop, 10.25)) << c.name;
        EXPECT_EQ(second.repeatsTap, c.repeats) << c.name;
    }
}

TEST_F(TouchGuardTest, WhatAFingerCarriesComesAlong) {
    constexpr int shop = 1, city = 2;
    TouchGuard guard;
    Touch finger(1, {100, 100});
    EXPECT_TRUE(guard.counts(finger, shop, 0));
    finger.changesScreens = true;
    finger.update({.phase = Touch::Type::move, .finger = 1, .position = {150, 100}});
    EXPECT_TRUE(guard.counts(finger, city, 0.1));
}

}  // namespace
}  // namespace vandrel
