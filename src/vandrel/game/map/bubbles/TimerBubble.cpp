#include "vandrel/game/map/bubbles/TimerBubble.h"

#include "quarlo/config/Config.h"
#include "quarlo/system/FontFactory.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/map/bubbles/ProgressOverlay.h"

#include <utility>

namespace vandrel {
namespace {

/// All structures show their bar at one height, that of a roof over three storeys.
constexpr double barHeight = 80 + 65 * 3;
constexpr double textAboveBar = 100000;

}  // namespace

TimerBubble::TimerBubble(std::shared_ptr<pelk::Layer> layer, GameObject& owner, const Look& look,
                         double timeHeight)
    : ProgressOverlay(layer, look) {
    constexpr double fontSize = 15, strokeSize = 3, textSize = 42;
    constexpr pelk::Color darkGreen{12 / 255.f, 98 / 255.f, 0, 1};
    getProp().setParent(&owner.getProp());

    const std::string& file = quarlo::config().fonts["default"];
    _time.setFont(quarlo::fontFactory().getFont(file, fontSize));
    _time.setupShadow(quarlo::fontFactory().getFont(file, fontSize, strokeSize), darkGreen, {1, -1});
    _time.setTextSize(textSize);
    _time.setRect(pelk::Rect::centered(FILLER_SIZE));
    _time.setAlignment(pelk::HAlign::center, pelk::VAlign::center);
    _time.setYFlip(true);
    _time.setColorInheritance(true);  // it steps back with the house
    _time.setParent(&getProp());
    _time.setLoc({0, timeHeight});
    layer->insert(_time);
    refresh();
}

void TimerBubble::setProgress(double progress) {
    ProgressOverlay::setProgress(progress);
    refresh();
}

void TimerBubble::show() {
    if (_isShown || isDestroyed()) return;
    _isShown = true;
    gameLoops().addMapBubble(shared_from_this());
    refresh();
}

void TimerBubble::hide() {
    if (!_isShown) return;
    _isShown = false;
    gameLoops().removeMapBubble(*this);
    refresh();
}

void TimerBubble::refresh() { setVisible(_isShown && getProgress() > 0); }

void TimerBubble::setPriority(double priority) {
    ProgressOverlay::setPriority(priority);
    _time.setPriority(getPriority() + textAboveBar);
}

void TimerBubble::destroy() {
    if (isDestroyed()) return;
    hide();
    getLayer()->remove(_time);
    ProgressOverlay::destroy();
}

ConstructionTimerBubble::ConstructionTimerBubble(std::shared_ptr<pelk::Layer> layer, GameObject& structure)
    : TimerBubble(std::move(layer), structure,
                  {.id = ID,
                   .background = "ui/general/construction_timer/construction_timer2_bg.png",
                   .filler = "ui/general/construction_timer/construction_filler.png",
                   .backgroundHeight = barHeight,
                   .fillerHeight = barHeight,
                   .icon = "ui/main_screen/top_hud_v2/helmet_icon.png"},
                  barHeight - 1) {}

RoadworksTimerBubble::RoadworksTimerBubble(std::shared_ptr<pelk::Layer> layer, GameObject& roadworks)
    : TimerBubble(std::move(layer), roadworks,
                  {.id = ID,
                   .background = "ui/general/construction_timer/construction_timer_bg.png",
                   .filler = "ui/general/construction_timer/construction_filler.png",
                   .backgroundHeight = barHeight,
                   .fillerHeight = barHeight + 4},
                  barHeight + 1) {}

}  // namespace vandrel
