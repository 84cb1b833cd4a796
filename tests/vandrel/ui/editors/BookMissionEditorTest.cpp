#include "vandrel/ui/editors/BookMissionEditor.h"

#include "vandrel/game/Game.h"
#include "vandrel/ui/ScreensTest.h"
#include "vandrel/ui/editors/MissionFolder.h"

namespace vandrel {
namespace {

class Editor : public ScreensTest {
protected:
    Editor() {
        ui->openHud();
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

}  // namespace
}  // namespace vandrel
