#include "quarlo/config/Config.h"

#include "quarlo/FrameworkTest.h"

namespace quarlo {
namespace {

using ConfigTest = FrameworkTest;

TEST_F(ConfigTest, EachPlatformHasItsEnvironment) {
    struct Case {
        const char *osBrand, *environment, *bundle;
        bool localConfig;
    };
    const Case cases[] = {
        {"Linux", "development", "../resources/Bundle", true},
        {"osx", "development", "../resources/Bundle", true},
        {"iOS", "mobile_ios", "../Bundle", false},
        {"", "mobile_ios", "../Bundle", false},
        {"Android", "mobile_android", "../Bundle", false},
    };
    for (const Case& c : cases) {
        platform.device.osBrand = c.osBrand;
        EXPECT_EQ(Config::pickEnvironment(), c.environment) << c.osBrand;
        config().loadConfiguration(Config::pickEnvironment());
        EXPECT_EQ(config().game.bundlePath, c.bundle) << c.osBrand;
        EXPECT_EQ(config().hasLocalConfig(), c.localConfig) << c.osBrand;
    }
}

TEST_F(ConfigTest, TheInterfaceFitsTheScreen) {
    struct Case {
        pelk::Size screen;
        double ui;
    };
    const Case cases[] = {
        {{2048, 1536}, 1},           {{1136, 640}, 0.5},           {{480, 320}, 0.25},
        {{1280, 800}, 640.0 / 1136}, {{1280, 640}, 1280.0 / 2048}, {{1920, 1080}, 960.0 / 1136},
    };
    for (const Case& c : cases) EXPECT_DOUBLE_EQ(uiMultiplier(c.screen), c.ui) << c.screen.width;

    EXPECT_DOUBLE_EQ(popupMultiplier({1136, 640}, "iPhone5,1"), 0.75);
    EXPECT_DOUBLE_EQ(popupMultiplier({1024, 768}, "iPad2,1"), 0.625);
    EXPECT_DOUBLE_EQ(popupMultiplier({2048, 1536}, "iPad3,1"), 1);
    for (const pelk::Size phone : {pelk::Size{2436, 1125}, {1792, 828}, {960, 640}}) {
        const double popup = popupMultiplier(phone, "iPhone10,3");
        EXPECT_LE(1480 * popup, phone.width) << "the close button leaves the screen";
        EXPECT_LE(850 * popup, phone.height) << "the title leaves the screen";
    }
}

}  // namespace
}  // namespace quarlo
