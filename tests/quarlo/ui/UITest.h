#pragma once

#include "quarlo/rig/RigTest.h"
#include "quarlo/ui/UIFactory.h"

#include <memory>
#include <string>
#include <vector>

namespace quarlo {

/// A window of 400 by 300 with one screen on it, and a finger.
class UITest : public RigTest, private TouchReceiver {
protected:
    UITest() : RigTest({400, 300}) {
        framework.renderService.createWindow({400, 300});
        framework.touchInputService.addTouchReceiver(*this);
    }

    /// Shows a screen that fills the window.
    void open(std::vector<UIDescription> elements) {
        screen = UIFactory(layer).createUI({.size = {400, 300}, .children = std::move(elements)});
        screen->show();
    }
    template <class Element = UIElement>
    Element& get(const std::string& id) {
        const auto element = screen->getElementById<Element>(id);
        EXPECT_TRUE(element) << "no element " << id;
        return *element;
    }

    void runFrames(int count) {
        for (int i = 0; i < count; ++i) stage.platform.step(1.0 / 60);
    }
    /// In window pixels, y downwards. Each event is followed by a frame.
    void down(double x, double y) { touch(Touch::Type::down, {x, y}); }
    void lift() { touch(Touch::Type::up, finger); }
    void tap(double x, double y) {
        down(x, y);
        lift();
    }
    /// At an even speed, an event a frame.
    void moveTo(double x, double y, int frames = 6) {
        const pelk::Vec2 step = (pelk::Vec2{x, y} - finger) * (1.0 / frames);
        for (int i = 0; i < frames; ++i) touch(Touch::Type::move, finger + step);
    }

    std::shared_ptr<UIElement> screen;
    bool wasTaken = false;  // the last touch
    pelk::Vec2 finger;

private:
    void touch(Touch::Type phase, pelk::Vec2 place) {
        finger = place;
        framework.touchInputService.onTouch({.phase = phase, .finger = 0, .position = place});
        runFrames(1);
    }
    bool handleTouch(const std::shared_ptr<Touch>& touch) override {
        return wasTaken = screen && screen->handleTouch(touch);
    }
};

}  // namespace quarlo
