#include "vandrel/game/ReturningPlayerTest.h"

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

TEST_F(AppLifeTest, AndroidsBackButtonAsksWhetherToLeave) {
    platform.device.osBrand = "Android";
    open();
    std::vector<std::string> questions;
    platform.device.askToLeave = [&](const std::string& title, const std::string& text) {
        questions = {title, text};
    };
    platform.device.onBackButton();
    EXPECT_EQ(questions, (std::vector<std::string>{"Leave", "Are you sure you want to leave?"}));
}

}  // namespace
}  // namespace vandrel
