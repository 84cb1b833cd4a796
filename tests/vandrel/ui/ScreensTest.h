#pragma once

#include "quarlo/rig/RigTest.h"
#include "vandrel/ui/UIController.h"
#include "vandrel/ui/drawn.h"

#include <algorithm>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

using quarlo::Touch;

/// A window of 400 by 300 on a city of red and blue halves, with all that stands in front of it.
class ScreensTest : public quarlo::RigTest {
protected:
    ScreensTest() : RigTest({400, 300}) {
        framework.renderService.createWindow({400, 300});
        framework.renderService.initializeMainFrameBuffer();
        framework.renderService.hideLoadingScreen();
        writePicture("mask.png", {{{255, 255, 255, 255}}});  // screens stand before it
        ui = std::make_unique<UIController>();
        ui->onScreen = [this](const std::string& name) { reported += name + " "; };
        framework.touchInputService.addTouchReceiver(*ui);
        framework.touchInputService.addTouchReceiver(map);

        std::vector<Pixel> row(200, redPixel);
        std::fill(row.begin() + 100, row.end(), bluePixel);
        writePicture("city.png", {row});
        const auto picture = framework.deckService.deckForImage("city.png");
        picture->setRect(pelk::Rect::centered({400, 300}));
        city.setDeck(picture);
        const auto ground = framework.renderService.createLayer();
        ground->insert(city);
        quarlo::LayerList layers = ui->getLayers();
        layers.insert(layers.begin(), ground);
        framework.renderService.setLayers(layers);
    }

    pelk::Image drawWindow() {
        stage.platform.renderer.drawFrame({400, 300});
        return stage.platform.renderer.readWindow({400, 300});
    }
    void runFrames(int count) {
        for (int i = 0; i < count; ++i) stage.platform.step(1.0 / 60);
    }
    /// In window pixels, y downwards. The animations of what it opens or closes have ended afterwards, unless
    /// the finger is faster.
    void tap(double x, double y, int framesEach = 30) {
        for (const Touch::Type phase : {Touch::Type::down, Touch::Type::up}) {
            framework.touchInputService.onTouch({.phase = phase, .finger = 0, .position = {x, y}});
            runFrames(framesEach);
        }
    }
    /// What was reported since the last call.
    std::string takeScreens() { return std::exchange(reported, ""); }

    /// What lies behind all screens.
    struct Map : quarlo::TouchReceiver {
        int touches = 0, lifts = 0;
        bool handleTouch(const std::shared_ptr<Touch>& touch) override {
            if (touch->getType() == Touch::Type::up) ++lifts;
            return ++touches > 0;
        }
    } map;
    pelk::Prop city;
    std::unique_ptr<UIController> ui;

private:
    std::string reported;
};

}  // namespace vandrel
