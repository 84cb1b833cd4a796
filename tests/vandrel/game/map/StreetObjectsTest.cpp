#include "vandrel/game/CityTest.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/street/KeyController.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/street/ProtestersController.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"

namespace vandrel {
namespace {

class StreetObjectsTest : public CityTest {};

TEST_F(StreetObjectsTest, KeysAreLaidOnceHoweverOftenACityIsLoaded) {
    mapController().collectStreetLocations();
    keyController().attemptSpawnRandomKeys();
    EXPECT_TRUE(keyController().getKeys().empty()) << "the tutorial has not allowed them yet";

    // The server's copy of the same player is further.
    const pelk::Json copy{{"permanentTriggers", {{PermanentTriggers::CAN_SPAWN_KEYS, true}}}};
    player().deserialize(quarlo::SavedRecord(copy));
    keyController().clear();
    mapController().collectStreetLocations();
    keyController().attemptSpawnRandomKeys();
    const std::size_t keys = keyController().getKeys().size();
    EXPECT_GT(keys, 0u);
    EXPECT_LE(keys, static_cast<std::size_t>(keyController().getTotalKeysForPlayerLevel()));
    player().setPermanentTrigger(PermanentTriggers::CAN_SPAWN_KEYS, true);
    EXPECT_EQ(keyController().getKeys().size(), keys) << "the first load no longer waits";
}

TEST_F(StreetObjectsTest, HousesComeBackWhenTheGroupBehindThemHasGone) {
    tablesToChange().protesters.levelGate = playerLevel();
    kind("house", "building");
    const auto house = place("house", {4, 38});
    const auto group = protestersController().createProtesters({1, 40});
    ASSERT_TRUE(group);
    parade().getVisibilityHandler().revealObjectAt(group->getCellPos(), group);
    ASSERT_TRUE(house->isObstructing());
    EXPECT_TRUE(group->damage(group->getHealth()));
    EXPECT_FALSE(house->isObstructing());
    EXPECT_TRUE(protestersController().getProtesters().empty());
}

}  // namespace
}  // namespace vandrel
