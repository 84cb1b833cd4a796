#include "artContract.h"

#include "support/source.h"
#include "vandrel/config/GameTables.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace townhall {
namespace {

TEST(ArtContract, HoldsEverythingThatTheTablesShowAndPlay) {
    vandrel::TableReport report;
    vandrel::GameTables tables = vandrel::loadGameTables(test::source("data"), report);
    const auto compare = [&] {
        report.clear();
        compareWithArt(tables, test::source("art/contract"), report);
        std::vector<std::string> problems;
        for (const vandrel::TableProblem& problem : report) problems.push_back(describe(problem));
        return problems;
    };
    EXPECT_EQ(compare(), std::vector<std::string>()) << "whatever is new has to be written down there";

    auto& boat = std::get<quarlo::SkeletonLayer>(tables.floats.find("boat_1")->look.layers.front().kind);
    boat.animations["idle"] = "shop_levl_1";
    tables.quests.quests.begin()->icon = "ui/icons/quests/quest_99.png";
    EXPECT_EQ(compare(),
              (std::vector<std::string>{
                  "floats.json, boat_1: art/contract doesn't name the animation shop_levl_1 in " + boat.file,
                  "quests.json, " + tables.quests.quests.begin()->id +
                      ": art/contract doesn't name ui/icons/quests/quest_99.png"}));
}

}  // namespace
}  // namespace townhall
