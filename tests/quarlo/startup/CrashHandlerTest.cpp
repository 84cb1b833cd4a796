/*
 * Throws errors inside the frame loop and checks who gets to hear of them: the player, the log, a
 * crash service or a web server. Errors come from the drawing hook or from delayed calls, so they
 * are thrown while runFrames is at work and must not get out of it. Reports are told apart by the
 * place they were thrown from, and a place that fails again is not told twice. Which way a report
 * takes depends on the device's brand, the reporter plugged into the platform and the configured
 * address.
 */
#include "quarlo/startup/CrashHandler.h"

#include "quarlo/FrameworkTest.h"
#include "quarlo/config/Config.h"
#include "support/OneAnswerServer.h"

#include <chrono>
#include <stdexcept>
#include <thread>

namespace quarlo {
namespace {

class CrashHandlerTest : public FrameworkTest {
protected:
    CrashHandlerTest() {
        // Takes the place of the device's dialog and joins title and text with a bar, so one
        // comparison covers both.
        platform.device.showMessage = [this](const std::string& title, const std::string& text,
                                             const std::string&) { shown.push_back(title + "|" + text); };
    }
    std::vector<std::string> shown;
};

TEST_F(CrashHandlerTest, AnErrorIsToldOnceAndTheGameRunsOn) {
    platform.device.osBrand = "Android";
    int frames = 0;
    // Fails in each frame from the same place. The counter shows that the loop went on, and the
    // single message and log line show that repeats are dropped.
    platform.beforeDrawing = [&](double) {
        ++frames;
        throw std::runtime_error("The dragon has no seats");
    };
    // Not a constant: an unrolled loop would have each frame called from a place of its own.
    volatile int count = 3;
    runFrames(count);
    EXPECT_EQ(frames, 3);
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_TRUE(shown[0].starts_with("Crash Report. Send this to the developers.|The dragon has no seats\n"));
    EXPECT_EQ(logLines.size(), 1u);
    EXPECT_TRUE(logged("quarlo.startup.traceback ERROR: \033[31mThe dragon has no seats"));
}

TEST_F(CrashHandlerTest, EachPlaceIsToldWithTheWayThere) {
    // One lambda, thrown from in all three frames, against another with the same text in a
    // different place. Six errors therefore leave two log entries: the place counts, not the
    // message.
    const auto fail = [] { throw std::runtime_error("No seats"); };
    for (int frame = 0; frame < 3; ++frame) {
        pelk::performAfterDelay(0, fail);
        pelk::performAfterDelay(0, [] { throw std::runtime_error("No seats"); });
        runFrames(1);
    }
    ASSERT_EQ(logLines.size(), 2u);
    // Counts line breaks within one entry, so the calls that led to the error must be in it.
    EXPECT_GT(std::ranges::count(logLines[0], '\n'), 5);
}

TEST_F(CrashHandlerTest, ACrashServiceHearsTheCallsThatLedThere) {
    struct Reporter : pelk::CrashReporter {
        [[nodiscard]] bool available() const override { return true; }
        void report(const std::string& name, const std::string& message,
                    const std::vector<std::string>& trace) override {
            EXPECT_EQ(name + ": " + message, "Script Crash: No seats");
            calls = trace;
        }
        std::vector<std::string> calls;
    };
    auto owned = std::make_unique<Reporter>();
    // Taken before the reporter is moved into the platform, which owns it from then on. The object
    // itself doesn't move, so the reference stays good.
    const Reporter& reporter = *owned;
    platform.outside.crashReporter = std::move(owned);
    pelk::performAfterDelay(0, [] { throw std::runtime_error("No seats"); });
    runFrames(2);
    ASSERT_GT(reporter.calls.size(), 3u);
    const std::string& report = logLines.at(0);
    EXPECT_NE(report.find("\nstack traceback:\n"), std::string::npos);
    // Behind the message stand the heading and the two calls that noted the trace.
    const std::size_t begin = report.find(reporter.calls.front());
    // Each of these four lines ends in one line break.
    EXPECT_EQ(std::count(report.begin(), report.begin() + static_cast<std::ptrdiff_t>(begin), '\n'), 4);
    EXPECT_NE(report.find(reporter.calls.back()), std::string::npos);
    EXPECT_TRUE(logged("Submitting to crashlytics..."));
}

TEST_F(CrashHandlerTest, AReportTellsWhichServerItWas) {
    const test::OneAnswerServer reports("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok");
    platform.device.osBrand = "Android";
    config().crashReports.url = reports.url();
    config().game.server.url = "wss://town.example";
    pelk::performAfterDelay(0, [] { throw std::runtime_error("No seats"); });
    // The answer comes from outside the frame loop, so frames run until it is logged, for 500
    // rounds at most. By then the request has arrived in full and can be read.
    for (int i = 0; i < 500 && !logged("Crash server response"); ++i) {
        runFrames(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    // Colon and slashes are percent-encoded, and the ampersands on both sides make sure that the
    // value is complete.
    EXPECT_NE(reports.request.find("&server=wss%3A%2F%2Ftown.example&"), std::string::npos);
}

TEST_F(CrashHandlerTest, TheDesktopOnlyLogs) {
    // An int is no std::exception and has no message, so the handler has to get by without one.
    pelk::performAfterDelay(0, [] { throw 5; });
    runFrames(2);
    EXPECT_TRUE(shown.empty());
    EXPECT_TRUE(logged("an exception of unknown kind"));
}

}  // namespace
}  // namespace quarlo
