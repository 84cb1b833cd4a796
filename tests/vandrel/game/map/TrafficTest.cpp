#include "vandrel/game/CityTest.h"
#include "vandrel/game/map/CarController.h"

#include <algorithm>
#include <set>

namespace vandrel {
namespace {

/// Streets around a block, and one that leads out of the part of the town that has fun.
quarlo::TiledMap makeBlock() {
    constexpr int side = 60;
    quarlo::TiledMap::Layer codes{
        .kind = quarlo::TiledMap::Layer::Kind::tiles, .name = "Tiles", .width = side, .height = side};
    for (int i = 0; i < side * side; ++i) {
        const int x = i % side - side / 2, y = 3 * side / 2 - 1 - i / side;
        const bool onRing =
            (x >= -10 && x <= 9 && y >= 50 && y <= 69) && !(x >= -8 && x <= 7 && y >= 52 && y <= 67);
        const bool leadsOut = (y == 58 || y == 59) && x > 7;
        codes.tiles.push_back(onRing || leadsOut ? StructureMap::TILE::Street : StructureMap::TILE::Open);
    }
    return {.isometric = true, .width = side, .height = side, .tileSize = {184, 124}, .layers = {codes}};
}

class TrafficTest : public quarlo::FrameworkTest {
protected:
    struct Town : CityTest {
        using CityTest::readTables;
    };

    /// Every place on the map under which a car is registered.
    [[nodiscard]] std::set<const Car*> findRegistered() const {
        std::set<const Car*> found;
        const quarlo::MapGeometry& geometry = mapController().getMap().getGeometry();
        for (int index = 0; index < geometry.cellCount(); ++index) {
            for (const int lane : {1, 3}) {
                if (const Car* car = carController().getCarOnLocation(geometry.cellAt(index), lane))
                    found.insert(car);
            }
        }
        return found;
    }

    static void buildHomes() {
        for (int i = 0; i < 4; ++i) {
            const auto home = StructureFactory(mapController().getMap()).create("small_living_house_b_1");
            gameController().addMapObject(home, Cell{-5 + 3 * i, 55});
        }
        mapController().updateFunLocations();
        gameController().countStats();
    }

    Game game{Town::readTables(), makeBlock()};
};

TEST_F(TrafficTest, NeverLocksAndLeavesNoCarBehind) {
    quarlo::randomSource().seed(5);
    mapController().getFunMap().setFun({0, 60}, 16, 1);
    buildHomes();

    std::size_t most = 0;
    std::set<std::pair<double, double>> places;
    const auto drive = [&](int seconds) {
        for (int frame = 0; frame < seconds * 20; ++frame) {
            if (frame % 10 == 0) carController().update(0.5);
            for (const auto& unit :
                 std::vector(gameController().getUnits().begin(), gameController().getUnits().end())) {
                unit->update(0.05);
            }
            most = std::max(most, carController().getCars().size());
        }
    };
    drive(600);
    const int target = carController().getCarTarget();
    ASSERT_GT(target, 2);
    EXPECT_LE(most, static_cast<std::size_t>(target));
    EXPECT_GE(static_cast<int>(carController().getCars().size()), target / 2);
    for (const auto& car : carController().getCars()) places.emplace(car->getGoal().x, car->getGoal().y);
    drive(3);
    const auto moved = std::ranges::count_if(carController().getCars(), [&](const auto& car) {
        return !places.contains({car->getGoal().x, car->getGoal().y});
    });
    EXPECT_GT(moved, 0) << "somebody gets ahead";

    std::set<const Car*> alive;
    for (const auto& car : carController().getCars()) alive.insert(car.get());
    EXPECT_TRUE(std::ranges::includes(alive, findRegistered()));

    gameController().clearMap();
    EXPECT_TRUE(findRegistered().empty());
    EXPECT_EQ(gameController().getUnits().size(), 0u);
    buildHomes();
    drive(120);
    EXPECT_GE(static_cast<int>(carController().getCars().size()), target / 2)
        << "the streets of the next city are as busy";
}

}  // namespace
}  // namespace vandrel
