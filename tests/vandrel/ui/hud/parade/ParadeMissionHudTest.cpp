#include "pelk/text/TextBox.h"
#include "vandrel/game/CityTest.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/missions/ParadeMissionController.h"
#include "vandrel/game/map/missions/ReachedBySection.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/floatTrade.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/hud/HudController.h"

#include <algorithm>
#include <memory>
#include <string>

namespace vandrel {
namespace {

class MissionCounter : public GameScreensTest {
protected:
    struct Town : CityTest {
        using CityTest::makeRoads;
    };

    MissionCounter() : GameScreensTest(readTables(), Town::makeRoads()) {
        write("ui/main_screen/snake_parade_mission_hud.json",
              drawn({.texts = {{"X_WAYPOINTS_REACHED_OUT_OF_TOTAL_X", {90, 8}}},
                     .animations = {"appear", "idle", "grow", {"disappear", 1}}}));
    }
    static bool shows(const std::string& text) {
        return std::ranges::any_of(getHudController().getLayer()->getProps(), [&](const pelk::Prop* prop) {
            const auto* box = dynamic_cast<const pelk::TextBox*>(prop);
            return box && box->getString() == text;
        });
    }
};

TEST_F(MissionCounter, LeavesWithWhatTheRunHasReached) {
    const Cell houses[] = {{-4, 30}, {-4, 40}};
    for (const Cell cell : houses) {
        vandrel::city().addMapObject(
            StructureFactory(getMapController().getMap()).create("gray_building_venue_2x2"), cell);
    }
    tablesToChange().paradeMissions = {{.missionFile = "round", .buildings = {houses[0], houses[1]}}};
    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_HAVE_PARADE_MISSIONS);
    getParadeMissionController().verifyMission();

    tidyLineUp();
    parade().place();
    parade().start({1, 40}, 1);
    EXPECT_TRUE(shows("0/2"));
    const auto reached = std::dynamic_pointer_cast<Building>(vandrel::city().structureAt(houses[0]));
    quarlo::events().fire(ReachedBySection{reached, nullptr, 9});
    EXPECT_TRUE(shows("1/2"));
    parade().flotilla()->cancel();
    runFrames(5);
    EXPECT_FALSE(parade().isRunning());
    EXPECT_TRUE(shows("1/2"));
}

}  // namespace
}  // namespace vandrel
