#pragma once

#include "quarlo/nui/samples/samples.h"

#include <memory>

namespace quarlo::nui {

/// A menu that opens each sample of the toolkit, one at a time.
class Test {
public:
    static constexpr const char* kClassName = "quarlo.nui.Test";

    /// It shows on the layer. Its root wants an `update` in every frame, and the touches.
    explicit Test(const std::shared_ptr<pelk::Layer>& layer);

    [[nodiscard]] Panel& getRoot() { return *_root; }

    void open(const samples::Sample& sample);
    void goBack();

private:
    std::shared_ptr<Panel> _root, _scroll, _back;
    std::shared_ptr<Panel> _sample;  // nullptr while the menu is there
};

}  // namespace quarlo::nui
