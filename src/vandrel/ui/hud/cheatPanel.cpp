#include "vandrel/ui/hud/cheatPanel.h"

#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/manipulators/StructureUpgrader.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/LevelUps.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"

namespace vandrel {
namespace {

void giveKeys() {
    for (const KeyRecord& key : tables().keys) wallet().addKey(key.id);
}

void winMission() {
    getBook().onMissionComplete(playerLevel(), {});
    levelUps().dequeueLevelupPopup();
}

void fillWithFun() {
    const auto structures = city().getMapObjects();  // fun may turn one into another
    for (const auto& structure : structures) {
        const auto building = std::dynamic_pointer_cast<Building>(structure);
        if (building) building->addFun(building->getFun().maximum);
    }
}

void upgradeBuildings() {
    const auto structures = city().getMapObjects();  // each upgrade replaces one of them
    for (const auto& structure : structures) {
        if (structure->isConstructing() || structure->getUpgrades().empty()) continue;
        if (!crew().canUseBuilders()) return;
        crew().reserveBuilder();
        getStructureUpgrader().finishUpgrade({.upgrade = structure->getUpgrades().front()}, structure,
                                             Opening::atOnce);
    }
}

}  // namespace

Message cheatPanel() {
    return {.title = "Cheat Panel",
            .text = "What does the town need?",
            .buttons = {{.title = "Gems", .onPress = [] { wallet().addPremium(1000); }},
                        {.title = "Coins", .onPress = [] { wallet().addCoins(100000); }},
                        {.title = "Stamina", .onPress = [] { getPlayer().fillStamina(); }},
                        {.title = "Keys", .onPress = giveKeys},
                        {.title = "Mission", .onPress = winMission},
                        {.title = "Fun", .onPress = fillWithFun},
                        {.title = "Upgrades", .onPress = upgradeBuildings}}};
}

}  // namespace vandrel
