#include "vandrel/game/CityTest.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/street/KeyController.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/street/ProtestersController.h"
#include "vandrel/game/map/street/RoadblockController.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/street/RoadworksController.h"
#include "vandrel/game/map/street/TargetController.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

namespace vandrel {
namespace {

class StreetObjectsTest : public CityTest {};

TEST_F(StreetObjectsTest, KeysAreLaidOnceHoweverOftenACityIsLoaded) {
    getMapController().collectStreetLocations();
    getKeyController().attemptSpawnRandomKeys();
    EXPECT_TRUE(getKeyController().getKeys().empty()) << "the tutorial has not allowed them yet";

    // The server's copy of the same player is further.
    const pelk::Json copy{{"permanentTriggers", {{PermanentTriggers::CAN_SPAWN_KEYS, true}}}};
    getPlayer().deserialize(quarlo::SavedRecord(copy));
    getKeyController().clear();
    getMapController().collectStreetLocations();
    getKeyController().attemptSpawnRandomKeys();
    const std::size_t keys = getKeyController().getKeys().size();
    EXPECT_GT(keys, 0u);
    EXPECT_LE(keys, static_cast<std::size_t>(getKeyController().getTotalKeysForPlayerLevel()));
    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_SPAWN_KEYS, true);
    EXPECT_EQ(getKeyController().getKeys().size(), keys) << "the first load no longer waits";
}

TEST_F(StreetObjectsTest, HousesComeBackWhenTheGroupBehindThemHasGone) {
    tablesToChange().protesters.levelGate = playerLevel();
    kind("house", "building");
    const auto house = place("house", {4, 38});
    const auto group = getProtestersController().createProtesters({1, 40});
    ASSERT_TRUE(group);
    parade().getVisibilityHandler().revealObjectAt(group->getCellPos(), group);
    ASSERT_TRUE(house->isObstructing());
    EXPECT_TRUE(group->damage(group->getHealth()));
    EXPECT_FALSE(house->isObstructing());
    EXPECT_TRUE(getProtestersController().getProtesters().empty());
}

TEST_F(StreetObjectsTest, WhoeverPointsAtThemFindsTheFirst) {
    tablesToChange().protesters.levelGate = tablesToChange().roadworks.levelGate = playerLevel();
    for (const char* what : {"protesters", "roadworks", "houses"})
        EXPECT_FALSE(TargetController::getPosForTarget(what)) << what;

    std::vector<const void*> appeared;
    quarlo::events().listen<AppearedProtesters>([&](const AppearedProtesters& event) {
        appeared.push_back(&event.controller);
        return quarlo::Events::Then::listenOn;
    });
    quarlo::events().listen<AppearedRoadworks>([&](const AppearedRoadworks& event) {
        appeared.push_back(&event.controller);
        return quarlo::Events::Then::listenOn;
    });
    const auto works = std::make_shared<Roadworks>(getRoadworksController().getLayer());
    ASSERT_TRUE(getRoadworksController().addRoadworks(works, {1, 50}));
    ASSERT_TRUE(getProtestersController().createProtesters({1, 40}));
    ASSERT_TRUE(getProtestersController().createProtesters({1, 30}));
    const void* const expected[] = {&getRoadworksController(), &getProtestersController(),
                                    &getProtestersController()};
    EXPECT_TRUE(std::ranges::equal(appeared, expected));

    const auto group = TargetController::getPosForTarget("protesters");
    ASSERT_TRUE(group);
    EXPECT_EQ(group->cell, (Cell{1, 40}));
    EXPECT_EQ(getMapController().getMap().getGeometry().getCellPosFromWorld(group->world), group->cell);
    getRoadworksController().removeRoadworks(*works);
    EXPECT_FALSE(TargetController::getPosForTarget("roadworks"));
}

TEST_F(StreetObjectsTest, RoadblocksKeepAParadeNearTheFun) {
    MapController& map = getMapController();
    tablesToChange().misc.roadBlockDistance = 0;
    tablesToChange().misc.roadBlockMinDistance = 6;
    map.getFunMap().setFun({1, 40}, 4, 1);
    map.collectStreetLocations();
    const std::size_t free = map.getFreeStreetLocations().size();

    RoadblockController roadblocks;
    for (int parade = 1; parade <= 2; ++parade) {
        roadblocks.createRoadblocks();
        std::vector<Cell> closed;
        for (const auto& block : map.getRoadblocks()) closed.push_back(block->getCellPos());
        EXPECT_EQ(closed, (std::vector<Cell>{{1, 30}, {1, 50}})) << parade;
        roadblocks.clearRoadblocks();
        EXPECT_TRUE(map.getRoadblocks().empty());
        EXPECT_EQ(map.getFreeStreetLocations().size(), free) << parade;
    }
}

TEST_F(StreetObjectsTest, AParadeTakesTheKeysAroundItsCell) {
    struct Counter : KeyCollector {
        void collectedKey(const std::string& kind) override { kinds.push_back(kind); }
        std::vector<std::string> kinds;
    } parade;
    const KeyRecord& kind = *tables().keys.begin();
    for (const Cell cell : {Cell{1, 40}, Cell{0, 41}, Cell{1, 45}})
        ASSERT_TRUE(getKeyController().addKey(getKeyController().createKey(kind), cell));
    getKeyController().checkVisitedKeyLocation({1, 41}, parade);
    EXPECT_EQ(parade.kinds, (std::vector<std::string>{kind.id, kind.id}));
    EXPECT_EQ(wallet().getKeys()[kind.id], 2);
    ASSERT_EQ(getKeyController().getKeys().size(), 1u);
    EXPECT_EQ(getKeyController().getKeys().front()->getCellPos(), (Cell{1, 45}));
}

}  // namespace
}  // namespace vandrel
