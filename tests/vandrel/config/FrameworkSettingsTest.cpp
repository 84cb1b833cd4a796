#include "vandrel/config/frameworkSettings.h"

#include "quarlo/FrameworkTest.h"
#include "vandrel/config/GameTables.h"

namespace vandrel {
namespace {

using FrameworkSettings = quarlo::FrameworkTest;

TEST_F(FrameworkSettings, ReachTheSettingsInForce) {
    framework.host.serverUrl = "wss://town.example:8000";
    framework.host.packUrl = "https://pictures.example/packs";
    framework.host.simulated.screenWidth = 1024;
    framework.host.simulated.screenHeight = 768;
    GameTables tables;
    tables.services.analyticsTrackId = "UA-000000-01";
    tables.assets.atlases = {{"ui/ui_1.atlas", true}};

    configureLoading(framework.config);
    configureFramework(tables, framework.config);
    framework.config.loadConfiguration("mobile_android");

    const quarlo::GameSettings& game = framework.config.game;
    EXPECT_EQ(game.server.url, "wss://town.example:8000");
    EXPECT_EQ(game.packUrl, "https://pictures.example/packs");
    EXPECT_EQ(game.analyticsTrackingId, "UA-000000-01");
    EXPECT_EQ(game.loadingTexture, "loading.png");
    EXPECT_DOUBLE_EQ(game.sizeMultipliers.at("vertical_ui")(), 0.5);
    EXPECT_TRUE(framework.config.atlases.back().cache);
    EXPECT_EQ(framework.config.log.loggers.at("").level, quarlo::LogLevel::warn) << "players need no chatter";
}

TEST_F(FrameworkSettings, PacksLieBelowTheServerUnlessTheyHaveAPlaceOfTheirOwn) {
    struct Case {
        const char *server, *packs;
    };
    const Case cases[] = {
        {"", "http://127.0.0.1:8000/packs"},
        {"ws://town.example:81", "http://town.example:81/packs"},
        {"wss://town.example/", "https://town.example/packs"},
        {"?", ""},
    };
    for (const Case& c : cases) {
        framework.host.serverUrl = c.server;
        configureFramework({}, framework.config);
        framework.config.loadConfiguration("mobile_android");
        EXPECT_EQ(framework.config.game.packUrl, c.packs) << c.server;
    }
}

TEST_F(FrameworkSettings, TheShopLeavesThePlayersCoinsAndBoostInSightOnLongPhones) {
    constexpr double shop = 906, boost = 208;  // which hangs below the coins
    framework.host.simulated.screenWidth = 1493;
    framework.host.simulated.screenHeight = 640;
    configureFramework({}, framework.config);
    framework.config.loadConfiguration("mobile_android");
    const auto& multipliers = framework.config.game.sizeMultipliers;
    EXPECT_LE(shop * multipliers.at("market")() + boost * multipliers.at("ui_width")(), 640);
}

TEST_F(FrameworkSettings, SlowTabletsGetSmallPicturesFromTheFirstOneOn) {
    platform.device.model = "iPad";
    framework.host.simulated.screenWidth = 1024;
    framework.host.simulated.screenHeight = 768;
    configureLoading(framework.config);
    framework.config.loadConfiguration("mobile_ios");
    framework.bundlePaths.init();
    EXPECT_EQ(framework.bundlePaths.resolutionClass(), "DEVICE_SMALL");
}

TEST(BlurSettings, LargeScreensBlurSmallerPictures) {
    EXPECT_EQ(blurSettings(1200).funScale, 2);
    EXPECT_EQ(blurSettings(1200).uiScale, 8);
    EXPECT_EQ(blurSettings(1201).funScale, 4);
    EXPECT_EQ(blurSettings(1201).uiScale, 16);
}

}  // namespace
}  // namespace vandrel
