#include "vandrel/game/CityTest.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/hud/cheatPanel.h"

namespace vandrel {
namespace {

using CheatPanel = CityTest;

TEST_F(CheatPanel, GivesWhatTakesWeeksToEarn) {
    kind("hut", "venue").upgrades = {"palace"};
    kind("palace", "venue").funCapacity = 500;
    constexpr Cell cell{-6, 40};
    place("hut", cell);
    const int level = playerLevel(), builders = crew().getBuilders().free;
    while (getPlayer().getStamina() > 0) getPlayer().useStamina();

    const auto press = [](const char* title) {
        for (const Message::Button& button : cheatPanel().buttons) {
            if (button.title.get() == title) return void(button.onPress());
        }
        FAIL() << title;
    };
    for (const char* title : {"Gems", "Coins", "Stamina", "Keys", "Mission", "Upgrades", "Fun"}) press(title);

    EXPECT_GE(wallet().getPremium(), 1000);
    EXPECT_GE(wallet().getCoins(), 100000);
    EXPECT_EQ(getPlayer().getStamina(), getPlayer().getMaxStamina());
    EXPECT_EQ(wallet().getKeys().size(), tables().keys.size());
    EXPECT_EQ(playerLevel(), level + 1);
    const auto palace = std::dynamic_pointer_cast<Building>(city().structureAt(cell));
    ASSERT_TRUE(palace);
    EXPECT_EQ(palace->getId(), "palace");
    EXPECT_TRUE(palace->isFunFull());
    EXPECT_EQ(crew().getBuilders().free, builders);
}

}  // namespace
}  // namespace vandrel
