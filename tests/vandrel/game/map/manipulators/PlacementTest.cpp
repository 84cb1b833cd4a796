#include "vandrel/game/CityTest.h"
#include "vandrel/game/map/structures/Improvement.h"

#include <map>

namespace vandrel {
namespace {

using quarlo::Touch;

class Placement : public CityTest {
protected:
    static constexpr Cell begin{-6, 40};

    Placement() {
        quarlo::DrawableDescription& look =
            kind("lamp", "improvement", {1, 1}).variations.front().front().look;
        look.layers = {{.kind = quarlo::ImageLayer{"lamp.png", {60, 60}, {}}}};
    }

    /// true when the finger is left to the camera.
    bool touch(Touch::Type phase, int finger, Cell cell) {
        const StructureMap& map = getMapController().getMap();
        const pelk::Vec2 place =
            map.getObjectLayer()->worldToWnd(map.getGeometry().getWorldPosFromCell(cell));
        if (phase == Touch::Type::down) fingers[finger] = std::make_shared<Touch>(finger, place);
        fingers[finger]->update({.phase = phase, .finger = finger, .position = place});
        fingers[finger]->setDismissed(phase == Touch::Type::up);
        return !getStructureBuyer().handleTouch(fingers[finger]);
    }

    std::map<int, std::shared_ptr<Touch>> fingers;
};

TEST_F(Placement, FollowsTheFingerThatTookIt) {
    using enum pelk::TouchPhase;
    struct Case {
        const char* name;
        std::function<void()> play;
        Cell end;
    };
    const Case cases[] = {
        {"one finger",
         [&] {
             touch(down, 0, begin);
             touch(move, 0, {-6, 44});
             touch(up, 0, {-6, 44});
             touch(move, 0, {-6, 50});
         },
         {-6, 44}},
        {"from far away", [&] { touch(down, 0, {-6, 50}), touch(move, 0, {-6, 44}); }, begin},
        {"a hand that rests on the screen",
         [&] {
             touch(down, 0, begin);
             touch(move, 0, {-6, 44});
             EXPECT_FALSE(touch(down, 1, {-12, 50}));
             touch(move, 1, {-12, 52});
             touch(up, 1, {-12, 52});
             touch(move, 0, {-6, 46});
         },
         {-6, 46}},
        {"two fingers that land on it zoom",
         [&] {
             EXPECT_TRUE(touch(down, 0, begin));
             EXPECT_TRUE(touch(down, 1, begin));
         },
         begin},
        {"a popup kept the lift of the first finger",
         [&] {
             touch(down, 0, begin);
             touch(move, 0, {-6, 44});
             fingers[0]->setDismissed(true);
             touch(down, 1, {-12, 50});
             touch(move, 1, {-12, 54});
         },
         {-6, 44}},
    };
    for (const Case& c : cases) {
        ASSERT_TRUE(getStructureBuyer().start("lamp"));
        getStructureBuyer().setPosition(begin);
        c.play();
        EXPECT_EQ(getStructureBuyer().getStructure()->getCellPos(), c.end) << c.name;
        getStructureBuyer().abort();
    }
}

TEST_F(Placement, StaysAtTheFingerThatTakesItOutOfTheShop) {
    kind("fence", "improvement", {4, 1});
    touch(Touch::Type::down, 0, begin);
    ASSERT_TRUE(getStructureBuyer().start("fence", {.finger = fingers[0]}));
    const Cell taken = getStructureBuyer().getStructure()->getCellPos();
    touch(Touch::Type::move, 0, begin);
    EXPECT_EQ(getStructureBuyer().getStructure()->getCellPos(), taken);
    touch(Touch::Type::move, 0, begin + Cell{0, 5});
    EXPECT_EQ(getStructureBuyer().getStructure()->getCellPos(), (taken + Cell{0, 5}));
    getStructureBuyer().abort();
}

TEST_F(Placement, TurnsToTheStreetWhereverItComesFrom) {
    StructureRecord& stand = kind("stand", "improvement", {1, 1});
    stand.stand = true;
    stand.variations = {{{.size = {1, 1}}, {.size = {1, 1}}}};
    // The street lies on x 0 and 1; along its edge a stand comes from a cell above the next one.
    ASSERT_TRUE(getStructureBuyer().start("stand"));
    for (const int y : {41, 40, 39}) {
        getStructureBuyer().setPosition({2, y});  // without fun it may stand nowhere
        EXPECT_EQ(getStructureBuyer().getStructure()->getRotation(), 1) << y;
    }
    getStructureBuyer().abort();
}

TEST_F(Placement, GivesBackTheGroundAsItIsNow) {
    const StructureMap& map = getMapController().getMap();
    const auto isShownAsItIs = [&] { return map.getShownValue(begin) == map.getObjectGridValue(begin); };
    kind("shed", "improvement", {1, 1});
    const auto shed = place<Improvement>("shed", begin);
    ASSERT_TRUE(getStructureBuyer().start("lamp"));
    getStructureBuyer().setPosition(begin);
    EXPECT_FALSE(isShownAsItIs());
    city().removeMapObject(shed);
    getStructureBuyer().abort();
    EXPECT_TRUE(isShownAsItIs());
}

TEST_F(Placement, TurnsOnlyWhatIsBeingPlaced) {
    EXPECT_FALSE(getStructureBuyer().rotate());
    EXPECT_FALSE(getStructureBuyer().offset(2));
    ASSERT_TRUE(getStructureBuyer().start("lamp"));
    getStructureBuyer().setPosition(begin);
    EXPECT_TRUE(getStructureBuyer().rotate());
    EXPECT_TRUE(getStructureBuyer().offset(2));
    const auto lamp = std::dynamic_pointer_cast<Improvement>(getStructureBuyer().getStructure());
    ASSERT_NE(lamp, nullptr);
    EXPECT_EQ(lamp->serialize()["offsetId"], 2);
    EXPECT_EQ(lamp->getCellPos(), begin);
    getStructureBuyer().abort();
}

}  // namespace
}  // namespace vandrel
