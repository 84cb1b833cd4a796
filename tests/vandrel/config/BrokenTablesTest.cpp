#include "vandrel/config/TableFolder.h"
#include "vandrel/config/floatTables.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <string>

namespace vandrel {
namespace {

/// A folder of tables that goes away with the test.
class FolderOfTables {
public:
    FolderOfTables() { std::filesystem::create_directories(path); }
    ~FolderOfTables() { std::filesystem::remove_all(path); }

    void write(const std::string& file, const std::string& text) const { std::ofstream(path / file) << text; }

    const std::filesystem::path path =
        std::filesystem::temp_directory_path() /
        (std::string("tables_") + testing::UnitTest::GetInstance()->current_test_info()->name());
};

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

    std::vector<std::string> problems;
    for (const TableProblem& problem : report) problems.push_back(describe(problem));
    EXPECT_EQ(problems, (std::vector<std::string>{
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

TEST(BrokenTables, AFileThatIsNoJsonLeavesItsTableEmpty) {
    const FolderOfTables folder;
    folder.write("floats.json", "{\"boat\": ");

    TableReport report;
    TableFolder tables(folder.path, report);
    EXPECT_EQ(loadFloats(tables).size(), 0);
    ASSERT_EQ(report.size(), 1);
    EXPECT_EQ(describe(report.front()), "floats.json: is no JSON");
}

}  // namespace
}  // namespace vandrel
