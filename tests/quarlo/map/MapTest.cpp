/*
 * Puts objects on a small map and checks what the map keeps about them: the cells they take, the
 * values of the ground below, who is near whom and in which order they are drawn. Ranking runs as
 * a task over later frames, so tests ask for it, run frames and then read priorities; several of
 * them change the map or stop the tasks in between. The last tests look at single drawables, at
 * how their layers get a rank and what happens when they are destroyed early.
 */
#include "quarlo/map/Map.h"

#include "pelk/files/files.h"
#include "quarlo/FrameworkTest.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/system/RenderService.h"

namespace quarlo {
namespace {

class MapTest : public FrameworkTest {
protected:
    MapTest() { renderService().createWindow({1136, 640}); }

    // Makes an object but doesn't put it on the map. The values in cells go to the grid for as
    // long as it stands there; without them its cells read 0.
    std::shared_ptr<MapObject> object(Footprint size, std::vector<int> cells = {}) {
        // Each description has an allocation of its own, so its address stays the same when the
        // vector grows.
        auto& description = descriptions.emplace_back(std::make_unique<MapObjectDescription>());
        description->variations = {{{.size = size, .cells = std::move(cells)}}};
        auto made = std::make_shared<MapObject>(map.getObjectLayer());
        made->loadConfig("house", *description);
        return made;
    }

    // Declared before the map and so destroyed after it, which keeps the descriptions alive as
    // long as the map's objects may need them.
    std::vector<std::unique_ptr<MapObjectDescription>> descriptions;
    Map map{40, 80, {184, 124}};
};

TEST_F(MapTest, AnObjectTakesItsGroundAndGivesItBack) {
    // Written to the ground itself, so the 7 must come back when the house that will cover this
    // cell is gone.
    map.setObjectGridValue({4, 21}, 7, Map::Lasting::forever);
    const auto house = object({2, 2}), banner = object({1, 4}, {5, 4, 4, 5});
    std::vector<std::string> log;
    map.setMapObjectAddCallback(this, [&](const auto&) { log.push_back("first"); });
    // The same key replaces the earlier callback instead of adding a second one, so first must not
    // appear in the log.
    map.setMapObjectAddCallback(this, [&](const auto&) { log.push_back("added"); });
    map.setMapObjectRemovalCallback(this, [&](const auto&) { log.push_back("removed"); });

    map.addMapObject(house, {5, 20});
    map.addMapObject(banner, {8, 20});
    for (const Cell cell : {Cell{5, 20}, {5, 21}, {4, 20}, {4, 21}}) {
        EXPECT_EQ(map.getObjectOnCell(cell), house);
        EXPECT_FALSE(map.isCellFree(cell));
        EXPECT_EQ(map.getObjectGridValue(cell), 0);
    }
    EXPECT_EQ(map.getObjectGridValue({8, 21}), 4);
    EXPECT_EQ(map.getObjectGridValue({8, 23}), 5);
    // Three cells wide from x 6 it would reach x 5 and 4, which belong to the house. Two wide from
    // x 7 just fits between house and banner.
    EXPECT_FALSE(map.canPlaceObject(*object({3, 1}), {6, 21}));
    EXPECT_TRUE(map.canPlaceObject(*object({2, 1}), {7, 21}));
    EXPECT_FALSE(map.canPlaceObject(*object({1, 1}), {60, 0})) << "outside of the map";

    map.removeMapObject(house);
    EXPECT_TRUE(map.areCellsFree({5, 20}, {2, 2}));
    EXPECT_EQ(map.getObjectGridValue({4, 21}), 7) << "as the ground was";
    EXPECT_EQ(log, (std::vector<std::string>{"added", "added", "removed"}));
}

TEST_F(MapTest, ValuesAreMarkedPutBackAndReplaced) {
    std::vector<Cell> written;
    map.addAfterUpdateGridValueAction([&](Cell cell) { written.push_back(cell); });
    map.setObjectGridValue({5, 20}, 4, Map::Lasting::forever);
    const auto before = map.getObjectGridValues({5, 20}, {2, 1});
    map.setObjectGridValues({{{5, 20}, 2}, {{4, 20}, 2}});
    // Each cell must have one of the listed values; they need not be the same, and not every value
    // must occur.
    EXPECT_TRUE(map.areGridCellsSpecificValues({5, 20}, {2, 1}, {2, 7}));
    map.setObjectGridValues(before);
    EXPECT_EQ(map.getObjectGridValue({5, 20}), 4);
    EXPECT_FALSE(map.areGridCellsSpecificValues({5, 20}, {2, 1}, {4})) << "its neighbour is open ground";
    // Five writes: one for the single value, two for marking both cells and two for putting them
    // back.
    EXPECT_EQ(written, (std::vector<Cell>{{5, 20}, {5, 20}, {4, 20}, {5, 20}, {4, 20}}));
    EXPECT_EQ(map.getNeighbors({4, 20}, Map::Corners::with, {4}), std::vector<Cell>{Cell({5, 20})});

    const std::vector<Cell> both = map.getCellIndices({5, 20}, {2, 1});
    // This changes what the cell reads now, from 4 to 6, but not the ground that is kept for
    // later.
    map.convertObjectGridAtCells(both, {{4, 6}}, Map::Lasting::untilObjectLeaves);
    EXPECT_EQ(map.getObjectGridValue({5, 20}), 6);
    EXPECT_EQ(map.getOriginalObjectGridValue({5, 20}), 4);
    // Without the last argument the kept ground is converted too, and by its own value: its 4
    // becomes 8 although the cell reads 6 by now. The neighbour's ground is 1, which is not in the
    // table, and stays.
    map.convertObjectGridAtCells(both, {{4, 8}});
    EXPECT_EQ(map.getOriginalObjectGridValue({5, 20}), 8);
    EXPECT_EQ(map.getOriginalObjectGridValue({4, 20}), 1);
}

TEST_F(MapTest, FindsTheNearestOfAKind) {
    struct Bench : MapObject {
        using MapObject::MapObject;
    };
    const auto house = object({1, 1});
    const auto bench = std::make_shared<Bench>(map.getObjectLayer());
    // Borrows the description that object() made for the house, so the house has to be made first.
    bench->loadConfig("bench", *descriptions.front());
    map.addMapObject(house, {5, 20});
    map.addMapObject(bench, {9, 24});
    const pelk::Vec2 place = map.getGeometry().getWorldPosFromCell({5, 21});
    EXPECT_EQ(map.getClosestObject(place), house);
    EXPECT_EQ(map.getClosestObject<Bench>(place), bench);
    EXPECT_EQ(map.getClosestObject<MapObject>(place, [&](const MapObject& o) { return &o != house.get(); }),
              bench);
    EXPECT_TRUE(map.getObjectsBelowCell<Bench>({5, 21}, 2).empty());
    EXPECT_EQ(map.getCellPosFromObjectWorld(*bench), (Cell{9, 24}));
}

TEST_F(MapTest, FindsNeighboursAndWhatStandsInFront) {
    const auto near = object({1, 1}), edge = object({1, 1}), front = object({1, 1});
    map.addMapObject(near, {-9, 30});
    map.addMapObject(edge, {11, 30});
    map.addMapObject(front, {2, 29});
    // Ten cells around x 1 reach from -9 up to but not including 11, so near and front count and
    // edge doesn't.
    EXPECT_EQ(map.getCloseObjects({1, 30}, {10, 10}).size(), 2u) << "the far edge does not count";
    EXPECT_EQ(map.getObjectsBelowCell({1, 30}, 2).size(), 1u);
    EXPECT_EQ(map.getObjectsBelowCell({3, 28}, 2).size(), 0u);
}

TEST_F(MapTest, RanksWhatStandsOnItAndOneMoreTimeWhenAskedMeanwhile) {
    const auto back = object({2, 2}), front = object({2, 2});
    // The one in front is added first, so the order of adding can't give the right ranks by
    // chance.
    map.addMapObject(front, {5, 20});
    map.addMapObject(back, {5, 23});
    EXPECT_EQ(map.getCellPriority({5, 25}), std::nullopt);
    map.recalculateZOrder();
    runFrames(20);
    EXPECT_LT(back->getPriority(), front->getPriority());
    EXPECT_LT(*map.getCellPriority({5, 25}), back->getPriority());
    EXPECT_GT(*map.getCellPriority({5, 19}), front->getPriority());
    EXPECT_GT(map.getHighestPriority(), front->getPriority());

    const auto late = object({1, 1});
    map.recalculateZOrder();
    map.addMapObject(late, {5, 18});
    // The first run is still under way and began without the late object. A second request must
    // lead to one more round, not be dropped, or the late object would get no rank in front of the
    // others.
    map.recalculateZOrder();
    runFrames(20);
    EXPECT_GT(late->getPriority(), front->getPriority());
}

TEST_F(MapTest, RanksWhoComesWhileTheOthersAreRanked) {
    struct Host : MapObject {
        using MapObject::MapObject;
        void setPriority(double priority) override {
            MapObject::setPriority(priority);
            // The function is taken out before it is called, so the guest is invited once, however
            // often the host is ranked.
            if (const auto invite = std::exchange(onRanked, nullptr)) invite();
        }
        std::function<void()> onRanked;
    };
    const auto guest = object({1, 1});
    const auto host = std::make_shared<Host>(map.getObjectLayer());
    host->loadConfig("house", *descriptions.front());
    map.addMapObject(host, {5, 20});
    // The map gets a new object while it is handing out ranks. The guest must still be ranked,
    // without another request from here.
    host->onRanked = [&] { map.addMapObject(guest, {5, 18}); };

    map.recalculateZOrder();
    runFrames(20);
    EXPECT_GT(guest->getPriority(), host->getPriority());
}

TEST_F(MapTest, RanksTheOthersWhenSomebodyLeavesOrTheRunIsStopped) {
    Map large(200, 400, {184, 124});
    const auto back = object({2, 2}), front = object({2, 2}), leaving = object({2, 2});
    large.addMapObject(front, {5, 200});
    large.addMapObject(back, {5, 203});
    large.addMapObject(leaving, {5, 206});

    large.recalculateZOrder();
    large.removeMapObject(leaving);
    leaving->destroy();
    // Ends the run without letting it finish. The map must not go on believing that it is under
    // way, or the next request would wait for a round that never comes.
    platform.tasks.stopAll();
    large.recalculateZOrder();
    runFrames(120);
    EXPECT_GT(back->getPriority(), 0);
    EXPECT_LT(back->getPriority(), front->getPriority());
    EXPECT_LT(front->getPriority(), large.getHighestPriority());
}

TEST_F(MapTest, DrawablesKeepTheirRankWhileHidden) {
    GameObject bubble(map.getObjectLayer());
    // The offset is added to each priority set later, and a layer adds its own on top: 500 becomes
    // 100500 for the bubble and 100502 for its picture.
    bubble.setPriorityOffset(100000);
    bubble.loadConfig(
        "bubble", {.layers = {{.id = "picture", .priority = 2, .kind = ImageLayer{"x.png", {10, 10}, {}}}}});
    bubble.setPriority(500);
    bubble.setVisible(false);
    bubble.setVisible(true);
    EXPECT_EQ(bubble.getPriority(), 100500);
    EXPECT_EQ(bubble.findLayer("picture")->image()->getPriority(), 100502);
    bubble.setVisible(false);
    bubble.setPriority(600);
    bubble.setVisible(true);
    EXPECT_EQ(bubble.findLayer("picture")->image()->getPriority(), 100602) << "ranked while out of sight";
    EXPECT_EQ(GameObject::ownerOf(*bubble.findLayer("picture")->image()), &bubble);

    bubble.destroy();
    EXPECT_TRUE(bubble.isDestroyed());
    // Calls may still arrive after the end, a second destroy among them, and must not touch what
    // is gone.
    bubble.destroy();
    bubble.setVisible(false);
    bubble.update(1);
}

TEST_F(MapTest, DrawablesGetAndLoseLayers) {
    GameObject sign(map.getObjectLayer());
    sign.loadConfig("sign", {.layers = {{.id = "board", .kind = ImageLayer{"x.png", {10, 10}, {}}}}});
    // A layer added later goes to the end of the list and belongs to the sign like those from its
    // description.
    const pelk::Prop& letter =
        sign.createImageProp({.id = "letter", .kind = ImageLayer{"a.png", {5, 5}, {}}});
    ASSERT_EQ(sign.getImages().size(), 2u);
    EXPECT_EQ(sign.getImages().back(), &letter);
    EXPECT_EQ(GameObject::ownerOf(letter), &sign);
    sign.removeProp(*sign.findLayer("board"));
    EXPECT_EQ(sign.getImages(), std::vector<pelk::Prop*>{sign.findLayer("letter")->image()});
    // The layer exists but is a plain picture, so there is no animation to return.
    EXPECT_EQ(sign.getFrameAnimation("letter"), nullptr);
}

TEST_F(MapTest, DrawablesMayEndInTheMiddleOfTheirUpdate) {
    config().game.bundlePath = folder;
    // The folder and its files must be ready before the deck service starts. The animation lasts
    // 0.1, so the single update of 0.3 below is sure to run past its end.
    ASSERT_TRUE(pelk::files::write(folder + "puff.json", R"([{"meta": {"name": "puff"}, "animation": {
        "default": {"length": 0.1}, "frame_data": {"first": 1, "last": 2, "texture": "puff_${index}.png"}}}])"));
    ASSERT_TRUE(
        pelk::files::write(folder + "sparks.plist", "<dict><key>duration</key><real>5</real></dict>"));
    deckService().initService();

    GameObject puff(map.getObjectLayer());
    const FrameAnimationLayer cloud{.file = "puff.json", .size = {10, 10}};
    const ParticleLayer sparks{.file = "sparks.plist", .stopEmitTime = 0.5};
    puff.loadConfig("puff", {.layers = {{.id = "cloud", .kind = cloud}, {.id = "sparks", .kind = sparks}}});
    AnimationController& figure = *puff.findLayer("cloud")->figure();
    figure.set("puff", 1);
    // The callback comes from inside puff.update, which then still has the sparks before it, while
    // destroy empties the very list of layers it is going through.
    figure.setOnFinishCallback([&](AnimationController&) { puff.destroy(); });
    cameraController().setBounds({-1000, -1000, 1000, 1000});
    puff.update(0.3);
    EXPECT_TRUE(puff.isDestroyed());
    EXPECT_TRUE(puff.getLayers().empty());
    // The sparks would have lasted longer than the puff, so some frames are run to see that
    // nothing left over reaches for it.
    runFrames(60);
}

}  // namespace
}  // namespace quarlo
