#include "vandrel/config/BookMission.h"

#include <gtest/gtest.h>

namespace vandrel {
namespace {

TEST(BookMission, TheNewestLayoutThatTheAppUnderstandsIsPlayed) {
    const std::vector<BookMissionRecord> records = {{"book_mission_1", 0, "old"},
                                                    {"book_mission_2", 200, "other"},
                                                    {"book_mission_1", 120, "new"},
                                                    {"book_mission_1", 120, "late"},
                                                    {"book_mission_1", -1, "never"}};

    struct Case {
        const char* name;
        std::optional<double> appVersion;
        const char* data;
    };
    const Case cases[] = {{"an old app keeps its layout", 119, "old"},
                          {"a new app gets the new one", 120, "new"},
                          {"the desktop understands everything", std::nullopt, "new"}};
    for (const Case& c : cases) {
        const BookMissionRecord* chosen = chooseBookMission(records, "book_mission_1", c.appVersion);
        ASSERT_NE(chosen, nullptr) << c.name;
        EXPECT_EQ(chosen->data, c.data) << c.name;
    }
    EXPECT_EQ(chooseBookMission(records, "book_mission_2", 199), nullptr);
    EXPECT_EQ(chooseBookMission(records, "book_mission_3", std::nullopt), nullptr);
}

TEST(BookMission, KeepsWhatIsGoodInAMission) {
    const auto mission = readBookMission(R"({"stars": [[4, 175], ["x", 1], [3]], "time": 210, "time": 75,
        "color_blocks": [[1, 2, 1, 3], [1, 2]], "word_letters": [[5, 6, "A"]], "force_position": [8, 175, 2],
        "required_sections": {"bikers_1": 2, "boat_1": "two"}, "num_max_sections": "many", "hats": true})");

    ASSERT_TRUE(mission);
    EXPECT_EQ(mission->stars, (std::vector<quarlo::Cell>{{4, 175}}));
    EXPECT_EQ(mission->time, 75) << "a key that stands twice takes the later value";
    ASSERT_EQ(mission->colorBlocks.size(), 1);
    EXPECT_EQ(mission->colorBlocks.front().color, 3);
    EXPECT_EQ(mission->wordLetters.front().letter, "A");
    ASSERT_TRUE(mission->forcePosition);
    EXPECT_EQ(mission->forcePosition->direction, 2);
    EXPECT_EQ(mission->requiredSections, (std::map<std::string, int>{{"bikers_1", 2}}));
    EXPECT_EQ(mission->numMaxSections, 100000);

    EXPECT_FALSE(readBookMission("stars"));
}

TEST(BookMission, ItsNumbersNeverStopAParade) {
    const auto mission =
        readBookMission(R"({"force_position": [8, 175, 7], "speed_multiplier": 0, "zoom_multiplier": -1.5})");
    ASSERT_TRUE(mission);
    EXPECT_FALSE(mission->forcePosition) << "there are four ways";
    EXPECT_EQ(mission->speedMultiplier, 1);
    EXPECT_EQ(mission->zoomMultiplier, 1);
}

}  // namespace
}  // namespace vandrel
