#include "support/hours.h"
#include "vandrel/game/CityTest.h"

#include "pelk/files/digest.h"
#include "pelk/files/files.h"
#include "pelk/scene/Camera2D.h"
#include "pelk/scene/Painter.h"
#include "quarlo/serialization/Deserializer.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/friends/guestCity.h"
#include "vandrel/game/map/bubbles/CoinBubble.h"
#include "vandrel/game/map/bubbles/DecayBubble.h"
#include "vandrel/game/map/structures/Banner.h"
#include "vandrel/game/map/structures/Billboard.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Foundation.h"
#include "vandrel/game/map/structures/GuestBuilding.h"
#include "vandrel/game/map/structures/Improvement.h"
#include "vandrel/game/map/structures/StructureServices.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/map/structures/particleEffects.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Scores.h"
#include "vandrel/game/player/Wallet.h"

#include <cmath>
#include <iterator>
#include <map>
#include <optional>
#include <string>
#include <variant>

namespace vandrel {
namespace {

/// Houses hold 100 fun wherever they stand.
class StructuresTest : public CityTest {
protected:
    StructuresTest() {
        tablesToChange().misc.funRequirementScale = 0;
        StructureRecord& house = kind("house", "building");
        house.funStart = 0;
        house.funCapacity = 100;
        StructureRecord& shop = kind("shop", "venue");
        shop.funStart = 0;
        shop.funCapacity = 100;
        shop.coinsPerMinute = 60;
        shop.maxCoins = 1000;
        StructureRecord& tree = kind("tree", "improvement", {1, 1});
        tree.funRadius = 3;
        tree.funImprovement = 13;
        tree.flotillaImprovementBonus = 1.2;
    }
    double earned() const { return wallet().getCoins(); }
};

TEST_F(StructuresTest, EachPointOfFunPaysACoin) {
    const auto house = place("house", {10, 40});
    house->setFunMultiplier(2);
    house->addFun(20);
    EXPECT_EQ(house->getFun().current, 40);
    house->addFun(200);
    EXPECT_EQ(earned(), 100) << "what doesn't fit pays nothing";
}

TEST_F(StructuresTest, FunOutlastsTheTimeBeforeItCame) {
    const auto house = place("house", {10, 40});
    city().updateVisibleMapObjects(hour);  // of which nothing is in view
    house->addFun(20);
    city().updateAllMapObjects(1);
    EXPECT_EQ(house->getFun().current, 20);
    city().updateAllMapObjects(hour);
    EXPECT_LT(house->getFun().current, 20);
}

TEST_F(StructuresTest, DecorationsHelpWhateverStoodFirst) {
    const auto first = place("tree", {12, 40});
    const auto house = place("house", {10, 40});
    const auto second = place("tree", {10, 43});
    const auto far = place<Structure>("tree", {10, 50});
    EXPECT_EQ(house->getFun().current, 26);
    EXPECT_EQ(earned(), 26);
    house->addImprovedFun(10);
    EXPECT_DOUBLE_EQ(house->getFun().current, 26 + 14.4) << "parades bring more past two decorations";

    city().removeMapObject(city().structureAt({10, 43}));
    EXPECT_DOUBLE_EQ(house->getFun().current, 100.0 / 3) << "in its second third it stays";
}

TEST_F(StructuresTest, AReplacementGetsTheFunAroundItForNothing) {
    place<Structure>("tree", {12, 40});
    const auto house =
        std::static_pointer_cast<Building>(StructureFactory(getMapController().getMap()).create("house"));
    house->setFreshlyBuilt(true);
    city().addMapObject(house, Cell{10, 40});
    house->setFreshlyBuilt(false);
    EXPECT_EQ(house->getFun().current, 13);
    EXPECT_EQ(earned(), 0);
}

TEST_F(StructuresTest, TwoDaysWithoutFunMakeAHouseSad) {
    const auto house = place("house", {10, 40});
    house->addFun(50);
    house->update(47 * hour);
    EXPECT_FALSE(house->isDecaying());
    house->update(2 * hour);
    EXPECT_TRUE(house->isDecaying());
    house->addFun(1);
    EXPECT_FALSE(house->isDecaying());

    house->addFun(100);
    house->update(1000 * hour);
    EXPECT_FALSE(house->isDecaying()) << "a full one stays happy";
}

TEST_F(StructuresTest, VenuesEarnAndAreHarvested) {
    const auto shop = place<Venue>("shop", {10, 40});
    shop->update(37.5);
    shop->onSelected();
    EXPECT_EQ(earned(), 0) << "not worth a tap yet";
    shop->harvestCoins();
    EXPECT_EQ(earned(), 37);
    EXPECT_DOUBLE_EQ(shop->getCoins(), 0.5);

    shop->update(hour);
    EXPECT_EQ(shop->getCoins(), 1000);
    shop->onSelected();
    EXPECT_EQ(earned(), 1037);

    shop->setReady();
    shop->update(hour);
    EXPECT_EQ(shop->getCoins(), 0) << "nobody has opened it";
}

TEST_F(StructuresTest, ASadVenueShowsThatBesideItsCoins) {
    const auto shop = place<Venue>("shop", {10, 40});
    shop->update(72 * hour);
    std::map<std::string, double> signs;
    for (const pelk::Prop* prop : shop->getLayer()->getProps()) {
        quarlo::GameObject* const owner = quarlo::GameObject::ownerOf(*prop);
        if (owner && !owner->getRigSkeletons().empty())
            signs[owner->getId()] = owner->getRigSkeletons().front()->getMainProp().getWorldLoc().x;
    }
    ASSERT_TRUE(signs.contains(DecayBubble::ID) && signs.contains(CoinBubble::ID));
    EXPECT_GT(signs[CoinBubble::ID], signs[DecayBubble::ID] + 40);
}

TEST_F(StructuresTest, OccupiedNeighboursRaiseAVenuesEarnings) {
    StructureRecord& villa = kind("villa", "building");
    villa.influenceRadius = 5;
    villa.influencePower = 10;
    const auto neighbour = place("villa", {14, 40});
    const auto shop = place<Venue>("shop", {10, 40});
    EXPECT_EQ(shop->getYieldMultiplier(), 1);
    neighbour->getResident().setFriend("someone");
    EXPECT_EQ(shop->getYieldMultiplier(), 10) << "as the window promised before the friend moved in";
    city().removeMapObject(neighbour);
    EXPECT_EQ(shop->getYieldMultiplier(), 1);
}

TEST_F(StructuresTest, AnUpgradeMayReplaceTheStructureThatIsBeingUpdated) {
    Opening how = Opening::atOnce;
    structureServices().finishUpgrade = [&](const UpgradeData& upgrade, const std::shared_ptr<Structure>& old,
                                            Opening opening) {
        how = opening;
        const Cell cell = old->getCellPos();
        city().removeMapObject(old);
        old->destroy();
        place<Structure>(upgrade.upgrade, cell);
    };
    tablesToChange().structures.find("shop")->price = 1000;
    tablesToChange().structures.find("shop")->level = 1;
    getPlayer().setPermanentTrigger(PermanentTriggers::MANUAL_FINISH_CONSTRUCTION);
    const double score = playerScores().getCityScore();

    Structure* const house = place<Structure>("house", {10, 40}).get();
    house->startConstructionTimer(10, UpgradeData{.upgrade = "shop"});
    EXPECT_TRUE(house->isConstructing());
    city().updateAllMapObjects(25);
    const auto successor = city().structureAt({10, 40});
    ASSERT_TRUE(successor);
    EXPECT_EQ(successor->getId(), "shop");
    EXPECT_EQ(how, Opening::byPlayer);
    EXPECT_EQ(playerScores().getCityScore() - score, 1000 * tables().misc.structureLevelScoreKoef);
}

TEST_F(StructuresTest, AHouseThatStepsBackLeavesTheTownItsColours) {
    kind("park", "structure").funCircleScale = 4;
    const auto park = place<Structure>("park", {10, 40});
    park->getProp().setColor(0.5F, 0.5F, 0.5F, 0.5F);
    const auto& glows = getMapController().getMap().getColoringLayer()->getProps();
    ASSERT_FALSE(glows.empty());
    for (const pelk::Prop* glow : glows) EXPECT_EQ(glow->getWorldColor(), pelk::Color{});
}

TEST_F(StructuresTest, FunTurnsGrassIntoAPlot) {
    kind("open plot", "foundation").ignoreVisualDecay = true;
    const auto plot = place<Foundation>("open plot", {10, 40});
    plot->updateFoundationVisual();
    EXPECT_TRUE(plot->isGrass());
    plot->addFun(5);
    EXPECT_FALSE(plot->isGrass());
    for (int second = 0; second < 45; ++second) plot->update(1);
    EXPECT_TRUE(plot->isGrass());
}

TEST_F(StructuresTest, AFriendsCityStandsStillInTime) {
    game.gameController.setCity(std::make_shared<City>(Friend{"friend", pelk::Json::object()}));
    StructureMap& map = getMapController().getMap();
    const auto guest = std::make_shared<GuestBuilding>(map.getObjectLayer(), map.getColoringLayer());
    guest->loadConfig(*tables().structures.find("house"));
    city().addMapObject(guest, Cell{10, 40});
    guest->addImprovedFun(10);
    guest->addImprovedFun(10);
    guest->update(10 * hour);
    EXPECT_EQ(guest->getAddedFun(), 20);
    EXPECT_EQ(guest->getFun().current, 20);
    const double score = playerScores().getCityScore();
    kind("sign", "billboard").price = 500;
    place<Billboard>("sign", {10, 45})->startConstructionTimer(0);
    EXPECT_EQ(playerScores().getCityScore(), score) << "what the friend builds";
}

TEST_F(StructuresTest, InAFriendsCityOnlyBuildingsWaitToBeOpened) {
    struct Case {
        const char* className;
        std::optional<bool> saved;
        bool works;
    };
    const Case cases[] = {{Structure::kClassName, std::nullopt, true},  // such as the mayor's house
                          {Banner::kClassName, std::nullopt, true},
                          {Building::kClassName, true, true},
                          {Building::kClassName, false, false}};
    pelk::Json saved = pelk::Json::array();
    for (const Case& c : cases) {
        saved.push_back({{quarlo::tagKey, quarlo::typeId(c.className)}, {"pos", {{"x", 10}, {"y", 40}}}});
        if (c.saved) saved.back()["working"] = *c.saved;
    }
    const pelk::Json state{{"gameController", {{"player", pelk::Json::object()}, {"mapobjects", saved}}}};
    const auto visit =
        readGuestCity("friend", pelk::toBase64(state.dump()), {getMapController().getMap().getGeometry()});
    const pelk::Json& guests = std::get<GuestCity>(visit).record["mapobjects"];
    ASSERT_EQ(guests.size(), std::size(cases));
    for (std::size_t i = 0; i < guests.size(); ++i) {
        EXPECT_EQ(guests[i]["working"], cases[i].works) << cases[i].className;
    }
}

/// Saved and loaded again, next to what stands.
std::shared_ptr<Structure> reload(const pelk::Json& record) {
    quarlo::Deserializer deserializer;
    deserializer.setCreationTable(StructureFactory(getMapController().getMap()).creationTable());
    const auto roots = deserializer.deserialize({{"structure", record}});
    const auto found = roots.find("structure");
    return found != roots.end() ? std::dynamic_pointer_cast<Structure>(found->second) : nullptr;
}

TEST_F(StructuresTest, AFriendsGarlandsHelpTheVisitorsParade) {
    StructureRecord& garland = kind("garland", "banner", {4, 1});
    garland.funRadius = 3;
    garland.flotillaImprovementBonus = 1.2;
    pelk::Json saved = {quarlo::saved(*place("house", {10, 40})),
                        quarlo::saved(*place<Structure>("garland", {12, 43}))};
    city().clear();
    const pelk::Json state{{"gameController", {{"player", pelk::Json::object()}, {"mapobjects", saved}}}};
    const auto visit =
        readGuestCity("friend", pelk::toBase64(state.dump()), {getMapController().getMap().getGeometry()});
    game.gameController.setCity(std::get<GuestCity>(visit).city);
    for (const pelk::Json& record : std::get<GuestCity>(visit).record["mapobjects"])
        city().addMapObject(reload(record));

    const auto house = std::dynamic_pointer_cast<GuestBuilding>(city().structureAt({10, 40}));
    ASSERT_TRUE(house);
    house->addImprovedFun(10);
    EXPECT_DOUBLE_EQ(house->getFun().current, 12);
    getStructureSelector().select(city().structureAt({12, 43}));
    EXPECT_EQ(getStructureSelector().getSelectedStructure(), nullptr) << "it is the friend's to sell";
}

TEST_F(StructuresTest, AHouseWhosePlaceIsDamagedTakesNobodysGround) {
    pelk::Json record = quarlo::saved(*place<Building>("house", {10, 40}));
    city().clear();
    record["pos"] = {{"x", 10 - 2147483648.0}, {"y", 40 - 2147483648.0}};  // their sum would be near again
    city().addMapObject(reload(record));
    EXPECT_EQ(city().structureAt({10, 40}), nullptr);
}

TEST_F(StructuresTest, TheSaveKeepsEverything) {
    const auto shop = place<Venue>("shop", {10, 40});
    shop->addFun(40);
    shop->update(100);
    shop->setHSV("lightness", 3);
    shop->getResident().setFriend("someone");
    shop->startConstructionTimer(500, UpgradeData{.upgrade = "house", .colorType = "saturation", .index = 2});
    pelk::Json record = quarlo::saved(*shop);
    record["from a newer version"] = {1, 2};
    city().removeMapObject(shop);

    const auto loaded = reload(record);
    ASSERT_TRUE(loaded);
    const auto unordered = [](const pelk::Json& json) { return nlohmann::json::parse(json.dump()); };
    EXPECT_EQ(unordered(quarlo::saved(*loaded)), unordered(record));
    const double coins = earned();
    place<Structure>("tree", {12, 40});
    city().addMapObject(loaded);
    loaded->update(0);
    EXPECT_EQ(quarlo::saved(*loaded)["last_fun_seconds_ago"], record["last_fun_seconds_ago"])
        << "the decorations of its city have not made it forget";
    EXPECT_EQ(earned(), coins) << "nor do they pay again";
}

TEST_F(StructuresTest, BadRecordsLoseNothingElse) {
    EXPECT_EQ(reload({{"__id", "class vandrel.game.map.structures.Building"}, {"id", "gone"}}), nullptr);
    EXPECT_TRUE(logged("gone"));
    const auto house = reload({{"__id", "class vandrel.game.map.structures.Building"},
                               {"id", "house"},
                               {"fun", "much"},
                               {"rotation", 17},
                               {"variation", -3},
                               {"constructionTimer", nullptr},
                               {"hsvIndex", 4000},
                               {"hsvType", "lightness"}});
    ASSERT_TRUE(house);
    EXPECT_EQ(house->getRotation(), 1);
    EXPECT_FALSE(house->isConstructing());
}

TEST_F(StructuresTest, ClubsOfOthersMaySendAnyStyle) {
    const BillboardStyle style = readBillboardStyle({{"text", 42}, {"fontIndex", 99}, {"styleIndex", -1}});
    EXPECT_EQ(style.text, "42");
    EXPECT_EQ(style.fontIndex, 1);
    EXPECT_EQ(style.styleIndex, 1);
}

TEST_F(StructuresTest, EffectsFlyFromTheirHouse) {
    // Ten a second, of which each stays where it begins.
    quarlo::config().game.bundlePath = folder;
    ASSERT_TRUE(pelk::files::write(folder + "spark.plist",
                                   "<dict><key>maxParticles</key><real>10</real><key>particleLifespan</key>"
                                   "<real>1</real><key>startParticleSize</key><real>5</real></dict>"));
    framework.deckService.initService();
    const quarlo::ParticleLayer sparks{.file = "spark.plist", .stopEmitTime = 0.25};
    tablesToChange().overlays.particles["sparks"] = {.layers = {{.kind = sparks}}};
    const auto house = place("house", {10, 40});
    const auto camera = std::make_shared<pelk::Camera2D>();
    camera->setLoc(house->getProp().getWorldLoc());
    pelk::Layer& streets = *getMapController().getMap().getObjectLayer();
    streets.setCamera(camera);
    const auto seenAtTheHouse = [&] {
        pelk::Painter painter;
        painter.begin({100, 100});
        painter.drawLayer(streets);
        int seen = 0;
        const auto& corners = painter.list().vertices;
        for (std::size_t quad = 0; quad < corners.size(); quad += 4) {
            const pelk::Vertex &first = corners[quad], &opposite = corners[quad + 2];
            if (std::hypot(first.x + opposite.x, first.y + opposite.y) < 1e-3) ++seen;
        }
        return seen;
    };
    for (const int frames : {1, 24}) {
        const int before = seenAtTheHouse();
        playEffect("sparks", *house);
        for (int i = 0; i < frames; ++i) {
            runFrames(1, 0.4 / frames);
            (void)seenAtTheHouse();
        }
        EXPECT_EQ(seenAtTheHouse() - before, 3) << frames << " frames";
        runFrames(2, 1);
    }
}

}  // namespace
}  // namespace vandrel
