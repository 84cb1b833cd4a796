/*
 * Gives tests of panels a window, one tree and touches to play with. A test opens a tree from a
 * description, finds panels in it by id and sends touches to the root, which passes them on. The
 * printing operators below serve the messages of failed expectations.
 */
#pragma once

#include "quarlo/nui/NUI.h"
#include "quarlo/rig/RigTest.h"

#include <memory>
#include <string>

namespace quarlo::nui {

/// A window of 800 by 800 with one tree of panels, and fingers. Places count from the middle, y upwards.
class NuiTest : public RigTest {
protected:
    NuiTest() : RigTest({800, 800}) {
        // Sizes under this scaler are halved, so 100 becomes 50.
        framework.config.game.sizeMultipliers["ui"] = [] { return 0.5; };
        // One white pixel, which debug rectangles can be tinted from.
        writePicture("debug.png", {{{255, 255, 255, 255}}});
    }

    Panel& open(const PanelDescription& description) {
        root = create(description, layer);
        return *root;
    }
    template <class Kind = Panel>
    Kind& get(const std::string& id) {
        const auto panel = root->find<Kind>(id);
        EXPECT_TRUE(panel) << "no panel " << id;
        return *panel;
    }

    /// Whether the touch was taken.
    bool touch(Touch::Type phase, pelk::Vec2 place, int id = 0) {
        std::shared_ptr<Touch>& touch = fingers[id];
        // From the middle with y upwards to pixels from the upper left: {-100, 50} becomes {300,
        // 350}.
        const pelk::Vec2 pixel{400 + place.x, 400 - place.y};
        // Only this phase makes a touch, so a finger has to go down before it moves or lifts.
        if (phase == Touch::Type::down) touch = std::make_shared<Touch>(id, pixel);
        touch->update({.phase = phase, .finger = id, .position = pixel});
        // A callback may reset the root while the touch is still on its way through the tree.
        const auto keptAlive = root;
        return keptAlive->handleTouch(touch);
    }
    void tap(pelk::Vec2 place) {
        touch(Touch::Type::down, place);
        touch(Touch::Type::up, place);
    }

    std::shared_ptr<Panel> root;
    std::map<int, std::shared_ptr<Touch>> fingers;
};

inline std::ostream& operator<<(std::ostream& out, const Panel& panel) { return out << panel.getId(); }

}  // namespace quarlo::nui

namespace pelk {
// These have to stand in the namespace of their types, or the test library wouldn't find them.
inline std::ostream& operator<<(std::ostream& out, Vec2 v) { return out << v.x << ", " << v.y; }
inline std::ostream& operator<<(std::ostream& out, Size s) { return out << s.width << " x " << s.height; }
}  // namespace pelk
