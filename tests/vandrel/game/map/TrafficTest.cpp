#include "vandrel/game/CityTest.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/peeps/CarController.h"
#include "vandrel/game/map/peeps/PeepController.h"
#include "vandrel/game/map/rightOfWay.h"
#include "vandrel/game/map/structures/City.h"

#include <algorithm>
#include <cmath>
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
            const auto home = StructureFactory(mapController().getMap()).create("small_living_house_b_1");
            city().addMapObject(home, place);
        }
        mapController().updateFunLocations();
        city().countStats();
        peepController().updateVisitableBuildingsList();
    }

    void live(int seconds) {
        constexpr int framesPerSecond = 20;
        for (int frame = 0; frame < seconds * framesPerSecond; ++frame) {
            if (frame % 10 == 0) carController().update(0.5);
            if (frame % 4 == 0) peepController().update();
            const auto units = mapController().getUnits();
            for (const auto& unit : units) unit->update(1.0 / framesPerSecond);
            for (const auto& car : carController().getCars()) look(*car);
        }
    }

    /// What nobody wants to see on the streets.
    void look(const Car& car) {
        const Way own = *car.getWay();
        const auto touches = [&own](const Way& other, double bothWidths) {
            const pelk::Vec2 apart = own.from - other.from;
            return std::abs(apart.x) < own.half.x + bothWidths && std::abs(apart.y) < own.half.y + bothWidths;
        };
        for (const auto& unit : mapController().getUnits()) {
            const auto other = unit->getWay();
            if (unit.get() == &car || !other) continue;
            if (other->isOnFoot) {
                _peopleUnderCars += touches(*other, 0);
                _crossings += !mapController().getMap().canWalkOn(cellOf(own)) &&
                              mapController().getMap().getObjectGridValue(cellOf(*other)) ==
                                  StructureMap::TILE::ZebraStrip;
            } else {
                _dents += touches(*other, 0.1);
            }
        }
        const bool hasFun = mapController().getFunMap().hasFun(car.getPosition());
        if (car.isActive()) {
            _fading.erase(&car);
        } else if (_fading.insert(&car).second) {
            _gaveUp += hasFun;
        }
    }
    static Cell cellOf(const Way& way) {
        return {static_cast<int>(std::floor(way.from.x)), static_cast<int>(std::floor(way.from.y))};
    }

    Game game{readTables(), makeBlock()};
    int _crossings = 0, _peopleUnderCars = 0, _dents = 0, _gaveUp = 0;
    std::set<const Car*> _fading;
};

TEST_F(TrafficTest, FlowsForMinutesAndHurtsNobody) {
    quarlo::randomSource().seed(5);
    mapController().getFunMap().setFun({0, 60}, 16, 1);
    buildHomes();
    const auto expectBusyStreets = [](const char* when) {
        const auto& cars = carController().getCars();
        const auto target = static_cast<std::size_t>(carController().getCarTarget());
        ASSERT_GT(target, 4u) << when;
        EXPECT_LE(cars.size(), target) << when;
        EXPECT_GE(cars.size(), target - 2) << when;
        // Only those that the city knows are there to be met.
        const auto& units = mapController().getUnits();
        const auto onStreets = std::ranges::count_if(
            units, [](const auto& unit) { return dynamic_cast<const Car*>(unit.get()) != nullptr; });
        EXPECT_EQ(static_cast<std::size_t>(onStreets), cars.size()) << when;
    };

    live(600);
    expectBusyStreets("after ten minutes");
    EXPECT_GT(_crossings, 100) << "people do cross the streets";
    EXPECT_EQ(_peopleUnderCars, 0);
    EXPECT_EQ(_dents, 0);
    EXPECT_LE(_gaveUp, 1) << "cars leave where the fun ends; few are ever stuck among people and cars";

    gameController().clearMap();
    EXPECT_EQ(mapController().getUnits().size(), 0u);
    buildHomes();
    live(60);
    expectBusyStreets("in the next city");
}

TEST(RightOfWay, IsTakenByWhoeverMovesAlready) {
    const pelk::Vec2 along{0.6, 0.3}, across{0.3, 0.6};
    struct Case {
        const char* name;
        Way way, taken;
        bool collide;
    };
    const Case cases[] = {
        {"behind one that drives ahead", {{0, 0}, {1, 0}, 1, along}, {{2, 0}, {3, 0}, 1, along}, false},
        {"behind one that stands", {{0, 0}, {1, 0}, 1, along}, {{2, 0}, {2, 0}, 0, along}, true},
        {"past one on the other side", {{0, 0}, {1, 0}, 1, along}, {{2, 1}, {0, 1}, 1, along}, false},
        {"through one that comes along", {{0, 0}, {2, 0}, 1, along}, {{2, 0}, {0, 0}, 1, along}, true},
        {"into a crossing that another one leaves later",
         {{0, 0}, {1, 0}, 0.3, along},
         {{1, 2}, {1, 0}, 2, across},
         true},
        {"behind one that has crossed", {{0, 0}, {1, 0}, 0.3, along}, {{1, 1.2}, {1, 3}, 1, across}, false},
        {"away from one that touches", {{0, 0}, {-1, 0}, 1, along}, {{1, 0}, {1, 0}, 0, along}, false},
        {"on, into one that touches", {{0, 0}, {1, 0}, 1, along}, {{1, 0}, {2, 0}, 1, along}, true},
        {"to a place that is taken", {{0, 0}, {0, 0}, 0, along}, {{0, 0}, {1, 0}, 1, along}, true},
    };
    for (const Case& c : cases) EXPECT_EQ(collide(c.way, c.taken), c.collide) << c.name;
}

}  // namespace
}  // namespace vandrel
