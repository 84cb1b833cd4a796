#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/nui/samples/samples.h"
#include "quarlo/ui/Window.h"

#include <memory>

namespace quarlo::nui {

/// A menu that opens each sample of the toolkit, one at a time.
class Test : public Window {
public:
    static constexpr const char* kClassName = "quarlo.nui.Test";

    Test();

    void open(const samples::Sample& sample);
    void goBack();

    void show(std::shared_ptr<pelk::Layer> layer) override { _root->show(std::move(layer)); }
    void hide() override { _root->hide(); }
    bool handleTouch(const std::shared_ptr<Touch>& touch) override { return _root->handleTouch(touch); }

private:
    std::shared_ptr<Panel> _root, _scroll, _back, _caption;
    std::shared_ptr<Panel> _sample;  // nullptr while the menu is there
    GameLoop _loop;
};

}  // namespace quarlo::nui
