#include "vandrel/game/map/bubbles/FunProgressBar.h"

#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/map/bubbles/ProgressOverlay.h"

#include <utility>

namespace vandrel {

FunProgressBar::FunProgressBar(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
                               int verticalSize)
    : ProgressOverlay(std::move(layer), {.id = ID,
                                         .background = "ui/general/fun_meter_small/fun_meter_small_bg.png",
                                         .filler = "ui/general/fun_meter_small/fun_meter_small_filler.png",
                                         .backgroundHeight = 80.0 + 65 * verticalSize,
                                         .fillerHeight = 84.0 + 65 * verticalSize}),
      _glow(std::move(coloringLayer)) {
    setPriorityOffset(1000000);
    _glow.getProp().setParent(&getProp());
    _glow.getProp().setLoc({0, 250});
    _glow.getProp().setColorParent(nullptr);
    _glow.getProp().setColor({0, 0, 0, 0});
    setVisible(false);
}

void FunProgressBar::show() { gameLoops().addMapBubble(shared_from_this()); }

void FunProgressBar::setProgress(double progress) {
    constexpr double strongestGlow = 0.3;
    ProgressOverlay::setProgress(progress);
    const bool isVisible = progress > 0 && progress < 1;
    setVisible(isVisible);
    if (isVisible) _glow.setVisibility(strongestGlow * progress);
}

void FunProgressBar::setPriority(double priority) {
    ProgressOverlay::setPriority(priority);
    _glow.setPriority(priority);
}

void FunProgressBar::update(double seconds) {
    _fade.adjustAlpha(seconds);
    const auto alpha = static_cast<float>(_fade.opacity());
    getProp().setColor({alpha, alpha, alpha, alpha});
}

void FunProgressBar::destroy() {
    if (isDestroyed()) return;
    gameLoops().removeMapBubble(*this);
    _glow.destroy();
    ProgressOverlay::destroy();
}

}  // namespace vandrel
