#include "vandrel/game/ReturningPlayerTest.h"

#include <utility>

namespace vandrel {
namespace {

using AppLifeTest = ReturningPlayerTest;

TEST_F(AppLifeTest, WhenMemoryRunsShortTheCityIsSavedButNotAgainAndAgain) {
    open();
    const auto savedAt = [&] {
        platform.fileWriter.finish();
        return pelk::readNumber(savedGame(), "timestamp").value_or(0);
    };
    struct Case {
        double after;
        bool saves;
    };
    const double begin = now;
    for (const Case& c : {Case{50, true}, {60, false}, {79, false}, {81, true}, {-3600, true}}) {
        now = begin + c.after;
        platform.device.onMemoryWarning();
        EXPECT_EQ(savedAt() == now, c.saves) << "a warning after " << c.after << " s";
    }
}

TEST_F(AppLifeTest, ARatingIsAskedForOnceInAWhileAndNeverDuringAPlacement) {
    beforeStart = [] {
        tablesToChange().services.rateApp = {.enabled = true, .daysApart = 3, .laterLimit = 2};
    };
    open();
    const auto passDays = [&](double days) {
        appLife().stop();
        now += days * 24 * 3600;
        appLife().start();
        play(static_cast<int>(tables().misc.syncTime) + 2);
        return std::exchange(messages, {}).size();
    };
    EXPECT_EQ(passDays(0), 1u) << "as soon as the city is there";
    EXPECT_EQ(passDays(0), 0u) << "the question still stands there";
    ASSERT_TRUE(getStructureBuyer().start("trees_5_decor"));
    EXPECT_EQ(passDays(3), 0u) << "a tree is being placed";
    getStructureBuyer().abort();
    getSyncController().save();
    EXPECT_EQ(passDays(0), 1u) << "any save asks";
    EXPECT_EQ(passDays(30), 0u) << "whoever never wants to is left alone";
}

TEST_F(AppLifeTest, AndroidsBackButtonAsksWhetherToLeave) {
    platform.device.osBrand = "Android";
    startLoading();
    EXPECT_TRUE(platform.device.onBackButton);
    finishLoading();
    std::vector<std::string> questions;
    platform.device.askToLeave = [&](const std::string& title, const std::string& text) {
        questions = {title, text};
    };
    platform.device.onBackButton();
    EXPECT_EQ(questions, (std::vector<std::string>{"Leave", "Are you sure you want to leave?"}));
}

}  // namespace
}  // namespace vandrel
