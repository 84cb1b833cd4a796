#include "quarlo/log/Logging.h"

#include "pelk/base/Log.h"
#include "quarlo/FrameworkTest.h"

namespace quarlo {
namespace {

using LoggingTest = FrameworkTest;

TEST_F(LoggingTest, TheLongestConfiguredPrefixDecides) {
    config().log.loggers = {
        {"", LogLevel::warn}, {"quarlo", LogLevel::info}, {"quarlo.events", LogLevel::error}};
    logging().initConfig();

    struct Case {
        const char* name;
        LogLevel least;
    };
    const Case cases[] = {
        {"vandrel.game.Map", LogLevel::warn},      {"quarlo.tools.FileHandler", LogLevel::info},
        {"quarlo.events.Events", LogLevel::error}, {"quarlo.eventsAndMore", LogLevel::info},
        {"quarlonian.Thing", LogLevel::warn},
    };
    for (const Case& c : cases) EXPECT_EQ(logging().levelFor(c.name), c.least) << c.name;
}

TEST_F(LoggingTest, LoggersFollowTheConfigurationUnlessPinned) {
    const Logger ordinary("vandrel.game.Map");
    Logger pinned("vandrel.main");
    pinned.setLevel(LogLevel::debug);
    EXPECT_TRUE(ordinary.isOn(LogLevel::info));

    config().log.loggers = {{"", LogLevel::warn}};
    logging().initConfig();
    EXPECT_FALSE(ordinary.isOn(LogLevel::info));
    EXPECT_TRUE(pinned.isOn(LogLevel::debug));
}

TEST_F(LoggingTest, ALineTellsTimeNameLevelAndValues) {
    platform.clock.setWallClock([] { return 1000000000.25; });
    Logger("vandrel.game.Map")
        .warn("Sold", 3, 2.5, true, pelk::Json{{"id", "house"}}, std::optional<int>(), "times");

    ASSERT_EQ(logLines.size(), 1u);
    EXPECT_NE(logLines[0].find(
                  ".250 vandrel.game.Map WARN: \033[33mSold 3 2.5 true {\"id\":\"house\"} nil times\033[0m"),
              std::string::npos)
        << logLines[0];
}

TEST_F(LoggingTest, ThePlatformsLinesAreWrittenToo) {
    pelk::logLine(pelk::Severity::error, "pelk.Texture", "No such picture: ${name}");
    EXPECT_TRUE(logged("pelk.Texture ERROR: \033[31mNo such picture: ${name}"));
}

}  // namespace
}  // namespace quarlo
