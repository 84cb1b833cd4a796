#include "vandrel/game/map/bubbles/FunProgressBar.h"

#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/map/MapController.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace vandrel {
namespace {

constexpr pelk::Size picture{110, 170};
/// Between them, above the lower end of the string, the glass is filled.
constexpr double heartFoot = 72, heartTop = 160;

quarlo::LayerDescription layerOf(const char* id, double priority, const char* texture) {
    return {.id = id,
            .offset = {0, picture.height / 2},
            .priority = priority,
            .kind = quarlo::ImageLayer{.texture = texture, .size = picture, .pivot = {}}};
}

double sizeAt(double progress) {
    constexpr double empty = 0.72;
    return empty + (1 - empty) * progress;
}

/// 1 for a camera that looks at single houses, 0 for one that sees the quarter.
double nearness() {
    constexpr double houses = 0.12, quarter = 0.2;
    return std::clamp((quarter - viewDistance()) / (quarter - houses), 0.0, 1.0);
}

}  // namespace

FunProgressBar::FunProgressBar(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
                               int verticalSize)
    : GameObject(std::move(layer)), _glow(std::move(coloringLayer)) {
    constexpr double storey = 65;
    setPriorityOffset(1000000);
    loadConfig(ID,
               {.layers = {layerOf("background", 0, "ui/general/fun_meter_small/fun_meter_small_bg.png"),
                           layerOf("filler", 1, "ui/general/fun_meter_small/fun_meter_small_filler.png")}});
    _balloon.setParent(&getProp());
    _balloon.setLoc({0, 80 + storey * verticalSize});
    _filled->setParent(&_balloon);
    findLayer("filler")->image()->setScissorRect(_filled);

    _glow.getProp().setParent(&getProp());
    _glow.getProp().setLoc({0, 250});
    _glow.getProp().setColorParent(nullptr);
    _glow.getProp().setColor({0, 0, 0, 0});
    setVisible(false);
}

void FunProgressBar::show() { gameLoops().addMapBubble(shared_from_this()); }

void FunProgressBar::setProgress(double progress) {
    constexpr double strongestGlow = 0.3, glowSteps = 20;
    _progress = progress;
    if (progress >= 1 && isVisible()) return;  // it bursts first
    setVisible(progress > 0 && progress < 1);
    if (!isVisible()) return;

    _burst = 0;
    _balloon.setScl(sizeAt(progress));
    const double surface = heartFoot + (heartTop - heartFoot) * progress;
    _filled->setRect({-picture.width / 2, 0, picture.width / 2, surface});
    const double glow = std::ceil(progress * glowSteps) / glowSteps * strongestGlow;
    if (std::exchange(_glowing, glow) != glow) _glow.setVisibility(glow);
}

void FunProgressBar::pump() {
    constexpr double swollen = 1.15, seconds = 0.25;
    _news = NEWS_SECONDS;
    if (_progress >= 1) return;
    const double size = sizeAt(_progress);
    _balloon.setScl(size * swollen);
    _balloon.seekScl({size, size}, seconds);
}

void FunProgressBar::makeRoomForSign(bool hasSign) {
    constexpr double aside = 90;
    const pelk::Vec2 place{hasSign ? -aside : 0, _balloon.getLoc().y};
    if (_balloon.getLoc() != place) _balloon.setLoc(place);
}

void FunProgressBar::setPriority(double priority) {
    GameObject::setPriority(priority);
    _glow.setPriority(priority);
}

void FunProgressBar::update(double seconds) {
    constexpr double farewell = 0.5, burstSize = 1.35;
    if (!isVisible()) return;
    _fade.followCamera(seconds);
    _news = std::max(_news - seconds, 0.0);
    double opacity = _fade.opacity() * std::max(nearness(), std::min(_news / farewell, 1.0));
    if (_progress >= 1) {
        _burst = std::min(_burst + seconds / BURST_SECONDS, 1.0);
        _balloon.setScl(1 + (burstSize - 1) * _burst);
        opacity *= 1 - _burst;
    }
    // What is placed on the ground is seen better without them.
    if (mapController().getMap().isGridShown()) opacity = 0;
    const auto alpha = static_cast<float>(opacity);
    getProp().setColor({alpha, alpha, alpha, alpha});
    if (_burst >= 1) setVisible(false);
}

void FunProgressBar::destroy() {
    if (isDestroyed()) return;
    gameLoops().removeMapBubble(*this);
    _glow.destroy();
    GameObject::destroy();
}

}  // namespace vandrel
