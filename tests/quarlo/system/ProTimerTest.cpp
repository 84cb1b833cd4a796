#include "quarlo/system/ProTimer.h"

#include "quarlo/FrameworkTest.h"

namespace quarlo {
namespace {

using ProTimerTest = FrameworkTest;

TEST_F(ProTimerTest, InnerSectionsStandBelowTheirOuterOnes) {
    EXPECT_EQ(proTimer().takeReport(), "");
    proTimer().start("frame");
    for (int i = 0; i < 2; ++i) {
        proTimer().start("sort");
        proTimer().addCurrent("sort");
    }
    proTimer().addCurrent("frame");

    const std::string report = proTimer().takeReport();
    const std::size_t frame = report.find("\n[frame] time:\t");
    const std::size_t sort = report.find("\n   [sort] time:\t");
    ASSERT_NE(frame, std::string::npos) << report;
    ASSERT_NE(sort, std::string::npos) << report;
    EXPECT_LT(frame, sort);
    EXPECT_NE(report.find("calls:\t2\t", sort), std::string::npos) << report;
    EXPECT_EQ(proTimer().takeReport(), "") << "each report starts anew";
}

}  // namespace
}  // namespace quarlo
