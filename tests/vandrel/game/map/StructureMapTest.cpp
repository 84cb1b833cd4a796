#include "vandrel/game/CityTest.h"

#include "pelk/scene/Camera2D.h"
#include "pelk/scene/Painter.h"
#include "quarlo/map/camera/CameraController.h"
#include "vandrel/game/map/structures/City.h"

#include <algorithm>
#include <cmath>

namespace vandrel {
namespace {

using TILE = StructureMap::TILE;

class StructureMapTest : public CityTest {
protected:
    /// A decoration on one cell.
    std::shared_ptr<Structure> decoration(const std::string& id, bool isStand) {
        StructureRecord& record = kind(id, "improvement", {1, 1});
        record.stand = isStand;
        record.variations[0][0].cells = {TILE::OpenSidewalk};
        return StructureFactory(map).create(id);
    }

    StructureMap& map = getMapController().getMap();
    FunMap& fun = getMapController().getFunMap();
};

TEST_F(StructureMapTest, EveryKindHasItsGround) {
    StructureRecord& banner = kind("banner", "banner", {4, 1});
    banner.variations[0][0].cells = {TILE::OpenSidewalk, TILE::OpenStreet, TILE::OpenStreet,
                                     TILE::OpenSidewalk};
    const auto across = StructureFactory(map).create("banner");
    const auto tree = decoration("tree", false);
    EXPECT_TRUE(map.canPlaceObject(*across, {2, 40})) << "over the street, from kerb to kerb";
    EXPECT_FALSE(map.canPlaceObject(*across, {3, 40}));
    EXPECT_TRUE(map.canPlaceObject(*tree, {2, 40}));
    EXPECT_FALSE(map.canPlaceObject(*tree, {1, 40})) << "on the street";

    fun.setFun({5, 40}, 2, 1);
    map.fadeInGrid();
    EXPECT_TRUE(map.canPlaceObject(*tree, {5, 40}));
    EXPECT_FALSE(map.canPlaceObject(*tree, {5, 45})) << "there is no fun";
    fun.setFun({5, 45}, 2, 1);
    map.fadeInGrid();
    EXPECT_TRUE(map.canPlaceObject(*tree, {5, 45})) << "now there is";
}

TEST_F(StructureMapTest, StandsLineTheStreets) {
    const auto stand = decoration("stand", true), tree = decoration("tree", false);
    fun.setFun({5, 40}, 6, 1);
    map.initGrid();
    EXPECT_TRUE(map.canPlaceObject(*stand, {2, 40}));
    EXPECT_FALSE(map.canPlaceObject(*stand, {4, 40})) << "inside the block";
    EXPECT_TRUE(map.canPlaceObject(*tree, {4, 40}));
}

/// The tile that the overlay shows there, or 0.
int shownTile(StructureMap& map, Cell cell) {
    const auto camera = std::make_shared<pelk::Camera2D>();
    camera->setLoc(map.getGeometry().getWorldPosFromCell(cell));
    map.getObjectLayer()->setCamera(camera);
    pelk::Painter painter;
    painter.begin({1, 1});
    painter.drawLayer(*map.getObjectLayer());
    const auto& corners = painter.list().vertices;
    for (std::size_t quad = 0; quad < corners.size(); quad += 4) {
        const pelk::Vertex &first = corners[quad], &opposite = corners[quad + 2];
        if (first.x == -opposite.x && first.y == -opposite.y)
            return 1 + static_cast<int>(std::lround(first.u * StructureMap::GRIDTEXTURE_TILES));
    }
    return 0;
}

TEST_F(StructureMapTest, TheOverlayShowsWhereAStandMayStand) {
    const auto stand = decoration("stand", true), lamp = decoration("lamp", false);
    fun.setFun({5, 40}, 6, 1);
    map.initGrid();
    city().addMapObject(lamp, Cell{2, 41});  // built since the city was opened
    map.markPossibleLocations(stand->getRecord());
    map.fadeInGrid();
    runFrames(60);
    const std::pair<Cell, int> cases[] = {
        {{2, 40}, TILE::Open}, {{4, 40}, TILE::Street}, {{2, 41}, TILE::OpenSidewalk}, {{2, 50}, TILE::Busy}};
    for (const auto& [cell, tile] : cases) {
        EXPECT_EQ(shownTile(map, cell), tile) << cell.x << ", " << cell.y;
        EXPECT_EQ(map.canPlaceObject(*stand, cell), tile == TILE::Open) << cell.x << ", " << cell.y;
    }
}

TEST_F(StructureMapTest, WhoPassesBelowAGarlandIsHiddenByItsTop) {
    StructureRecord& record = kind("garland", "banner", {4, 1});
    record.verticalSize = 3;
    quarlo::MapObjectRotation& rotation = record.variations[0][0];
    rotation.cells = {TILE::OpenSidewalk, TILE::OpenStreet, TILE::OpenStreet, TILE::OpenSidewalk};
    for (const char* part : {"back", "front", "top"})
        rotation.look.layers.push_back({.id = part, .kind = quarlo::SkeletonLayer{.atlas = ""}});
    kind("house", "building", {2, 2});
    for (int y = 24; y < 56; y += 4) {
        place<Structure>("garland", {2, y});
        place<Structure>("house", {4, y});
    }
    map.recalculateZOrder(quarlo::Slicing::off);
    for (int y = 24; y < 56; y += 4) {
        const auto garland = city().structureAt({2, y});
        const auto priorityOf = [&](const char* part) {
            return garland->findLayer(part)->skeleton()->getMainProp().getPriority();
        };
        for (const int x : {0, 1}) {
            const auto street = map.getCellPriority({x, y});
            ASSERT_TRUE(street);
            EXPECT_LT(priorityOf("back"), *street) << x << ", " << y;
            EXPECT_GT(priorityOf("front"), *street) << x << ", " << y;
            EXPECT_GT(priorityOf("top"), *street + 5000) << x << ", " << y;
        }
    }
}

TEST_F(StructureMapTest, WhoWalksBehindANewHouseIsHiddenByIt) {
    kind("house", "building", {2, 2});
    const auto house = place<Structure>("house", {6, 40});
    map.recalculateZOrder(quarlo::Slicing::off);
    const auto behind = map.getCellPriority({5, 42}), below = map.getCellPriority({5, 41}),
               inFront = map.getCellPriority({6, 39});
    ASSERT_TRUE(behind && below && inFront) << "the ground keeps its order when a house is built on it";
    EXPECT_LT(*behind, house->getPriority());
    EXPECT_LT(*below, house->getPriority());
    EXPECT_GT(*inFront, house->getPriority());
}

TEST_F(StructureMapTest, StreetCellsBelongToBlocksOfFour) {
    EXPECT_EQ(map.getAnchorPos({1, 40}), (Cell{1, 40}));
    EXPECT_EQ(map.getAnchorPos({0, 40}), (Cell{1, 39}));
    EXPECT_EQ(map.getAnchorPos({2, 40}), std::nullopt);
}

TEST_F(StructureMapTest, FunIsCountedDiscByDisc) {
    fun.setFun({5, 40}, 2, 1);
    fun.setFun({8, 40}, 2, 1);
    const auto bounds = fun.getCameraBounds();
    EXPECT_TRUE(fun.hasFun({6, 40}) && fun.hasFun({3, 40}) && fun.hasFun({10, 40}));
    EXPECT_FALSE(fun.hasFun({3, 41})) << "a disc is round";
    fun.setFun({5, 40}, 2, -1);
    EXPECT_TRUE(fun.hasFun({6, 40}));
    EXPECT_FALSE(fun.hasFun({5, 40}));
    fun.setFun({8, 40}, 2, -1);
    fun.setFun({8, 40}, 2, -1);
    fun.setFun({8, 40}, 2, 1);
    EXPECT_TRUE(fun.hasFun({8, 40})) << "a disc too many was taken away";
    EXPECT_EQ(fun.getCameraBounds(), bounds);

    fun.setFun({8, 40}, 5.5, 1);
    fun.setFun({8, 40}, 5.5, -1);
    fun.setFun({8, 40}, 2, -1);
    for (int i = 0; i < fun.getGeometry().cellCount(); ++i)
        EXPECT_FALSE(fun.hasFun(fun.getGeometry().getCellFromObjectMapIndex(i)));
}

TEST_F(StructureMapTest, TheCameraNeverGetsAnEmptyCity) {
    fun.setFun({5, 40}, 2, 1);
    fun.resetCameraBounds();
    fun.setFun({5, 40}, 2, -1);
    EXPECT_EQ(fun.getCameraBounds(), std::nullopt);
}

TEST_F(StructureMapTest, PlacesOnTheStreetAreHandedOutOnce) {
    MapController& controller = getMapController();
    const std::vector<Cell> all = controller.getFreeStreetLocations();
    ASSERT_GT(all.size(), 30u);
    const auto isFree = [&](Cell cell) {
        return std::ranges::count(controller.getFreeStreetLocations(), cell) > 0;
    };
    fun.setFun({1, 30}, 3, 1);
    controller.updateFunLocations();
    ASSERT_GT(controller.getFunLocations().size(), 2u);

    const std::vector<Cell> forProtesters = controller.getProtestersSpawnCells(2, MapController::Fun::only);
    ASSERT_EQ(forProtesters.size(), 2u);
    EXPECT_NE(forProtesters[0], forProtesters[1]);
    EXPECT_TRUE(fun.hasFun(forProtesters[0]) && fun.hasFun(forProtesters[1]));
    EXPECT_FALSE(isFree(forProtesters[0]) || isFree(forProtesters[1]));

    kind("works", "structure", {2, 2});
    const Cell taken = controller.getFreeStreetLocations().front();
    place<Structure>("works", taken);
    const auto left = static_cast<int>(controller.getFreeStreetLocations().size());
    const std::vector<Cell> others = controller.getRandomStreetLocations(quarlo::Footprint{1, 1}, left);
    EXPECT_TRUE(controller.getFreeStreetLocations().empty())
        << "what was drawn is gone, also where somebody stands";
    EXPECT_EQ(std::ranges::count(others, taken), 0);
    EXPECT_TRUE(std::ranges::any_of(others, [&](Cell cell) { return !fun.hasFun(cell); }))
        << "with fun or without";

    EXPECT_EQ(controller.getRandomStreetLocations(std::nullopt).size(), 1u);
    EXPECT_EQ(controller.getFreeStreetLocations().size(), all.size() - 1) << "collected anew";
}

TEST_F(StructureMapTest, ShowsWhatTheCameraSees) {
    quarlo::renderService().createWindow({1136, 640});
    kind("house", "building");
    const auto near = place("house", {10, 40}), far = place("house", {-15, 25});
    quarlo::cameraController().forceCameraPosition(map.getGeometry().getWorldPosFromCell({10, 40}));
    quarlo::cameraController().getCamera()->setScl(0.5);
    quarlo::cameraController().getState().setRenderBounds();
    map.enableObjectCulling();
    runFrames(2);
    EXPECT_TRUE(near->isVisible());
    EXPECT_FALSE(far->isVisible());
    ASSERT_EQ(map.getVisibleObjects().size(), 1u);

    city().removeMapObject(near);
    runFrames(1);
    EXPECT_TRUE(map.getVisibleObjects().empty());
}

TEST_F(StructureMapTest, ALightIsSeenFartherThanItsHouse) {
    quarlo::renderService().createWindow({1136, 640});
    kind("park", "structure").funCircleScale = 10;
    const auto park = place<Structure>("park", {10, 40});
    const auto lookAt = [&](Cell cell) {
        quarlo::cameraController().forceCameraPosition(map.getGeometry().getWorldPosFromCell(cell));
        runFrames(1);
        const auto& lights = map.getColoringLayer()->getProps();
        return std::ranges::any_of(lights, &pelk::Prop::isShown);
    };
    map.enableObjectCulling();
    EXPECT_TRUE(lookAt({10, 40}));
    EXPECT_TRUE(lookAt({-2, 40}));
    EXPECT_FALSE(park->isVisible());
    EXPECT_FALSE(lookAt({-20, 20})) << "the town would draw all its lights";
}

TEST_F(StructureMapTest, WhoLooksAtAFarPlaceIsNotThrownBack) {
    quarlo::CameraController& camera = quarlo::cameraController();
    fun.setFun({-15, 25}, 2, 1);
    const pelk::Rect town = *fun.getCameraBounds();
    const auto isFree = [&] { return camera.getState().getLimits().bounds != town; };
    ASSERT_FALSE(isFree());

    fun.freeCamera();
    camera.forceCameraPosition({town.xMax + 5000, town.yMax});
    fun.callCameraBack();
    runFrames(600);
    fun.setFun({-15, 25}, 2, 1);
    EXPECT_TRUE(isFree()) << "also when something is built meanwhile";
    camera.forceCameraPosition(town.center());
    runFrames(60);
    EXPECT_TRUE(isFree()) << "on the way to another far place";
    runFrames(240);
    EXPECT_FALSE(isFree());
}

}  // namespace
}  // namespace vandrel
