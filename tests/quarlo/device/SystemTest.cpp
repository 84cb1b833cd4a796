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

}  // namespace
}  // namespace quarlo
