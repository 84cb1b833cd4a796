#include "vandrel/ui/editors/MissionPlan.h"

#include <gtest/gtest.h>

#include <functional>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::Cell;

constexpr Cell here{4, 180};
bool everywhere(Cell) { return true; }

TEST(MissionPlan, EachPressBringsTheNextForm) {
    struct Case {
        const char* name;
        std::function<void(MissionPlan&)> press;
        const char* key;
        std::vector<const char*> forms;  // of the only entry; "null" when it is gone
    };
    const Case cases[] = {
        {"a star comes and goes",
         [](MissionPlan& plan) { plan.cycleStar(here, everywhere); },
         "stars",
         {"[[4,180]]", "null", "[[4,180]]"}},
        {"a barrier turns",
         [](MissionPlan& plan) { plan.cycleRoadblock(here, everywhere); },
         "roadblocks",
         {"[[4,180,1]]", "[[4,180,2]]", "[[4,180,3]]", "null"}},
        {"a key takes the next colour",
         [](MissionPlan& plan) { plan.cycleColorKey(here, 2, everywhere); },
         "color_keys",
         {"[[4,180,1]]", "[[4,180,2]]", "null"}},
        {"a gate turns before it takes the next colour",
         [](MissionPlan& plan) { plan.cycleColorBlock(here, 2, everywhere); },
         "color_blocks",
         {"[[4,180,1,1]]", "[[4,180,2,1]]", "[[4,180,1,2]]", "[[4,180,2,2]]", "null"}},
        {"letters come in the order of the word",
         [](MissionPlan& plan) {
             plan.setWord("ALL");
             plan.cycleLetter(here, everywhere);
         },
         "word_letters",
         {"[[4,180,\"A\"]]", "[[4,180,\"L\"]]", "null"}},
        {"the start turns round",
         [](MissionPlan& plan) { plan.cycleStart(here, everywhere); },
         "force_position",
         {"[4,180,1]", "[4,180,2]", "[4,180,3]", "[4,180,4]", "null"}},
        {"time can't be less than none",
         [](MissionPlan& plan) { plan.addTime(plan.mission().time ? -10 : 5); },
         "time",
         {"5", "null"}},
    };
    for (const Case& c : cases) {
        MissionPlan plan;
        for (const char* form : c.forms) {
            c.press(plan);
            const Json file = plan.toFile();
            EXPECT_EQ(file.contains(c.key) ? file[c.key].dump() : "null", form) << c.name;
        }
    }
}

TEST(MissionPlan, NothingLiesBesideAnythingElse) {
    MissionPlan plan;
    ASSERT_TRUE(plan.cycleStar(here, everywhere));
    for (const Cell beside : {Cell{5, 181}, Cell{3, 179}, Cell{4, 181}})
        EXPECT_FALSE(plan.cycleMover(beside, everywhere)) << beside.x << ", " << beside.y;
    EXPECT_TRUE(plan.cycleMover({6, 180}, everywhere));
    EXPECT_FALSE(plan.cycleStar({20, 180}, [](Cell) { return false; })) << "no street";
    EXPECT_FALSE(plan.cycleLetter({30, 180}, everywhere)) << "there is no word";
}

TEST(MissionPlan, SavesWhatWasChangedAndNothingElse) {
    const Json file = Json::parse(R"({"stars": [[1, 2], "torn"], "time": 40, "num_min_sections": 3,
        "required_sections": {"bikers_1": 1}, "speed_multiplier": 1.05, "hats": true})");
    auto plan = MissionPlan::read(file);
    ASSERT_TRUE(plan);
    EXPECT_EQ(plan->toFile(), file) << "as it was read";

    plan->addTime(5);
    plan->addSpeed(-0.05);
    Json changed = file;
    changed["time"] = 45;
    changed.erase("speed_multiplier");
    EXPECT_EQ(plan->toFile(), changed);

    EXPECT_FALSE(MissionPlan::read(Json::array()));
}

}  // namespace
}  // namespace vandrel
