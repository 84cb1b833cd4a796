#include "vandrel/game/CityTest.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/player/Player.h"

namespace vandrel {
namespace {

class Selection : public CityTest {
protected:
    Selection() { kind("house", "building"); }

    /// Once all moves have ended.
    static pelk::Color colorOf(const std::shared_ptr<Structure>& house) {
        return house->getProp().getWorldColor();
    }
};

TEST_F(Selection, DimsTheChosenHouseAndAllInFrontOfIt) {
    const auto left = place("house", {-10, 40}), beforeLeft = place("house", {-8, 38});
    const auto right = place("house", {8, 50}), beforeRight = place("house", {10, 48});
    const pelk::Color white{}, chosen{0.5F, 0.5F, 0.5F, 1}, stepsBack{0.5F, 0.5F, 0.5F, 0.5F};
    struct Case {
        const char* name;
        std::shared_ptr<Structure> chosen;
        pelk::Color left, beforeLeft, right, beforeRight;
    };
    const Case cases[] = {
        {"nobody", nullptr, white, white, white, white},
        {"left", left, chosen, stepsBack, white, white},
        {"straight on to the right", right, white, white, chosen, stepsBack},
        {"nobody again", nullptr, white, white, white, white},
    };
    for (const Case& c : cases) {
        c.chosen ? getStructureSelector().select(c.chosen) : getStructureSelector().deselect();
        runFrames(60);
        EXPECT_EQ(colorOf(left), c.left) << c.name;
        EXPECT_EQ(colorOf(beforeLeft), c.beforeLeft) << c.name;
        EXPECT_EQ(colorOf(right), c.right) << c.name;
        EXPECT_EQ(colorOf(beforeRight), c.beforeRight) << c.name;
    }
}

TEST_F(Selection, ShowsWhomADecorationHelpsAlsoInFrontOfIt) {
    StructureRecord& tree = kind("tree", "improvement", {1, 1});
    tree.funRadius = 3;
    const auto chosen = place<Structure>("tree", {-10, 40});
    const auto before = place("house", {-8, 38}), beside = place("house", {-12, 40});
    getStructureSelector().select(chosen);
    runFrames(60);
    EXPECT_EQ(colorOf(beside), Building::reached);
    EXPECT_EQ(colorOf(before), (pelk::Color{0, 0.5F, 0, 0.5F}));
}

TEST_F(Selection, TellsItsScreen) {
    std::string shown;
    getStructureSelector().initSelectionController(
        {.show = [&](const auto& structure) { shown += structure->getId() + " "; },
         .hide = [&] { shown += "hidden "; }});
    const auto house = place("house", {-10, 40});
    getStructureSelector().select(house);
    getStructureSelector().select(house);
    getStructureSelector().deselect();
    getStructureSelector().deselect();
    EXPECT_EQ(shown, "house hidden ");
    getStructureSelector().initSelectionController({});
}

TEST_F(Selection, AHouseThatWaitsToBeOpenedOpensAtTheNextTap) {
    kind("villa", "building");
    getPlayer().setPermanentTrigger(PermanentTriggers::MANUAL_FINISH_CONSTRUCTION, true);
    const auto house = place("house", {-10, 40});
    house->startConstructionTimer(1, UpgradeData{.upgrade = "villa"});
    getStructureSelector().select(house);
    house->update(2);

    const auto villa = std::dynamic_pointer_cast<Building>(city().structureAt({-10, 40}));
    ASSERT_EQ(villa->getId(), "villa");
    EXPECT_FALSE(villa->isWorking());
    getStructureSelector().select(villa);
    EXPECT_TRUE(villa->isWorking());
}

}  // namespace
}  // namespace vandrel
