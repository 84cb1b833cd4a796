/*
 * Checks the text that the shared timer prints for timed sections. Each test feeds proTimer() with
 * sections that start and end, or with ready-made times, and then reads what printAll() sent to
 * stdout through report().
 */
#include "quarlo/system/ProTimer.h"

#include "quarlo/FrameworkTest.h"

namespace quarlo {
namespace {

class ProTimerTest : public FrameworkTest {
protected:
    static std::string report() {
        testing::internal::CaptureStdout();
        proTimer().printAll();
        return testing::internal::GetCapturedStdout();
    }
};

TEST_F(ProTimerTest, InnerSectionsStandBelowTheirOuterOnes) {
    EXPECT_EQ(report(), "");
    proTimer().start("frame");
    for (int i = 0; i < 2; ++i) {
        // By name "a sort" would come ahead of "frame", so the order checked below can only come
        // from its being started inside the open frame.
        proTimer().start("a sort");
        proTimer().addCurrent("a sort");
    }
    proTimer().addCurrent("frame");
    // So long that the moment before, which a busy machine stretches, is no digit of it.
    proTimer().add("frame", 150, 3);

    const std::string text = report();
    const std::size_t frame = text.find("\n[frame] time:\t1500");
    const std::size_t sort = text.find("\n   [a sort] time:\t");
    ASSERT_NE(frame, std::string::npos) << text;
    ASSERT_NE(sort, std::string::npos) << text;
    EXPECT_LT(frame, sort);
    // One call comes from addCurrent and three from add, which makes 4.
    EXPECT_NE(text.find("calls:\t4\t|| frame usage:\t3000.", frame), std::string::npos) << text;
    EXPECT_NE(text.find("calls:\t2\t", sort), std::string::npos) << text;
    EXPECT_EQ(report().find('['), std::string::npos) << "each report starts anew";
}

TEST_F(ProTimerTest, ASectionThatNeverEndedMayBeginAgain) {
    proTimer().start("walk");
    proTimer().add("walk", 1, 1);
    // The text is dropped here. The call matters because it reports while "walk" is still open.
    report();
    proTimer().start("walk");
    proTimer().addCurrent("walk");
    EXPECT_NE(report().find("[walk]"), std::string::npos);
}

TEST_F(ProTimerTest, AStopwatchCountsNowhere) {
    // Neither stopwatch, with a name or without, may leave a line in the report.
    proTimer().startTime();
    EXPECT_GE(proTimer().endTime(), 0);
    proTimer().start("walk");
    EXPECT_GE(proTimer().endTime("walk"), 0);
    EXPECT_EQ(report(), "");
}

}  // namespace
}  // namespace quarlo
