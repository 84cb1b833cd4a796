/*
 * Follows a log line from a named logger through the configured levels and handlers to the lines
 * that the fixture collects in logLines. Settings are found by the prefix of the logger's name,
 * and they take effect when initConfig is called, also for loggers that exist already. Levels and
 * handlers set on a single logger are checked against such a new configuration.
 */
#include "quarlo/log/Logging.h"

#include "pelk/base/Log.h"
#include "quarlo/FrameworkTest.h"

namespace quarlo {
namespace {

using LoggingTest = FrameworkTest;

TEST_F(LoggingTest, TheLongestConfiguredPrefixDecides) {
    // An entry without a level leaves that choice to the next shorter prefix, so
    // quarlo.events.Events gets error from quarlo.events. Prefixes end at a dot:
    // quarlo.eventsAndMore falls back to quarlo and its info, and quarlonian.Thing to the empty
    // prefix.
    config().log.loggers = {{"", {LogLevel::warn, {"console"}}},
                            {"quarlo", {LogLevel::info, {}}},
                            {"quarlo.events", {LogLevel::error, {}}},
                            {"quarlo.events.Events", {std::nullopt, {"console"}}}};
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
    // Without Resettable::yes the level is pinned: it outlasts initConfig, and a resettable level
    // set later does not replace it.
    pinned.setLevel(LogLevel::debug);
    EXPECT_TRUE(ordinary.isOn(LogLevel::info));

    Logger chatty = Logging::getLogger("vandrel.game.Map");
    chatty.setLevel(LogLevel::debug, Logger::Resettable::yes);
    EXPECT_TRUE(chatty.isOn(LogLevel::debug));

    config().log.loggers = {{"", {LogLevel::warn, {"console"}}}};
    logging().initConfig();
    EXPECT_FALSE(ordinary.isOn(LogLevel::info));
    EXPECT_FALSE(chatty.isOn(LogLevel::info)) << "only until the next configuration";
    EXPECT_TRUE(pinned.isOn(LogLevel::debug));
    pinned.setLevel(LogLevel::error, Logger::Resettable::yes);
    EXPECT_TRUE(pinned.isOn(LogLevel::debug));
}

TEST_F(LoggingTest, ALineTellsTimeNameLevelAndValues) {
    platform.clock.setWallClock([] { return 1000000000.25; });
    Logger("vandrel.game.Map")
        .warn("Sold", 3, 2.5, true, pelk::Json{{"id", "house"}}, std::optional<int>(), "times");

    ASSERT_EQ(logLines.size(), 1u);
    // The search starts at the milliseconds, so the date and hour before them don't matter. Values
    // are joined by spaces, an empty optional reads nil, and the colour encloses the message but
    // not the name and level.
    EXPECT_NE(logLines[0].find(
                  ".250 vandrel.game.Map WARN: \033[33mSold 3 2.5 true {\"id\":\"house\"} nil times\033[0m"),
              std::string::npos)
        << logLines[0];
}

TEST_F(LoggingTest, EachHandlerWritesWhatItsLevelLetsThrough) {
    LogSettings settings;
    settings.formatters["short"] = {.format = "${name}! ${message}", .colors = {}, .clear = ""};
    settings.handlers["alarm"] = {.formatter = "short", .level = LogLevel::error};
    settings.handlers["stranger"] = {.handler = "quarlo.log.handlers.PigeonHandler"};
    // Of these four, stranger has an unknown handler class and nobody has no settings, and neither
    // may add a line or stop the others. The console is reached from the root as well, yet writes
    // once: the warning gives one line, the error two more.
    settings.loggers["quarlo"] = {std::nullopt, {"alarm", "console", "stranger", "nobody"}};
    settings.loggers["quarlo.quiet"] = {LogLevel::debug, {}};
    logging().initConfig(settings);

    const Logger logger("quarlo.Thing");
    logger.warn("careful");
    EXPECT_EQ(logLines.size(), 1u);
    logger.error("broken");
    ASSERT_EQ(logLines.size(), 3u) << "each handler once, however often it is named";
    EXPECT_NE(logLines[1].find("quarlo.Thing ERROR: \033[31mbroken\033[0m"), std::string::npos);
    EXPECT_EQ(logLines[2], "quarlo.Thing! broken");
    Logger("vandrel.Thing").error("broken");
    EXPECT_EQ(logLines.size(), 4u) << "the alarm is for the framework";
}

TEST_F(LoggingTest, ALoggerMayHaveHandlersOfItsOwn) {
    struct Counter : Handler {
        Counter() : Handler({.level = LogLevel::warn}) {}
        void handle(LogLevel, std::string_view, const std::string&) override { ++lines; }
        int lines = 0;
    };
    const auto counter = std::make_shared<Counter>();
    Logger logger("quarlo.Thing");
    // This cuts the logger off from the configured handlers, so even critical counts as off until
    // it gets one of its own.
    logger.clearHandlers();
    logger.error("unheard");
    EXPECT_FALSE(logger.isOn(LogLevel::critical)) << "a line for nobody isn't even put together";
    logger.addHandler(counter);
    logger.error("heard");
    EXPECT_EQ(counter->lines, 1);
    EXPECT_TRUE(logLines.empty());

    // A new configuration gives the logger the configured handlers again and drops its own, so the
    // counter stays at 1.
    logging().initConfig();
    logger.error("as all others");
    EXPECT_EQ(counter->lines, 1);
    EXPECT_EQ(logLines.size(), 1u);
}

TEST_F(LoggingTest, ThePlatformsLinesAreWrittenToo) {
    // The message holds something like a placeholder, which must come out as it is, not be filled
    // like those of the format.
    pelk::logLine(pelk::Severity::error, "pelk.Texture", "No such picture: ${name}");
    EXPECT_TRUE(logged("pelk.Texture ERROR: \033[31mNo such picture: ${name}"));
}

}  // namespace
}  // namespace quarlo
