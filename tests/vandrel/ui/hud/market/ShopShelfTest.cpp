#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/hud/market/ShopScrollAdapter.h"

#include <string>
#include <vector>

namespace vandrel {
namespace {

using ShopShelf = GameScreensTest;

TEST_F(ShopShelf, OpensAtWhatTheMayorWantsNext) {
    const std::string lamp = "lamp_post_1_decor", band = "street_bands_decor",
                      croissant = "monument_croissant_decor", moustache = "monument_moustache_decor";
    ShopScrollAdapter shelf([](const std::string&) {});
    shelf.setElements({lamp, "unknown_decor", band, croissant, moustache});

    // In this order: a player's level and buildings stay.
    struct Case {
        const char* name;
        int level;
        double coins;
        std::vector<std::string> built;
        std::string next;
    };
    const Case cases[] = {
        {"a new mayor begins at the beginning", 1, 12000, {}, lamp},
        {"who has all that is in reach sees what is to come", 1, 12000, {lamp}, band},
        {"what is too dear can wait", 14, 30000, {}, croissant},
        {"the finest comes first, whatever was left out before", 14, 60000, {}, moustache},
        {"never twice", 14, 60000, {moustache, croissant}, band},
        {"a town that has had it all", 14, 60000, {band}, ""},
    };
    for (const Case& c : cases) {
        while (playerLevel() < c.level) player().advanceLevel();
        wallet().payCoins(wallet().getCoins());
        wallet().addCoins(c.coins);
        for (const std::string& id : c.built) techTree().addBuilt(id);
        EXPECT_EQ(shelf.findNextWish(), c.next.empty() ? std::nullopt : shelf.find(c.next)) << c.name;
    }
}

}  // namespace
}  // namespace vandrel
