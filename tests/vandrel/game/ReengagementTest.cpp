#include "vandrel/game/AppLife.h"
#include "vandrel/game/ReturningPlayerTest.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/notices.h"
#include "vandrel/game/player/Crew.h"

#include "pelk/outside/Outside.h"

namespace vandrel {
namespace {

Notice upgrade(double time, const std::string& name) {
    return {.category = "upgrade",
            .priority = 2,
            .time = time,
            .singularMessage = name + " is done",
            .pluralMessage = "${n} are done",
            .count = "n"};
}
Notice venue(double time, const std::string& name) {
    return {.category = "venue", .priority = 1, .time = time, .singularMessage = name + " is full"};
}
const Notice reminder{.category = "reminder", .priority = 100, .time = 79200, .singularMessage = "Come back"};

TEST(Notices, EachFrameOfTimeTellsOneThing) {
    struct Case {
        const char* name;
        std::vector<Notice> notices;
        std::vector<std::pair<std::string, double>> told;
    };
    const Case cases[] = {
        {"nothing happens", {reminder}, {{"Come back", 79200}}},
        {"the most important wins",
         {upgrade(5000, "Café"), venue(4000, "Hotel"), venue(20000, "Gym"), reminder},
         {{"Hotel is full", 4000}, {"Gym is full", 25600}, {"Come back", 83200}}},
        {"not right after leaving", {venue(100, "Hotel")}, {{"Hotel is full", 240}}},
        {"several at once", {upgrade(10, "A"), upgrade(7200, "B"), upgrade(900, "C")}, {{"3 are done", 900}}},
        {"one after the other",
         {upgrade(300, "A"), upgrade(7201, "B")},
         {{"A is done", 300}, {"B is done", 14700}}},
        {"a till that takes ages",
         {venue(1e14, "Hotel"), reminder},
         {{"Come back", 79200}, {"Hotel is full", 1.0000000008e14}}},
    };
    for (const Case& c : cases) {
        std::vector<std::pair<std::string, double>> told;
        NoticeQueue queue(7200);
        for (const Notice& notice : c.notices) queue.addToQueue(notice);
        for (const TimedText& notice : queue.timetable(240)) {
            told.emplace_back(notice.text, notice.seconds);
        }
        EXPECT_EQ(told, c.told) << c.name;
    }
}

class LeavingTest : public ReturningPlayerTest {
protected:
    LeavingTest() {
        platform.outside = pelk::desktopOutside([this](const std::string& call) {
            if (call.starts_with("notifications.notify ")) waiting.push_back(call.substr(21));
            if (call == "notifications.cancelAll") waiting.clear();
        });
    }

    std::vector<std::string> waiting;
};

TEST_F(LeavingTest, WhoLeavesIsToldWhatWaitsAndNothingMoreOnceBack) {
    open();
    const auto house = city().getMapObjects().front();
    house->startConstructionTimer(3600, UpgradeData{.upgrade = "small_living_house_b_2"});
    appLife().stop();
    ASSERT_EQ(waiting.size(), 2u);
    EXPECT_NE(waiting[0].find("has finished upgrading"), std::string::npos) << waiting[0];
    // The pause saves, and a save lets a second pass.
    EXPECT_EQ(waiting[1], "Your city is getting sad! Come back to spread some fun! 82799");

    appLife().start();
    runFrames(5);
    EXPECT_TRUE(waiting.empty());

    leave();
    ASSERT_EQ(waiting.size(), 2u);
    startLoading();
    runFrames(2);
    appLife().stop();
    EXPECT_EQ(waiting.size(), 2u) << "who left before the city was there hears of it, too";
    appLife().start();
    finishLoading();
    EXPECT_TRUE(waiting.empty());
}

TEST_F(LeavingTest, EachKindOfVenueCountsAlsoUnderOneName) {
    const std::string kinds[] = {"tattoo_parlor_venue_1", "tattoo_parlor_venue_2"};
    setFirstCity({savedStructure("Venue", kinds[0], {10, 40}), savedStructure("Venue", kinds[0], {10, 44}),
                  savedStructure("Venue", kinds[1], {10, 48})});
    beforeStart = [&kinds] {
        for (const std::string& kind : kinds) tablesToChange().structures.find(kind)->maxCoins = 1000;
    };
    open();
    appLife().stop();
    ASSERT_EQ(waiting.size(), 2u);
    EXPECT_TRUE(waiting[0].starts_with("2 of your Venues")) << waiting[0];
}

TEST_F(LeavingTest, NobodyIsCalledToTheTillOfABuildingSite) {
    beforeStart = [] {
        StructureRecord& kind = *tablesToChange().structures.find("gray_building_venue_2x2");
        kind.coinsPerMinute = 10;
        kind.maxCoins = 1000;
    };
    open();
    appLife().stop();
    ASSERT_EQ(waiting.size(), 2u);
    EXPECT_NE(waiting[0].find("is filled with coins"), std::string::npos) << waiting[0];
    appLife().start();

    crew().reserveBuilder();
    city().structureAt({10, 44})->startConstructionTimer(3600,
                                                         UpgradeData{.upgrade = "small_living_house_b_2"});
    appLife().stop();
    ASSERT_EQ(waiting.size(), 2u);
    EXPECT_NE(waiting[0].find("has finished upgrading"), std::string::npos) << waiting[0];
}

}  // namespace
}  // namespace vandrel
