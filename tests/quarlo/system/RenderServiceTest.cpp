/*
 * Draws whole frames through the render service and judges them by the pixel in the middle of the
 * window. Each Sheet fills the window with one colour, so that pixel tells which layer lies on
 * top. The Screen fixture opens the window, makes the main buffer and lifts the loading screen
 * before a test begins. The tests then change layers, buffers or the still state and call shown()
 * to draw again.
 */
#include "quarlo/system/RenderService.h"

#include "quarlo/startup/Framework.h"
#include "support/Stage.h"
#include "support/pixels.h"

#include <gtest/gtest.h>

namespace quarlo {
namespace {

/// A layer that is one flat colour.
struct Sheet {
    Sheet(const std::string& name, Pixel color) : layer(renderService().createLayer(name)) {
        auto deck = std::make_shared<pelk::QuadDeck>();
        // A single pixel is stretched over the whole 100 by 100 quad, so the exact spot that a
        // test reads does not matter.
        deck->setTexture(textureOf({{color}}));
        deck->setRect(pelk::Rect::centered({100, 100}));
        prop.setDeck(deck);
        layer->insert(prop);
    }
    std::shared_ptr<pelk::Layer> layer;
    pelk::Prop prop;
};

class Screen : public testing::Test {
protected:
    // The members below are built before this body runs, so the stage and the framework already
    // stand when the service is first asked for.
    Screen() {
        renderService().createWindow({100, 100});
        renderService().initializeMainFrameBuffer();
        renderService().hideLoadingScreen();
    }
    Pixel shown() {
        stage.platform.renderer.drawFrame({100, 100});
        return pixelAt(stage.platform.renderer.readWindow({100, 100}), 50, 50);
    }

    // Must stay ahead of the framework: members are built in this order and destroyed in reverse,
    // so the framework never outlives its stage.
    Stage stage{{100, 100}};
    Framework framework;
};

TEST_F(Screen, ShowsTheWorldBelowTheInterfaceWhateverTheirOrder) {
    const Pixel town{10, 200, 10, 255}, hud{200, 10, 10, 255}, dialog{10, 10, 200, 255},
        lost{250, 250, 250, 255};
    // The last two have names that the service does not show: "MAP" is unknown to it, and "dialog"
    // differs from "DIALOG" in case. Their colour must never reach the window.
    Sheet world("", town), bar("HUD", hud), popup("DIALOG", dialog), unknown("MAP", lost),
        oddCase("dialog", lost);

    // The dialog is handed over first and still has to end up on top, since the name decides and
    // not the place in the list.
    renderService().setLayers({popup.layer, bar.layer, world.layer, unknown.layer, oddCase.layer});
    EXPECT_EQ(shown(), dialog);
    renderService().setLayers({bar.layer, world.layer, unknown.layer, oddCase.layer});
    EXPECT_EQ(shown(), hud);
    renderService().setLayers({world.layer, unknown.layer});
    EXPECT_EQ(shown(), town);
}

TEST_F(Screen, LayersComeAndGoByTheirNames) {
    const Pixel town{10, 200, 10, 255}, hud{200, 10, 10, 255}, second{10, 10, 200, 255};
    Sheet world("", town), bar("HUD", hud), other("HUD", second);
    RenderService& render = renderService();
    render.setLayers({world.layer});
    render.addLayers({bar.layer});
    EXPECT_EQ(shown(), hud);
    render.addLayer(other.layer);
    EXPECT_EQ(shown(), hud) << "waits for the next change";
    EXPECT_EQ(render.getLayer("HUD"), bar.layer);
    EXPECT_TRUE(render.removeLayer(bar.layer));
    EXPECT_FALSE(render.removeLayer(bar.layer));
    // Even an empty list counts as a change and brings in the layer that addLayer left waiting.
    render.addLayers({});
    EXPECT_EQ(shown(), second);
    // This very layer has been gone since removeLayer; its name "HUD" now takes out the other one.
    render.removeLayers({bar.layer});
    EXPECT_EQ(shown(), town) << "whatever has that name";
    EXPECT_EQ(render.getRenderTable(), LayerList{world.layer});
}

TEST_F(Screen, IsCoveredWhileTheGameLoads) {
    std::vector<std::string> heard;
    events().listen({RenderService::EVENTS::StartLoading, RenderService::EVENTS::FinishLoading},
                    [&](const Event& event) {
                        heard.emplace_back(event.getName());
                        // Keeps the listener subscribed after its first event; three are expected.
                        return Events::Then::listenOn;
                    });
    renderService().showLoadingScreen("missing.png");
    renderService().showLoadingScreen("missing.png",
                                      Spinner{.texture = "missing.png", .size = {10, 20}, .rotation = 1});
    EXPECT_TRUE(renderService().isLoading());
    EXPECT_TRUE(touchInputService().isDisabledForLoading());
    stage.platform.step(0.1);
    // One call ends the loading although it was shown twice, so calls need not be paired.
    renderService().hideLoadingScreen();
    EXPECT_FALSE(renderService().isLoading());
    EXPECT_FALSE(touchInputService().isDisabledForLoading());
    EXPECT_EQ(heard, (std::vector<std::string>{"start_loading", "start_loading", "finish_loading"}));
}

TEST_F(Screen, KeepsTheLastPictureOfAWorldThatStandsStill) {
    const Pixel town{10, 200, 10, 255}, night{0, 0, 0, 255}, dialog{10, 10, 200, 255};
    Sheet world("", town), popup("DIALOG", dialog);
    renderService().setLayers({world.layer});
    EXPECT_EQ(shown(), town);
    renderService().setWorldStill(true);
    stage.platform.renderer.contextRestored();
    EXPECT_EQ(shown(), town) << "the phone took the graphics away meanwhile";
    // The prop turns black at once, but a still world is not drawn again, so the town's colour
    // stays until the world moves on.
    world.prop.setColor(0, 0, 0);
    EXPECT_EQ(shown(), town);
    renderService().setLayers({world.layer, popup.layer});
    EXPECT_EQ(shown(), dialog) << "what covers it lives on";
    renderService().setLayers({world.layer});
    renderService().setWorldStill(false);
    EXPECT_EQ(shown(), night);
}

TEST_F(Screen, PagesOfTheInterfaceAreDrawnWhileTheWorldStandsStill) {
    const Pixel paper{200, 200, 190, 255};
    Sheet page("", paper);
    const auto buffer = std::make_shared<FrameBuffer>(pelk::Size{100, 100});
    buffer->setRenderTable({page.layer});
    // Counted as part of the world, the page would be subject to the still state set below.
    buffer->setPartOfWorld(false);
    renderService().addFrameBuffer(buffer);
    renderService().setWorldStill(true);
    EXPECT_EQ(shown(), paper);
}

TEST_F(Screen, ABufferIsShownUnlessItIsOffscreen) {
    const Pixel town{10, 200, 10, 255}, effect{204, 17, 17, 255};
    Sheet world("", town), above("", effect);
    renderService().setLayers({world.layer});
    // This format keeps four bits for each channel, so only multiples of 17 come back exactly. The
    // effect's 204, 17 and 255 are 12, 1 and 15 times 17, which lets the test compare for
    // equality.
    const FrameBuffer::Options small{.colorFormat = pelk::FrameBuffer::Format::rgba4444, .divisor = 4};
    const auto buffer = std::make_shared<FrameBuffer>(pelk::Size{100, 100}, small);
    EXPECT_EQ(buffer->getTextures().front(), buffer->getBuffer());
    buffer->setRenderTable({above.layer});
    EXPECT_TRUE(renderService().addFrameBuffer(buffer));
    EXPECT_FALSE(renderService().addFrameBuffer(buffer));
    EXPECT_EQ(renderService().getTopFrameBuffer(), buffer);
    EXPECT_EQ(shown(), effect);

    // The buffer stays registered while it is offscreen, as the first removal below still
    // succeeds.
    buffer->setOffscreen(true);
    renderService().setLayers({world.layer});
    EXPECT_EQ(shown(), town);
    EXPECT_TRUE(renderService().removeFrameBuffer(buffer));
    EXPECT_FALSE(renderService().removeFrameBuffer(buffer));
}

}  // namespace
}  // namespace quarlo
