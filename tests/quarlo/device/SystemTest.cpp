#include "quarlo/device/System.h"

#include "quarlo/FrameworkTest.h"

namespace quarlo {
namespace {

using SystemTest = FrameworkTest;

TEST_F(SystemTest, FineScreensAreToldByTheirDensity) {
    platform.device.osBrand = "Android";
    for (const auto& [dpi, factor] : std::map<double, double>{{240, 1}, {241, 2}, {400, 2}, {401, 3}}) {
        platform.device.dpi = dpi;
        EXPECT_EQ(quarlo::system().getDensityFactor(), factor) << dpi;
    }
}

TEST_F(SystemTest, MemoryIsFreedWhenItRunsShortButNotDuringAParade) {
    int freed = 0;
    quarlo::system().addOnFreeMemoryCallback([&](MemoryNeed) { ++freed; });
    platform.device.onMemoryWarning();
    quarlo::system().setAllowMemoryCleanup(false);
    platform.device.onMemoryWarning();
    EXPECT_EQ(freed, 1);
}

TEST_F(SystemTest, AGameStandsStillWhileItIsAwayAndSavesWhenMemoryRunsShort) {
    std::string calls;
    quarlo::system().setupGameCallbacks({.stop = [&] { calls += "stop "; },
                                         .start = [&] { calls += "start "; },
                                         .save = [&] { calls += "save "; }});
    platform.device.onPause();
    platform.device.onResume();
    double now = 1000;
    platform.clock.setWallClock([&now] { return now; });
    for (const double passed : {0.0, 29.0, 1.0, 10.0, -500.0}) {
        now += passed;
        platform.device.onMemoryWarning();
    }
    EXPECT_EQ(calls, "stop start save save save ")
        << "at once, after 30 seconds, and after the clock was set back";
}

}  // namespace
}  // namespace quarlo
