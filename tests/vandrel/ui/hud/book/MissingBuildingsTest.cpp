#include "quarlo/map/camera/CameraController.h"
#include "vandrel/game/CityTest.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/hud/book/MissingBuildings.h"

#include <cmath>
#include <string>

namespace vandrel {
namespace {

class MissingBuildingsTest : public GameScreensTest {
protected:
    struct Town : CityTest {
        using CityTest::makeRoads;
    };

    MissingBuildingsTest() : GameScreensTest(readTables(), Town::makeRoads()) {
        for (const char* file : {"popup_se", "button_se", "arrow_s"})
            write("ui/ftue/ftue_" + std::string(file) + ".json", empty);
    }

    static std::shared_ptr<Structure> placeGrey(Cell cell) {
        const auto house = StructureFactory(mapController().getMap()).create("gray_building_venue_2x2");
        vandrel::city().addMapObject(house, cell);
        return house;
    }
    static double distanceTo(Cell cell) {
        const pelk::Vec2 way = mapController().getMap().getGeometry().centerOf(cell) -
                               quarlo::cameraController().getCameraPosition();
        return std::hypot(way.x, way.y);
    }
};

TEST_F(MissingBuildingsTest, TheCameraShowsOneThatNobodyBuildsYet) {
    const Cell first{10, 40}, second{10, 20};
    const BookMission mission{.requiredBuildingPositions = {first, second}};
    const auto firstHouse = placeGrey(first);
    placeGrey(second);

    MissingBuildings missing;
    missing.show(mission);
    runFrames(120);
    EXPECT_LT(distanceTo(first), distanceTo(second));

    firstHouse->startConstructionTimer(1000);
    missing.show(mission);
    runFrames(120);
    EXPECT_LT(distanceTo(second), distanceTo(first));
    missing.hide();
}

}  // namespace
}  // namespace vandrel
