#include "vandrel/game/CityTest.h"

#include "quarlo/map/camera/CameraController.h"
#include "vandrel/game/map/MapUnit.h"
#include "vandrel/game/map/structures/City.h"

#include <algorithm>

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

    StructureMap& map = mapController().getMap();
    FunMap& fun = mapController().getFunMap();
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

TEST_F(StructureMapTest, PeoplePassBehindStands) {
    struct Walker : MapUnit {
        using MapUnit::MapUnit, MapUnit::updateZOrder;
    };
    const auto stand = decoration("stand", true);
    city().addMapObject(stand, Cell{2, 40});
    map.recalculateZOrder(quarlo::Slicing::off);
    const auto walker = std::make_shared<Walker>(map);
    const auto depthAt = [&](double beforeMiddle) {
        walker->getProp().setLoc(map.getGeometry().centerOf({2, 40}) - pelk::Vec2{0, beforeMiddle});
        walker->updateZOrder();
        return walker->getPriority();
    };
    EXPECT_LT(depthAt(-50), stand->getPriority());
    EXPECT_LT(depthAt(50), stand->getPriority()) << "not over its front";
    EXPECT_GT(depthAt(70), stand->getPriority()) << "past it";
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
        EXPECT_FALSE(fun.hasFun(fun.getGeometry().cellAt(i)));
}

TEST_F(StructureMapTest, TheCameraNeverGetsAnEmptyCity) {
    fun.setFun({5, 40}, 2, 1);
    fun.resetCameraBounds();
    fun.setFun({5, 40}, 2, -1);
    EXPECT_EQ(fun.getCameraBounds(), std::nullopt);
}

TEST_F(StructureMapTest, PlacesOnTheStreetAreHandedOutOnce) {
    MapController& controller = mapController();
    ASSERT_GT(controller.getFreeStreetLocations().size(), 30u);
    fun.setFun({1, 30}, 3, 1);
    controller.updateFunLocations();
    const std::size_t withFun = controller.getFunLocations().size();
    ASSERT_GT(withFun, 2u);

    std::vector<Cell> picked = controller.getProtestersSpawnCells(2, MapController::Fun::only);
    EXPECT_EQ(picked.size(), 2u);
    for (const Cell cell : controller.getRandomStreetLocations(std::nullopt, static_cast<int>(withFun) - 2))
        picked.push_back(cell);
    EXPECT_EQ(picked.size(), withFun);
    EXPECT_TRUE(std::all_of(picked.begin(), picked.end(), [&](Cell cell) { return fun.hasFun(cell); }))
        << "the others may be shut";
    for (std::size_t i = 0; i < picked.size(); ++i)
        EXPECT_EQ(std::count(picked.begin(), picked.end(), picked[i]), 1)
            << picked[i].x << " " << picked[i].y;
    const std::vector<Cell> again = controller.getRandomStreetLocations(std::nullopt);
    ASSERT_EQ(again.size(), 1u) << "collected anew";
    EXPECT_TRUE(fun.hasFun(again[0]));
}

TEST_F(StructureMapTest, ShowsWhatTheCameraSees) {
    quarlo::renderService().createWindow({1136, 640});
    kind("house", "building");
    const auto near = place("house", {10, 40}), far = place("house", {-15, 25});
    quarlo::cameraController().forceCameraPosition(map.getGeometry().centerOf({10, 40}));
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

}  // namespace
}  // namespace vandrel
