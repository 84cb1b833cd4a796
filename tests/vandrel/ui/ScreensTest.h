#pragma once

#include "quarlo/rig/RigTest.h"
#include "vandrel/ui/UIController.h"

#include <algorithm>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

using quarlo::Touch;

/// A window of 400 by 300 on a city of red and blue halves, with all that stands in front of it.
class ScreensTest : public quarlo::RigTest, public ScreenHost {
protected:
    ScreensTest() : RigTest({400, 300}) {
        framework.renderService.createWindow({400, 300});
        framework.renderService.initializeMainFrameBuffer();
        framework.renderService.hideLoadingScreen();
        ui = std::make_unique<UIController>();
        ui->setHost(*this);
        framework.touchInputService.addTouchReceiver(*ui);

        std::vector<Pixel> row(200, quarlo::kRed);
        std::fill(row.begin() + 100, row.end(), quarlo::kBlue);
        writePicture("city.png", {row});
        const auto picture = framework.deckService.deckForImage("city.png");
        picture->setRect(pelk::Rect::centered({400, 300}));
        city.setDeck(picture);
        const auto map = framework.renderService.createLayer();
        map->insert(city);
        quarlo::LayerList layers = ui->getLayers();
        layers.insert(layers.begin(), map);
        framework.renderService.setLayers(layers);
    }

    pelk::Image drawWindow() {
        stage.platform.renderer.drawFrame({400, 300});
        return stage.platform.renderer.readWindow({400, 300});
    }
    void runFrames(int count) {
        for (int i = 0; i < count; ++i) stage.platform.step(1.0 / 60);
    }
    /// In window pixels, y downwards. The animations of what it opens or closes have ended afterwards.
    void tap(double x, double y) {
        for (const Touch::Type phase : {Touch::Type::down, Touch::Type::up}) {
            framework.touchInputService.onTouch({.phase = phase, .finger = 0, .position = {x, y}});
            runFrames(30);
        }
    }
    /// What was reported since the last call.
    std::string takeScreens() { return std::exchange(reported, ""); }

    pelk::Prop city;
    std::unique_ptr<UIController> ui;
    int hudTouches = 0;

private:
    bool touchHud(const std::shared_ptr<Touch>&) override { return ++hudTouches > 0; }
    [[nodiscard]] std::string getHudScreen() const override { return "Game"; }
    bool touchBook(const std::shared_ptr<Touch>&) override { return false; }
    void reportScreen(const std::string& name) override { reported += name + " "; }

    std::string reported;
};

}  // namespace vandrel
