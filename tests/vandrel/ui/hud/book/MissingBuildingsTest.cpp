#include "quarlo/map/camera/CameraController.h"
#include "quarlo/system/Unpacker.h"
#include "vandrel/game/CityTest.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/manipulators/StructureUpgrader.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/hud/book/BookScreen.h"
#include "vandrel/ui/hud/book/MissingBuildings.h"

#include <optional>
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

    static void placeGrey(Cell cell) {
        const auto house = StructureFactory(getMapController().getMap()).create("gray_building_venue_2x2");
        vandrel::city().addMapObject(house, cell);
    }
    /// Everything that the magazine needs, with "Start!" in the middle.
    void printMagazine() {
        for (const char* file : {"bg", "bg_string", "left", "right", "right_stars", "bottom_row_item",
                                 "next_button", "cancel_button"})
            write("ui/magazine/magazine_" + std::string(file) + ".json", empty);
        write("ui/magazine/magazine_start_button.json",
              drawn({.pictures = {{"parade", {300, 100}}}, .animations = {"idle", "appear", "disappear"}}));
        getBook().advanceFTUELevel(4);
    }
    void tapStart() {
        bookScreen().open(BookScreen::Cover::none);
        runFrames(1);
        tap(200, 150);
    }
    /// The one over what stands there, or any.
    static ArrowPointer* findArrow(std::optional<Cell> over = {}) {
        for (const pelk::Prop* prop : getMapController().getMap().getObjectLayer()->getProps()) {
            auto* arrow = dynamic_cast<ArrowPointer*>(quarlo::GameObject::ownerOf(*prop));
            if (arrow && (!over || arrow->getOwner<Structure>()->getCellPos() == *over)) return arrow;
        }
        return nullptr;
    }
    static std::shared_ptr<Structure> pointedAt() {
        const ArrowPointer* arrow = findArrow();
        return arrow ? arrow->getOwner<Structure>() : nullptr;
    }
    /// The arrow there stands whole below the coins, above the buttons and beside the helper.
    static bool isPointedOut(Cell cell) {
        constexpr pelk::Rect free{50, 180, 1290, 1200};  // of a screen of 2048 by 1536
        ArrowPointer& arrow = *findArrow(cell);
        arrow.update(0);
        const pelk::Vec2 place = arrow.getRigSkeletons().front()->getMainProp().getWorldLoc();
        return free.contains(arrow.getLayer()->worldToWnd(place) * (1 / unit));
    }

    static constexpr double unit = 400 / 2048.0;
};

TEST_F(MissingBuildingsTest, TheCameraShowsAllOfThem) {
    quarlo::unpacker().initFunctions({{"ui", [] { return unit; }}});
    quarlo::cameraController().setLayers({getMapController().getMap().getObjectLayer()});
    const Cell first{17, 25}, second{5, 37}, farAway{-18, 58};
    for (const Cell cell : {first, second, farAway}) placeGrey(cell);
    constexpr double zoom = 4;
    quarlo::cameraController().lookAt({}, zoom);

    MissingBuildings missing;
    missing.showRequiredBuildingsPositionsOnMap({.requiredBuildingPositions = {first}});
    EXPECT_TRUE(getTutorialController().isShowing());
    runFrames(120);
    EXPECT_TRUE(isPointedOut(first));
    EXPECT_NEAR(quarlo::cameraController().getCamera()->getScl().x, zoom, 0.01);

    missing.showRequiredBuildingsPositionsOnMap({.requiredBuildingPositions = {first, second}});
    runFrames(120);
    EXPECT_TRUE(isPointedOut(first) && isPointedOut(second));

    missing.showRequiredBuildingsPositionsOnMap({.requiredBuildingPositions = {first, farAway, second}});
    runFrames(120);
    EXPECT_TRUE(isPointedOut(first) && isPointedOut(second)) << "one that is out of reach hides no other";

    quarlo::events().fire(LeavingCity());
    EXPECT_FALSE(getTutorialController().isShowing()) << "in another city nothing is missing here";
}

TEST_F(MissingBuildingsTest, TheArrowStaysWhileThePlayerBuilds) {
    const Cell spot{10, 40};
    StructureMap& map = getMapController().getMap();
    const auto plot = StructureFactory(map).create("foundation_2x2");
    vandrel::city().addMapObject(plot, spot);
    MissingBuildings missing;
    missing.showRequiredBuildingsPositionsOnMap({.requiredBuildingPositions = {spot}});
    EXPECT_EQ(pointedAt(), plot);

    getStructureUpgrader().buildFromFoundation(plot, StructureUpgrader::Shell::venue);
    runFrames(2);
    const auto shell = vandrel::city().structureAt(spot);
    ASSERT_NE(shell, plot);
    EXPECT_EQ(pointedAt(), shell);
    EXPECT_TRUE(getTutorialController().isShowing());

    crew().reserveBuilder();
    shell->startConstructionTimer(60, UpgradeData{.upgrade = "library_1"});
    shell->completeBuilding();
    runFrames(2);
    EXPECT_EQ(pointedAt(), nullptr);
    EXPECT_FALSE(getTutorialController().isShowing()) << "nothing is missing any more";
}

TEST_F(MissingBuildingsTest, AWonStoryStillLeadsToWhatWasPulledDownSince) {
    printMagazine();
    tablesToChange().bookMissions = {
        {.missionId = "book_mission_1", .data = R"({"required_building_positions": [[10, 40]]})"}};
    getBook().forceSetMissionDone(true);
    tapStart();
    EXPECT_TRUE(bookScreen().isShowing()) << "it is won, and nothing is missing";
    bookScreen().close();
    placeGrey({10, 40});
    tapStart();
    EXPECT_FALSE(bookScreen().isShowing());
    EXPECT_TRUE(getTutorialController().isShowing());
}

TEST_F(MissingBuildingsTest, NoStoryBeginsThatVisitsABuildingSite) {
    printMagazine();
    tablesToChange().bookMissions = {
        {.missionId = "book_mission_1", .data = R"({"marked_buildings": [[10, 40]]})"}};
    const auto house = StructureFactory(getMapController().getMap()).create("library_1");
    vandrel::city().addMapObject(house, Cell{10, 40});
    house->startConstructionTimer(3600);

    getBook().forceSetMissionDone(true);
    tapStart();
    EXPECT_TRUE(bookScreen().isShowing()) << "it is won, and the next one needn't wait";
    EXPECT_TRUE(checkMeetsCityRequirements({.markedBuildings = {{10, 40}}}));
    bookScreen().close();

    getBook().forceSetMissionDone(false);
    tapStart();
    EXPECT_FALSE(bookScreen().isShowing());
    EXPECT_TRUE(getTutorialController().isShowing()) << "it leads to the house";
}

}  // namespace
}  // namespace vandrel
