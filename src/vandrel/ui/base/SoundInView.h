#pragma once

#include "quarlo/audio/AudioService.h"
#include "quarlo/ui/elements/UIElement.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>

namespace vandrel {

/// Lies on a screen and sounds whenever that comes into view or leaves it: behind a parade only once it is
/// over, and again after each screen that covered it.
class SoundInView : public quarlo::UIElement {
public:
    explicit SoundInView(std::string comes = "popup_open") : _comes(std::move(comes)) {}

    /// For what else the screen does at these moments.
    std::function<void()> onCome = [] {}, onLeave = [] {};

private:
    void onShow() override {
        quarlo::audioService().playSound(_comes);
        onCome();
    }
    void onHide() override {
        quarlo::audioService().playSound("popup_close");
        onLeave();
    }

    std::string _comes;
};

}  // namespace vandrel
