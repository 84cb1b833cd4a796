#include "vandrel/game/CityTest.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/MapUnits.h"
#include "vandrel/game/map/peeps/CarController.h"
#include "vandrel/game/map/peeps/PeepController.h"
#include "vandrel/game/map/structures/City.h"

#include <algorithm>
#include <memory>
#include <set>

namespace vandrel {
namespace {

/// Streets around a block, with two crossings, and one that leads out of the part of the town that has fun.
quarlo::TiledMap makeBlock() {
    constexpr int side = 60;
    quarlo::TiledMap::Layer codes{
        .kind = quarlo::TiledMap::Layer::Kind::tiles, .name = "Tiles", .width = side, .height = side};
    for (int i = 0; i < side * side; ++i) {
        const int x = i % side - side / 2, y = 3 * side / 2 - 1 - i / side;
        const bool onRing =
            (x >= -10 && x <= 9 && y >= 50 && y <= 69) && !(x >= -8 && x <= 7 && y >= 52 && y <= 67);
        const bool leadsOut = (y == 58 || y == 59) && x > 7;
        const bool crosses = (x < -8 && (y == 56 || y == 57)) || (y < 52 && (x == -2 || x == -1));
        codes.tiles.push_back(!onRing && !leadsOut ? StructureMap::TILE::Open
                              : crosses            ? StructureMap::TILE::ZebraStrip
                                                   : StructureMap::TILE::Street);
    }
    return {.isometric = true, .width = side, .height = side, .tileSize = {184, 124}, .layers = {codes}};
}

class TrafficTest : public quarlo::FrameworkTest {
protected:
    /// Homes on both sides of the streets, so that people have to cross them.
    static void buildHomes() {
        for (const Cell place : {Cell{-5, 55}, Cell{-2, 55}, Cell{1, 55}, Cell{-12, 56}, Cell{-2, 47}}) {
            const auto home = StructureFactory(getMapController().getMap()).create("small_living_house_b_1");
            city().addMapObject(home, place);
        }
        getMapController().updateFunLocations();
        city().countStats();
        getPeepController().updateVisitableBuildingsList();
    }

    void live(int seconds) {
        constexpr int framesPerSecond = 20;
        for (int frame = 0; frame < seconds * framesPerSecond; ++frame) {
            if (frame % 10 == 0) getCarController().update(0.5);
            if (frame % 4 == 0) getPeepController().update();
            mapUnits().updateUnits(1.0 / framesPerSecond);
            expectOrderOnTheLanes();
            for (const auto& unit : mapUnits().getUnits()) {
                const Cell cell =
                    getMapController().getMap().getGeometry().getCellPosFromWorld(unit->getProp().getLoc());
                _peopleOnCrossings +=
                    std::dynamic_pointer_cast<Peep>(unit) &&
                    getMapController().getMap().getObjectGridValue(cell) == StructureMap::TILE::ZebraStrip;
            }
        }
    }

    /// Who is registered drives, and who drives is registered at his place.
    static void expectOrderOnTheLanes() {
        const auto& cars = getCarController().getCars();
        std::size_t registered = 0;
        for (const auto& lane : getCarController().getCarLocations()) {
            for (const auto& [index, car] : lane) {
                ++registered;
                ASSERT_TRUE(std::ranges::count(cars, car, &std::shared_ptr<Car>::get)) << "it has gone";
                ASSERT_TRUE(car->isActive());
                ASSERT_EQ(
                    getMapController().getMap().getGeometry().getObjectMapIndexFromCell(car->getPosition()),
                    index);
            }
        }
        ASSERT_LE(registered, cars.size());
    }

    Game game{readTables(), makeBlock()};
    int _peopleOnCrossings = 0;
};

TEST_F(TrafficTest, FlowsForMinutes) {
    quarlo::randomSource().seed(5);
    getMapController().getFunMap().setFun({0, 60}, 16, 1);
    buildHomes();
    const auto expectBusyStreets = [](const char* when) {
        const auto& cars = getCarController().getCars();
        const auto target = static_cast<std::size_t>(getCarController().getCarTarget());
        ASSERT_GT(target, 4u) << when;
        EXPECT_LE(cars.size(), target) << when;
        EXPECT_GE(cars.size(), target / 2) << when;
        // Only those that the city knows are there to be met.
        const auto& units = mapUnits().getUnits();
        const auto onStreets = std::ranges::count_if(
            units, [](const auto& unit) { return dynamic_cast<const Car*>(unit.get()) != nullptr; });
        EXPECT_EQ(static_cast<std::size_t>(onStreets), cars.size()) << when;
    };

    live(600);
    expectBusyStreets("after ten minutes");
    EXPECT_GT(_peopleOnCrossings, 100) << "people do cross the streets";

    gameController().clearMap();
    EXPECT_EQ(mapUnits().getUnits().size(), 0u);
    buildHomes();
    live(60);
    expectBusyStreets("in the next city");
}

TEST_F(TrafficTest, ASmallTownSeesMoreCarsThanDriveThere) {
    tablesToChange().misc.carsPerResidence = 0.6;
    getMapController().getFunMap().setFun({0, 60}, 16, 1);
    buildHomes();
    std::set<std::shared_ptr<Car>> seen;
    for (int i = 0; i < 300; ++i) {
        live(1);
        for (const auto& car : getCarController().getCars()) seen.insert(car);
    }
    EXPECT_EQ(getCarController().getCarTarget(), 3);
    EXPECT_GT(seen.size(), 8u);
}

TEST_F(TrafficTest, OneCarIsEnoughForAPlaceOnALane) {
    getMapController().getFunMap().setFun({0, 60}, 16, 1);
    StructureMap& map = getMapController().getMap();
    // The street on the lower right runs along y, on x 8 and 9.
    constexpr Cell place{9, 60};
    struct Case {
        const char* name;
        Cell cell;
        int direction;
        bool fits;
    };
    const Case cases[] = {
        {"on the same place", place, 1, false},
        {"close behind", {9, 59}, 1, false},
        {"two cells behind", {9, 58}, 1, true},
        {"on its lane, across", place, 2, false},
        {"on the other side of the road", place, 3, true},
    };
    for (const Case& c : cases) {
        const auto first = std::make_shared<Car>(map), second = std::make_shared<Car>(map);
        ASSERT_TRUE(first->spawn(place, 1)) << c.name;
        EXPECT_EQ(second->spawn(c.cell, c.direction), c.fits) << c.name;
        first->destroy();
        EXPECT_EQ(getCarController().getCarOnLocation(place, 1), nullptr) << c.name;
        second->destroy();
    }
}

TEST_F(TrafficTest, WhoPassesATreeIsSeenBeforeOrBehindIt) {
    struct Walker : MapUnit {
        using MapUnit::MapUnit;
        using MapUnit::updateZOrder;
    };
    StructureMap& map = getMapController().getMap();
    const auto tree = StructureFactory(map).create("trees_1_decor");
    constexpr Cell place{0, 60};
    city().addMapObject(tree, place);
    map.recalculateZOrder(quarlo::Slicing::off);

    const pelk::Vec2 foot = map.getGeometry().getWorldPosFromCell(place);
    struct Case {
        const char* name;
        pelk::Vec2 fromFoot;
        bool isBehind;
    };
    const Case cases[] = {
        {"behind the trunk", {0, 50}, true},
        {"on the next cell behind", {0, 80}, true},
        {"before the trunk", {0, -20}, false},
        {"on the next cell before", {0, -80}, false},
    };
    Walker walker(map);
    walker.loadConfig("peep", {});
    for (const Case& c : cases) {
        walker.getProp().setLoc(foot + c.fromFoot);
        walker.updateZOrder();
        EXPECT_EQ(walker.getPriority() < tree->getPriority(), c.isBehind) << c.name;
    }
    walker.destroy();
}

TEST_F(TrafficTest, WhoHasAPartInAParadeStaysInSightAndKeepsItsTime) {
    StructureMap& map = getMapController().getMap();
    struct Case {
        const char* name;
        std::string role;
        float alpha;
    };
    const Case cases[] = {{"a resident fades where no fun is", "", 0}, {"the mayor doesn't", "mayor", 1}};
    for (const Case& c : cases) {
        const auto peep = std::make_shared<Peep>(map, Peep::Kind::friendly, PeepLook());
        peep->setSpecial(c.role);
        peep->setOverrideMovementSpeed(0.5);
        peep->getProp().setLoc(map.getGeometry().getWorldPosFromCell({0, 60}));
        peep->setTargetCell({0, 61});
        for (int frame = 0; frame < 30; ++frame) peep->update(0.05);
        EXPECT_EQ(peep->getProp().getColor().a, c.alpha) << c.name;
        EXPECT_TRUE(peep->isIdle()) << c.name << ": each step takes half a second";
        peep->destroy();
    }
}

}  // namespace
}  // namespace vandrel
