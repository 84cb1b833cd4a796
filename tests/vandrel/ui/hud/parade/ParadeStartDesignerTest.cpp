#include "vandrel/ui/hud/parade/ParadeStartDesigner.h"

#include "vandrel/game/CityTest.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/floatTrade.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/hud/parade/ParadeController.h"

namespace vandrel {
namespace {

/// On a street that leads to the upper right and to the lower left. The town has its fun about the middle.
class ParadeStart : public GameScreensTest {
protected:
    struct Town : CityTest {
        using CityTest::makeRoads;
    };

    ParadeStart() : GameScreensTest(readTables(), Town::makeRoads()) {
        getMapController().getFunMap().setFun({1, 40}, 8, 1);
        tidyLineUp();
        parade().place();
    }
};

TEST_F(ParadeStart, IsWhereThePlayerLeftItAsLongAsThatIsPossible) {
    using Start = ParadeStartDesigner::Start;
    struct Case {
        const char* name;
        std::optional<Start> saved;
        Start expected;
        bool isReady;
    };
    const Case cases[] = {
        {"where a restart found it", Start{{1, 42}, 3}, {{1, 42}, 3}, true},
        {"a saved one counts once, then the last parade's", std::nullopt, {{1, 38}, 1}, true},
        {"no street leads there, so another way is proposed", Start{{1, 42}, 2}, {{1, 42}, 1}, true},
        {"the fun has gone",
         Start{{1, 25}, 3},
         {ParadeStartDesigner::DEFAULT_START_POS, ParadeStartDesigner::DEFAULT_START_DIR},
         false},
    };
    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_CHANGE_PARADE_START);
    getPlayer().setLastParadeLaunch({1, 38}, 1);
    ParadeStartDesigner& designer = *getParadeController().getParadeStartDesigner();
    for (const Case& c : cases) {
        if (c.saved) designer.setLoadData(*c.saved);
        designer.start();
        EXPECT_EQ(designer.getStartPos(), c.expected.cell) << c.name;
        EXPECT_EQ(designer.getDirection(), c.expected.direction) << c.name;
        EXPECT_EQ(designer.isReady(), c.isReady) << c.name;
        EXPECT_EQ(actionState().state, ActionStates::ParadeStartDesigner) << c.name;
        designer.stop();
        EXPECT_EQ(designer.getStartPos(), c.expected.cell) << c.name << ": the parade asks for it then";
        EXPECT_FALSE(actionState().state) << c.name;
    }
    designer.reset();
    EXPECT_FALSE(designer.isReady());
}

}  // namespace
}  // namespace vandrel
