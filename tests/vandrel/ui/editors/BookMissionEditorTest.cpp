#include "vandrel/ui/editors/BookMissionEditor.h"

#include "pelk/files/files.h"
#include "quarlo/tools/FileHandler.h"
#include "support/source.h"
#include "vandrel/game/Game.h"
#include "vandrel/ui/ScreensTest.h"
#include "vandrel/ui/editors/MissionFolder.h"

namespace vandrel {
namespace {

class Editor : public ScreensTest {
protected:
    Editor() {
        ui->showHud();
        write("data/book/missions/first.json", R"({"time": 22, "num_min_sections": 3})");
        write("data/book/missions/second.json", "torn");
    }
    ~Editor() override { ui.reset(); }

    void press(const std::string& keys) {
        if (!editor) editor.emplace();
        for (const char key : keys) {
            stage.platform.input.key(std::string(1, key), true);
            runFrames(1);
            stage.platform.input.key(std::string(1, key), false);
        }
    }
    [[nodiscard]] static std::string missionIn(const std::string& name) {
        const auto mission = MissionFolder("data/book/missions/").read(name);
        return mission ? mission->dump() : "";
    }

    Game game{GameTables{}};
    std::optional<BookMissionEditor> editor;
};

TEST_F(Editor, SavesTheMissionThatItHasLoaded) {
    press("wllts");
    EXPECT_EQ(missionIn("first.json"), R"({"time":27,"num_min_sections":3})");
}

TEST_F(Editor, NeverSavesOverAnotherMissionAfterAFailedLoad) {
    press("wll");    // the first one
    press("cc");     // closed again
    press("lklts");  // the second can't be read
    EXPECT_EQ(missionIn("first.json"), R"({"time":22,"num_min_sections":3})");
    EXPECT_EQ(missionIn("second.json"), "");
    EXPECT_EQ(missionIn("new_book_mission.json"), R"({"time":5})");
}

TEST_F(Editor, LeavesAnUnchangedMissionAsItWas) {
    const std::string shipped = test::source("data/book/missions");
    const auto names = pelk::files::listFiles(shipped);
    ASSERT_FALSE(names.empty());
    const std::string folder = "data/book/missions/";
    for (const std::string& name : names) {
        const std::string before = pelk::files::read(shipped + "/" + name).value();
        write(folder + name, before);
        const auto plan = MissionPlan::read(MissionFolder(folder).read(name).value());
        ASSERT_TRUE(MissionFolder(folder).write(name, plan->toFile()));
        const auto path = quarlo::fileHandler().getFullPath(folder + name, quarlo::PathType::bundle);
        EXPECT_EQ(pelk::files::read(path.value()), before) << name;
    }
}

}  // namespace
}  // namespace vandrel
