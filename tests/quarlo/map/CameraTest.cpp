/*
 * Plays fingers on the screen, frame by frame, and checks where the camera's centre and zoom end
 * up. Touches go through the touch service to the camera controller, as in the game, so receivers
 * ahead of the camera and locks have their effect. Movement is spread over frames: the tests run
 * some before they compare, and they allow for a small lag. Positions are in world units and
 * fingers in pixels, with the zoom as the factor between them.
 */
#include "quarlo/map/camera/CameraController.h"

#include "quarlo/FrameworkTest.h"
#include "quarlo/system/RenderService.h"

#include <cmath>

namespace quarlo {
namespace {

/// A town seen on a screen of 1136 by 640, where the zoom goes from 2 to 4.
class CameraTest : public FrameworkTest {
protected:
    // At zoom 3 a pixel covers three world units, so the screen shows 3408 by 1920 of the town,
    // and start leaves room on each side. The layer must exist before the camera gets it, and the
    // camera must be registered as a receiver or finger() would not reach it.
    CameraTest() {
        framework.host.simulated.screenWidth = 1136;
        framework.host.simulated.screenHeight = 640;
        config().camera.minZoom = 2;
        config().camera.maxZoom = 4;
        renderService().createWindow({1136, 640});
        layer = renderService().createLayer();
        camera.setLayers({layer});
        camera.setBounds({10500, 6400, 24000, 16100});
        camera.setForceBound(true);
        camera.getCamera()->setScl(3);
        camera.forceCameraPosition(start);
        touches.addTouchReceiver(camera);
    }

    // The id tells fingers apart. A lift must carry the id of its press to end the same touch.
    void finger(Touch::Type type, double x, double y, int id = 0) {
        touches.onTouch({.phase = type, .finger = id, .position = {x, y}});
    }
    /// Moves the finger in steps of a frame, and leaves it there.
    void drag(pelk::Vec2 from, pelk::Vec2 to, int steps = 10, int id = 0) {
        // Counting starts at 1 because the finger is at from already, and the last step lands
        // exactly on to.
        for (int i = 1; i <= steps; ++i) {
            const pelk::Vec2 at = from + (to - from) * (static_cast<double>(i) / steps);
            finger(Touch::Type::move, at.x, at.y, id);
            runFrames(1);
        }
    }
    // World units per pixel: a greater number shows more of the town, so minZoom is the nearest
    // view.
    [[nodiscard]] double shownZoom() { return camera.getCamera()->getScl().x; }

    const pelk::Vec2 start{17000, 11000};
    CameraController& camera = cameraController();
    TouchInputService& touches = touchInputService();
    std::shared_ptr<pelk::Layer> layer;
};

TEST_F(CameraTest, TheMapStaysUnderTheFinger) {
    finger(Touch::Type::down, 500, 300);
    // Three pixels are too few to count as a drag, so the camera must not move at all.
    drag({500, 300}, {503, 300}, 1);
    EXPECT_EQ(camera.getCameraPosition(), start) << "a finger that trembles";

    drag({503, 300}, {540, 300}, 3);
    // Measured once the map is following, since the first pixels of a drag don't move it. The 150
    // units allowed below are 50 pixels at zoom 3.
    const pelk::Vec2 held = layer->wndToWorld({540, 300});
    drag({540, 300}, {340, 400}, 20);
    runFrames(120);
    const pelk::Vec2 under = layer->wndToWorld({340, 400});
    EXPECT_NEAR(under.x, held.x, 150);
    EXPECT_NEAR(under.y, held.y, 150);
}

TEST_F(CameraTest, AThrownMapGlidesOnAndComesToRest) {
    finger(Touch::Type::down, 800, 300);
    // The finger goes 20 pixels a frame to the left, so the centre moves to the right, and x must
    // go on growing after the lift.
    drag({800, 300}, {500, 300}, 15);
    finger(Touch::Type::up, 500, 300);
    const double released = camera.getCameraPosition().x;
    runFrames(60);
    const double glided = camera.getCameraPosition().x;
    EXPECT_GT(glided, released + 100);
    runFrames(120);
    const double resting = camera.getCameraPosition().x;
    runFrames(60);
    // The place must be exactly the same, so the glide has to end and not just become ever slower.
    EXPECT_DOUBLE_EQ(camera.getCameraPosition().x, resting);
}

TEST_F(CameraTest, FingersComeAndGoWithoutAJump) {
    double speed = 0;  // pixels a frame
    const auto expectSmooth = [&](const char* what) {
        const double place = camera.getCameraPosition().x;
        runFrames(1);
        // Divided by the zoom, the way of the centre becomes pixels a frame and can be compared
        // with the 10 pixels that each finger moves.
        speed = (camera.getCameraPosition().x - place) / shownZoom();
        // Where fingers come or go it may halt, for they begin at what they see.
        EXPECT_GT(speed, -1) << what;
        EXPECT_LT(speed, 12) << what;
    };
    double x = 1000;
    const auto pull = [&](std::vector<int> fingers, const char* what) {
        for (int frame = 0; frame < 20; ++frame) {
            x -= 10;
            // Fingers keep 100 pixels between them, so two of them pull the map without pinching
            // it.
            for (const int id : fingers) finger(Touch::Type::move, x + 100 * id, 300, id);
            expectSmooth(what);
        }
    };
    finger(Touch::Type::down, x, 300, 0);
    pull({0}, "one finger");
    finger(Touch::Type::down, x + 100, 300, 1);
    pull({0, 1}, "a second one");
    // A halt is allowed when the second finger arrives, but twenty frames later the map must be
    // close to the pace of the fingers again.
    EXPECT_GT(speed, 7);
    finger(Touch::Type::up, x, 300, 0);
    pull({1}, "the first one is gone");
    finger(Touch::Type::up, x + 100, 300, 1);
    for (int frame = 0; frame < 60; ++frame) expectSmooth("all are gone");
}

TEST_F(CameraTest, FollowsTheNextFingerWhenALiftWasKeptFromIt) {
    finger(Touch::Type::down, 500, 300);
    // While touches are disabled the lift doesn't get through, so the camera still believes in a
    // finger with id 0 when the next one comes down with the same id.
    touches.disableForLoading(true);
    finger(Touch::Type::up, 500, 300);
    touches.disableForLoading(false);

    finger(Touch::Type::down, 700, 300);
    drag({700, 300}, {400, 300});
    EXPECT_GT(camera.getCameraPosition().x, start.x + 100);
}

TEST_F(CameraTest, LetsFingersGoWhoseLiftsSomebodyElseTook) {
    struct House : TouchReceiver {
        bool handleTouch(const std::shared_ptr<Touch>& touch) override {
            return touch->getType() == Touch::Type::up;
        }
    } house;
    // At place 0 the house is asked before the camera, and by returning true for a lift it keeps
    // that lift from the camera.
    touches.insertTouchReceiver(house, 0);
    finger(Touch::Type::down, 500, 300);
    finger(Touch::Type::move, 520, 300);
    finger(Touch::Type::up, 520, 300);
    finger(Touch::Type::down, 700, 300);
    drag({700, 300}, {400, 300});
    EXPECT_GT(camera.getCameraPosition().x, start.x + 100) << "the next one";
    finger(Touch::Type::up, 400, 300);

    finger(Touch::Type::down, 500, 320, 0);
    finger(Touch::Type::down, 636, 320, 1);
    // The distance grows from 136 to 600 pixels, which asks for a zoom far below 2. The camera
    // must find out by itself that both fingers are gone, or it would stay beyond the limit
    // instead of swinging back.
    drag({636, 320}, {1100, 320}, 10, 1);
    finger(Touch::Type::up, 500, 320, 0);
    finger(Touch::Type::up, 1100, 320, 1);
    runFrames(240);
    EXPECT_NEAR(shownZoom(), 2, 0.01) << "a pinch beyond the limits";
    // The house is a local object, so it has to be taken out before this function ends, or the
    // service would be left with a dangling receiver.
    touches.removeTouchReceiver(house);
}

TEST_F(CameraTest, HoldsNoFingersUnderTheLoadingScreen) {
    finger(Touch::Type::down, 400, 300, 0);
    finger(Touch::Type::down, 700, 300, 1);
    ASSERT_EQ(camera.getMaxTouchCount(), 2);

    renderService().showLoadingScreen("", {});
    EXPECT_EQ(camera.getMaxTouchCount(), 0) << "a question above it has buttons that wait for this";
    // The lifts come when the camera has let go already, and they must not upset its count: the
    // next press has to make it exactly 1.
    finger(Touch::Type::up, 400, 300, 0);
    finger(Touch::Type::up, 700, 300, 1);
    renderService().hideLoadingScreen();
    finger(Touch::Type::down, 500, 300);
    EXPECT_EQ(camera.getMaxTouchCount(), 1) << "nor is the first tap afterwards lost";
}

TEST_F(CameraTest, AThrownMapGlidesOnUnderAFingerUntilThatTurns) {
    // Starts from the same place each time, throws the map to the left and leaves a new finger
    // resting on it. That finger must be lifted before the next throw, which uses the same id.
    const auto throwMap = [&] {
        camera.forceCameraPosition(start);
        finger(Touch::Type::down, 800, 300);
        drag({800, 300}, {700, 300}, 10);
        finger(Touch::Type::up, 700, 300);
        finger(Touch::Type::down, 300, 300);
    };
    throwMap();
    const double caught = camera.getCameraPosition().x;
    runFrames(120);
    EXPECT_GT(camera.getCameraPosition().x, caught + 50) << "it rests on the map";
    finger(Touch::Type::up, 300, 300);

    throwMap();
    // The finger moves straight up or down, across the glide, and that is enough to end it. The 60
    // units allowed afterwards are 20 pixels.
    drag({300, 300}, {300, 330}, 3);
    const double turned = camera.getCameraPosition().x;
    runFrames(120);
    EXPECT_NEAR(camera.getCameraPosition().x, turned, 60) << "it pulls elsewhere";
}

TEST_F(CameraTest, PinchingStopsBeyondTheLimitsAndSwingsBack) {
    finger(Touch::Type::down, 500, 320, 0);
    finger(Touch::Type::down, 636, 320, 1);
    const pelk::Vec2 between = layer->wndToWorld({568, 320});
    // The fingers end 1064 pixels apart instead of 136, which would ask for a zoom of about 0.38,
    // but the camera holds at 1.7. Their middle is 568 before and after, so the place there can be
    // compared.
    drag({636, 320}, {1100, 320}, 10, 1);
    drag({500, 320}, {36, 320}, 10, 0);
    runFrames(60);
    EXPECT_NEAR(shownZoom(), 1.7, 0.02) << "a little nearer than allowed";
    const pelk::Vec2 now = layer->wndToWorld({568, 320});
    EXPECT_NEAR(now.x, between.x, 60) << "the place between the fingers stays there";

    finger(Touch::Type::up, 36, 320, 0);
    finger(Touch::Type::up, 1100, 320, 1);
    EXPECT_EQ(camera.getMaxTouchCount(), 0);
    runFrames(240);
    EXPECT_NEAR(shownZoom(), 2, 0.01);
}

TEST_F(CameraTest, APinchKeepsItsPlaceAlsoAtTheEdge) {
    const CameraLimits limits = camera.getState().getLimits();
    // Zooming out around x 1000, right of the screen's middle, draws the centre to the left, just
    // where the edge pushes back. The place between the fingers must win while they are down.
    camera.forceCameraPosition({limits.centerBounds(3).xMin, start.y});
    finger(Touch::Type::down, 900, 320, 0);
    finger(Touch::Type::down, 1100, 320, 1);
    const pelk::Vec2 between = layer->wndToWorld({1000, 320});
    for (int i = 1; i <= 20; ++i) {
        // The distance shrinks from 200 to 120 pixels, which asks for zoom 5 and so leads up to
        // the limit of 4.
        finger(Touch::Type::move, 900 + i * 2, 320, 0);
        finger(Touch::Type::move, 1100 - i * 2, 320, 1);
        runFrames(1);
    }
    runFrames(120);
    EXPECT_GT(shownZoom(), 3.5);
    EXPECT_NEAR(layer->wndToWorld({1000, 320}).x, between.x, 100);
}

TEST_F(CameraTest, TheEdgeOfTheTownResists) {
    // Twelve swipes of 1000 pixels ask for 36000 units at zoom 3, more than the town is wide. The
    // centre may still get no farther than 500 beyond its limit, and it returns when left alone.
    for (int swipe = 0; swipe < 12; ++swipe) {
        finger(Touch::Type::down, 100, 300);
        drag({100, 300}, {1100, 300}, 10);
        finger(Touch::Type::up, 1100, 300);
        runFrames(5);
    }
    const double edge = camera.getState().getLimits().centerBounds(3).xMin;
    EXPECT_GE(camera.getCameraPosition().x, edge - 500);
    runFrames(300);
    EXPECT_NEAR(camera.getCameraPosition().x, edge, 1) << "back on the town";
}

TEST_F(CameraTest, AFingerThatComesBackFromBeyondTheEdgeHasItsPlaceAgain) {
    const double edge = camera.getState().getLimits().centerBounds(3).xMin;
    camera.forceCameraPosition({edge + 300, start.y});
    finger(Touch::Type::down, 100, 300);
    drag({100, 300}, {130, 300}, 1);  // from here on the map follows
    drag({130, 300}, {900, 300}, 40);
    runFrames(60);
    EXPECT_NEAR(camera.getCameraPosition().x, edge - 500, 20) << "as far as it goes";
    // The way out was 770 pixels, or 2310 units, of which the camera could follow 800. The rest
    // must be remembered: if it were dropped, the way back would end 1810 beyond the edge instead
    // of 300.
    drag({900, 300}, {130, 300}, 40);
    runFrames(60);
    EXPECT_NEAR(camera.getCameraPosition().x, edge + 300, 1);
}

TEST_F(CameraTest, LeavesTheFingersToOthersWhileItIsLocked) {
    // The lock is set and lifted by events here, without the loading screen itself.
    events().fire(RenderService::EVENTS::StartLoading);
    finger(Touch::Type::down, 500, 300);
    drag({500, 300}, {800, 300});
    finger(Touch::Type::up, 800, 300);
    runFrames(30);
    EXPECT_EQ(camera.getCameraPosition(), start);

    events().fire(RenderService::EVENTS::FinishLoading);
    finger(Touch::Type::down, 500, 300);
    drag({500, 300}, {800, 300});
    runFrames(30);
    EXPECT_LT(camera.getCameraPosition().x, start.x - 500);
}

TEST_F(CameraTest, ShowsPlacesForTheGame) {
    double told = 0;
    // The callback writes to a local variable and is registered under this, so it has to be
    // removed under the same key before the test ends.
    camera.getState().addZoomCallback(this, [&](double zoom) { told = zoom; });
    camera.seekZoom(9, 1, {15000, 9000});
    runFrames(70);
    EXPECT_NEAR(shownZoom(), 4, 1e-9) << "not farther than the town goes";
    EXPECT_NEAR(told, 4, 1e-9);
    EXPECT_TRUE(camera.isVisible({15000, 9000}));
    // Half the screen is 2272 units at zoom 4, and this place is about 3453 to the right of the
    // centre.
    EXPECT_FALSE(camera.isVisible({15000 + 0.76 * 1136 * 4, 9000}));

    camera.setPosition({16000, 10000});
    runFrames(200);
    EXPECT_NEAR(camera.getCameraPosition().x, 16000, 1);
    camera.getState().removeZoomCallback(this);
}

TEST_F(CameraTest, TheLastOneWhoMovesItDecides) {
    finger(Touch::Type::down, 800, 300);
    drag({800, 300}, {400, 300});
    // The finger is still down, and its earlier pull must not move the map away from the forced
    // place.
    camera.forceCameraPosition({15000, 9000});
    runFrames(30);
    EXPECT_EQ(camera.getCameraPosition(), (pelk::Vec2{15000, 9000})) << "the game, after a finger";

    camera.seekZoom(4, 7, start);
    runFrames(30);
    // The way to start is still under way. The finger ends it for good, so the map must stand
    // still once it has caught up.
    drag({400, 300}, {300, 300});
    runFrames(60);
    const double held = camera.getCameraPosition().x;
    runFrames(30);
    EXPECT_NEAR(camera.getCameraPosition().x, held, 1) << "a finger, after the game";
    finger(Touch::Type::up, 300, 300);

    camera.seekZoom(4, 7, start);
    runFrames(30);
    camera.setPosition({16000, 10000});
    runFrames(200);
    EXPECT_NEAR(camera.getCameraPosition().x, 16000, 1) << "a place, after a way";
}

}  // namespace
}  // namespace quarlo
