#include "quarlo/map/camera/CameraController.h"
#include "vandrel/game/CityTest.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/bubbles/ArrowPointer.h"
#include "vandrel/game/map/bubbles/BuildingCompleteBubble.h"
#include "vandrel/game/map/bubbles/CoinBubble.h"
#include "vandrel/game/map/bubbles/DecayBubble.h"
#include "vandrel/game/map/bubbles/ParadeMissionBubble.h"
#include "vandrel/game/map/bubbles/TimerBubble.h"
#include "vandrel/game/map/bubbles/UpgradeBubble.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/player/Player.h"

namespace vandrel {
namespace {

TEST(ZoomFade, SignsGoWithTheDistanceAndWhatIsHalfGoneDoesNotLinger) {
    struct Case {
        const char* name;
        double distance, rest, opacity;
    };
    const Case cases[] = {
        {"near", 0.8, 5, 1},
        {"a little too far stays", 0.81, 5, 0.95},
        {"on the way", 0.9, 0, 0.5},
        {"still there within the first second", 0.85, 0.9, 0.75},
        {"gone a moment later", 0.85, 1.4, 0},
        {"as far as possible", 1, 0, 0},
    };
    for (const Case& c : cases) {
        ZoomFade fade;
        fade.adjustAlpha(c.distance * 7 + 1, c.distance, {0.8, 1}, 0.02);
        for (double rest = 0; rest < c.rest; rest += 0.02)
            fade.adjustAlpha(c.distance * 7 + 1.005, c.distance, {0.8, 1}, 0.02);
        EXPECT_NEAR(fade.opacity(), c.opacity, 0.001) << c.name;
    }
}

class Bubbles : public CityTest {
protected:
    Bubbles() {
        kind("cafe", "venue").upgrades = {"cafe_2"};
        house = place<Venue>("cafe", {-4, 30});
        zoomTo(quarlo::cameraController().getZoomMin());
    }
    static void zoomTo(double zoom) {
        quarlo::cameraController().getCamera()->setScl(zoom);
        quarlo::cameraController().getState().updateZoomValue();
    }

    std::shared_ptr<Venue> house;
};

TEST_F(Bubbles, FollowTheirHouseAndTheCamera) {
    const auto bubble = std::make_shared<CoinBubble>(house->getLayer(), house, [] {});
    EXPECT_EQ(bubble->getRigSkeletons().front()->getMainProp().getLoc().y, 540) << "over the roof";
    EXPECT_FALSE(bubble->isVisible());
    bubble->show();
    bubble->show();
    bubble->update(0);
    EXPECT_NEAR(bubble->getProp().getScl().x, 1.1, 1e-9);
    zoomTo(quarlo::cameraController().getZoomMax());
    bubble->update(0);
    EXPECT_NEAR(bubble->getProp().getScl().x, 2.2, 1e-9);
    EXPECT_NEAR(bubble->getProp().getLoc().y, -500, 1e-9);
    EXPECT_EQ(bubble->getProp().getColor().a, 1) << "coins are seen from everywhere";
    bubble->destroy();
    EXPECT_TRUE(bubble->isDestroyed());
    gameController().startUpdates();
    runFrames(2);
}

TEST_F(Bubbles, ArrowsHangOverTheirHouseOrLieOnTheGround) {
    const Cell ground{-8, 30};
    const pelk::Vec2 place = getMapController().getMap().getGeometry().getWorldPosFromCell(ground);
    const auto over = std::make_shared<ArrowPointer>(house->getLayer(), house);
    const auto on = std::make_shared<ArrowPointer>(house->getLayer(), nullptr, "ftue_arrow_n", ground);
    EXPECT_EQ(over->getRigSkeletons().front()->getMainProp().getLoc().y, 490);
    EXPECT_EQ(on->getRigSkeletons().front()->getMainProp().getLoc().y, 0);
    struct Case {
        double zoom, size, sinking;
    };
    const quarlo::CameraController& camera = quarlo::cameraController();
    for (const Case& c : {Case{camera.getZoomMin(), 1.4, 0}, Case{camera.getZoomMax(), 2.8, 100}}) {
        zoomTo(c.zoom);
        for (const auto& [arrow, foot] : {std::pair(over, pelk::Vec2{}), std::pair(on, place)}) {
            arrow->show();
            arrow->update(0);
            EXPECT_NEAR(arrow->getProp().getScl().x, c.size, 1e-9);
            EXPECT_NEAR(arrow->getProp().getLoc().y, foot.y - c.sinking, 1e-9);
        }
    }
}

TEST_F(Bubbles, SwayOnceTheyHavePoppedUp) {
    const std::shared_ptr<pelk::Layer>& layer = house->getLayer();
    const std::shared_ptr<BubbleBase> signs[] = {
        std::make_shared<BuildingCompleteBubble>(layer, house, [] {}),
        std::make_shared<CoinBubble>(layer, house, [] {}), std::make_shared<DecayBubble>(layer, house),
        std::make_shared<ParadeMissionBubble>(layer, house, nullptr),
        std::make_shared<UpgradeBubble>(layer, house)};
    for (const auto& sign : signs) {
        sign->show();
        runFrames(2);
        EXPECT_EQ(sign->getRigSkeletons().front()->getCurrentAnimation(), "idle") << sign->getId();
    }
}

TEST_F(Bubbles, MakeRoomForParades) {
    const auto coins = std::make_shared<CoinBubble>(house->getLayer(), house, [] {});
    const auto mission = std::make_shared<ParadeMissionBubble>(house->getLayer(), house, nullptr);
    coins->show();
    mission->show();
    const auto seen = [&] {
        coins->update(0);
        mission->update(0);
        return std::pair(coins->isVisible(), mission->isVisible());
    };
    parade().place();
    EXPECT_EQ(seen(), std::pair(false, true));
    parade().abandon();
    EXPECT_EQ(seen(), std::pair(true, true));
}

TEST_F(Bubbles, AnswerTaps) {
    house->fill();
    std::string heard;
    quarlo::events().listen<TouchedBubble>([&](const TouchedBubble& touched) {
        heard += touched.bubble->getOwner<Structure>()->getId();
        return quarlo::Events::Then::listenOn;
    });
    screens().showMessage = [&](const Message& message) { heard += message.title.get(); };

    std::make_shared<CoinBubble>(house->getLayer(), house, [&] { house->harvestCoins(); })->onTouch();
    EXPECT_EQ(house->getCoins(), 0);
    const auto upgrade = std::make_shared<UpgradeBubble>(house->getLayer(), house);
    getPlayer().setPermanentTrigger(PermanentTriggers::DISABLE_UPGRADING, true);
    upgrade->onTouch();
    EXPECT_EQ(heard, "");
    getPlayer().setPermanentTrigger(PermanentTriggers::DISABLE_UPGRADING, false);
    upgrade->onTouch();
    std::make_shared<DecayBubble>(house->getLayer(), house)->onTouch();
    EXPECT_EQ(heard, "cafeSad Building");
}

TEST_F(Bubbles, TimersAreSeenOnceSomethingHasPassed) {
    const auto timer = std::make_shared<ConstructionTimerBubble>(house->getLayer(), *house);
    timer->show();
    EXPECT_FALSE(timer->isVisible());
    timer->setProgress(0.5);
    timer->setTime("4m 5s");
    EXPECT_TRUE(timer->isVisible());
    EXPECT_EQ(timer->findLayer("filler")->image()->getScissorRect()->getRect(),
              (pelk::Rect{-120, 250, 0, 300}));
    timer->destroy();
    EXPECT_FALSE(timer->isVisible());
}

}  // namespace
}  // namespace vandrel
