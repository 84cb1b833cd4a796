#include "support/source.h"
#include "vandrel/config/GameTables.h"
#include "vandrel/config/cars.h"
#include "vandrel/config/floats.h"
#include "vandrel/config/missionObjects.h"
#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/config/server/serverConfiguration.h"
#include "vandrel/config/structures.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>
#include <vector>

namespace vandrel {
namespace {

/// A folder of tables that goes away with the test.
class FolderOfTables {
public:
    FolderOfTables() { std::filesystem::create_directories(path); }
    ~FolderOfTables() { std::filesystem::remove_all(path); }

    void write(const std::string& file, const std::string& text) const { std::ofstream(path / file) << text; }
    /// A slip of the pen in one of the game's own tables.
    void replace(const std::string& file, const std::string& right, const std::string& wrong) const {
        std::ifstream stream(path / file);
        std::string text{std::istreambuf_iterator<char>(stream), {}};
        const std::size_t place = text.find(right);
        ASSERT_NE(place, std::string::npos) << file << " lacks " << right;
        write(file, text.replace(place, right.size(), wrong));
    }

    const std::filesystem::path path =
        testing::TempDir() + "tables_" + testing::UnitTest::GetInstance()->current_test_info()->name();
};

std::vector<std::string> descriptions(const TableReport& report) {
    std::vector<std::string> problems;
    for (const TableProblem& problem : report) problems.push_back(describe(problem));
    return problems;
}

TEST(BrokenTables, ABadRowIsNamedAndLeftOut) {
    const FolderOfTables folder;
    folder.write("floats.json", R"({
        "boat": {"name": "Boat", "description": ["Floats", "Sails", "Flies"], "skeleton": "boat.json",
                 "fun_amount": [20, "plenty", 30], "fun_radius": 5, "price": [4000, 4000, 4000.5]},
        "raft": {"name": "Raft", "description": "Wet", "skeleton": "raft.json", "fun_amount": 1, "fun_radius": 1},
        "tub": {"name": "Tub", "description": "Round", "skeleton": "tub.json", "fun_amount": 1, "fun_radius": 1,
                "prise": 10}
    })");

    TableReport report;
    TableFolder tables(folder.path, report);
    const Catalogue<FloatRecord> floats = loadFloats(tables);

    EXPECT_EQ(descriptions(report), (std::vector<std::string>{
                                        "floats.json, boat_2, fun_amount: has the wrong form: \"plenty\"",
                                        "floats.json, boat_3, price: has the wrong form: 4000.5",
                                        "floats.json, tub_1, prise: is no field of this table",
                                        "floats.json, tub_2, prise: is no field of this table",
                                        "floats.json, tub_3, prise: is no field of this table",
                                    }));
    EXPECT_EQ(floats.size(), 4) << "the first boat and three rafts";
    ASSERT_TRUE(floats.contains("boat_1"));
    EXPECT_EQ(floats.find("boat_1")->price, 4000);
}

TEST(BrokenTables, APartIsNamedByItsPlaceInTheFile) {
    const FolderOfTables folder;
    folder.write("cars.json", R"({
        "speed": 3, "palettes": {},
        "layers": [{"texture": "car.png", "size": [1, 1]}, {"texture": "roof.png"}],
        "models": {"lorry": {"size": [9, 5], "wheel1_offset": [0, 0], "wheel2_offset": [5, 0]},
                   "sledge": {"size": [9, 5], "wheels": [], "wheel1_offset": [0, 0], "wheel2_offset": [5, 0]}},
        "wheels": {"square": {"size": "round"}, "round": {"size": [2, 2]}}
    })");

    TableReport report;
    TableFolder tables(folder.path, report);
    const CarTables cars = loadCars(tables);

    EXPECT_EQ(descriptions(report), (std::vector<std::string>{
                                        "cars.json, layers 2, size: is missing",
                                        "cars.json, models lorry, wheels: is missing",
                                        "cars.json, models sledge, wheels: need an entry",
                                        "cars.json, wheels square, size: has the wrong form: \"round\"",
                                    }));
    EXPECT_EQ(cars.wheels.size(), 1) << "the round one";
}

TEST(BrokenTables, WhatCannotStandAndWhereNothingLeadsIsNamedAndLeftOut) {
    const FolderOfTables folder;
    std::filesystem::create_directory(folder.path / "structures");
    for (const char* file :
         {"doors", "street_looks", "residences", "shops", "venues", "decorations", "banners", "special"}) {
        folder.write("structures/" + std::string(file) + ".json", "{}");
    }
    folder.write("structures/special.json", R"({
        "shed": {"name": "Shed", "description": "Dry", "type": "building", "skeleton": "shed.json",
                 "size": [1, 1], "vertical_size": 1, "upgrades": ["barn", "palace"]},
        "barn": {"name": "Barn", "description": "Big", "type": "building", "variations": [
                 {"rotations": [{"skeleton": "barn.json", "size": [1, 2]}, {"skeleton": "b.json", "size": [2, 1]}]},
                 {"rotations": [{"skeleton": "red_barn.json", "size": [1, 2]}]}]},
        "wall": {"name": "Wall", "description": "Long", "type": "building", "skeleton": "wall.json",
                 "size": [1, 99999999], "vertical_size": 1},
        "sun": {"name": "Sun", "description": "Hot", "type": "building", "skeleton": "sun.json", "size": [1, 1],
                "vertical_size": 1, "fun_circle_scale": 99999999}
    })");

    TableReport report;
    TableFolder tables(folder.path, report);
    const Catalogue<StructureRecord> structures = loadStructures(tables);

    EXPECT_EQ(descriptions(report),
              (std::vector<std::string>{
                  "structures/special.json, wall, size: has the wrong form: [1,99999999]",
                  "structures/special.json, sun, fun_circle_scale: reaches over more than a city",
                  "structures/special.json, shed, upgrades: names what does not exist: palace"}));
    ASSERT_TRUE(structures.contains("shed"));
    ASSERT_TRUE(structures.contains("barn"));
    ASSERT_EQ(structures.find("barn")->variations.size(), 2);
    EXPECT_EQ(structures.find("barn")->variations.front().size(), 2) << "ways to stand";
    EXPECT_EQ(structures.find("shed")->upgrades, (std::vector<std::string>{"barn"}));
}

TEST(BrokenTables, AFileThatIsNoJsonLeavesItsTableEmpty) {
    const FolderOfTables folder;
    folder.write("floats.json", "{\"boat\": ");

    TableReport report;
    TableFolder tables(folder.path, report);
    EXPECT_EQ(loadFloats(tables).size(), 0);
    ASSERT_EQ(report.size(), 1);
    EXPECT_EQ(describe(report.front()).find("floats.json: is no JSON: line 1, column 10"), 0)
        << describe(report.front());
}

TEST(BrokenTables, AMissingCommaIsToldByItsPlaceAndNothingElse) {
    const FolderOfTables folder;
    std::filesystem::copy(test::source("data"), folder.path, std::filesystem::copy_options::recursive);
    folder.write("keys.json", "{\n    \"crown\": {\"size\": [1, 1]}\n    \"star\": {}\n}");

    TableReport report;
    const GameTables tables = loadGameTables(folder.path, report);
    (void)composeServerConfiguration(folder.path / "server", tables, report);
    ASSERT_EQ(report.size(), 1) << "floats that name keys are as they should be";
    EXPECT_NE(describe(report.front()).find("keys.json: is no JSON: line 3"), std::string::npos)
        << describe(report.front());
}

TEST(BrokenTables, ASlipThatWouldOnlyShowInPlayIsTold) {
    const FolderOfTables folder;
    std::filesystem::copy(test::source("data"), folder.path, std::filesystem::copy_options::recursive);
    folder.replace("quests.json", R"("after": ["ftue_5"])", R"("after": ["ftue_55"])");
    folder.replace("quests.json", R"("ftueId": "ftue_7")", R"("ftueId": "ftue_77")");
    folder.replace("explanations.json", R"("task")", R"("tsk")");
    folder.replace("server/buildings.json", R"("build_time")", R"("buld_time")");
    folder.replace("server/designer_parts.json", R"("hair_03")", R"("hair_033")");
    folder.replace("structures/shops.json", R"("entrances": "medium")", R"("entrances": "medum")");
    folder.replace("shop.json", R"("greenhouse")", R"("grenhouse")");
    folder.replace("powerups.json", R"("coins_pu")", R"("coin_pu")");
    folder.write("book/missions/book_mission_24.json",
                 R"({"stars": [[1, 2], [3]], "time": 90, "word_to_captur": "FUN", "word_letters": [[1, 2]],
                     "force_position": [1, 2], "required_sections": {"disko_1": 1}})");

    TableReport report;
    const GameTables tables = loadGameTables(folder.path, report);
    (void)composeServerConfiguration(folder.path / "server", tables, report);
    const std::string mission = "book/missions/book_mission_24.json, ";
    EXPECT_EQ(descriptions(report),
              (std::vector<std::string>{
                  "structures/shops.json, big_cafe_1_1, entrances: are unknown: medum",
                  "structures/shops.json, big_cafe_1_2, entrances: are unknown: medum",
                  "structures/shops.json, big_cafe_1_3, entrances: are unknown: medum",
                  "shop.json, shop, greenhouse: is missing",
                  "shop.json, shop, grenhouse: is no field of this table",
                  mission + "stars: needs 2 numbers, not [3]",
                  mission + "word_letters: has the wrong form: [[1,2]]",
                  mission + "force_position: needs 3 numbers, not [1,2]",
                  mission + "required_sections: names what does not exist: disko_1",
                  mission + "word_to_captur: is no field of this table",
                  "explanations.json, appearedRoadworks, task: is missing",
                  "explanations.json, appearedRoadworks, tsk: is no field of this table",
                  "powerups.json, coins, particles: names what does not exist: coin_pu",
                  "quests.json, accumulate_fun_via_parades, after: names what does not exist: ftue_55",
                  "quests.json, ftueId: names what does not exist: ftue_77",
                  "server/buildings.json, small_living_house_a_1, buld_time: is no field of this table",
                  "server/designer_parts.json, hair_033, id: names what does not exist",
              }));
}

TEST(BrokenTables, MissionObjectsSayMoreOfThemselvesBesideTheirLayers) {
    const FolderOfTables folder;
    folder.write("mission_objects.json", R"({
        "star": {"layers": [{"skeleton": "star.json"}], "scale": [2, 3], "size": [2, 1]},
        "color_key": {"skeleton": "key.json"},
        "parade_structure_marker": {"skeleton": "marker.json"},
        "roadblock": {"generic_size": [2, 2], "rotations": [{"size": [1, 2], "skeleton": "block.json"}]},
        "color_block": {"shader": true, "rotations": [{"size": [1, 2], "skeleton": "block.json"}]},
        "color_block_colors": [[0, 0, 0, 1]]
    })");
    TableReport report;
    TableFolder tables(folder.path, report);
    const MissionObjects objects = loadMissionObjects(tables);

    EXPECT_EQ(descriptions(report), std::vector<std::string>());
    EXPECT_EQ(objects.star.size, (quarlo::Footprint{2, 1}));
    EXPECT_EQ(objects.star.scale.y, 3);
    EXPECT_EQ(objects.colorKey.size, (quarlo::Footprint{1, 1})) << "the usual ground";
    EXPECT_TRUE(objects.colorBlock.shader);
    EXPECT_FALSE(objects.roadblock.shader);
}

}  // namespace
}  // namespace vandrel
