#include "vandrel/game/map/bubbles/UpgradeBubble.h"

#include "quarlo/events/Events.h"
#include "quarlo/map/camera/CameraController.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/refuse.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/currentPlayer.h"

#include <utility>

namespace vandrel {
namespace {

constinit int shownInView = 0;

bool isCrowded() { return shownInView > UpgradeBubble::LIVELY_COUNT; }

}  // namespace

UpgradeBubble::UpgradeBubble(std::shared_ptr<pelk::Layer> layer,
                             const std::shared_ptr<quarlo::GameObject>& building, int levelNeeded)
    : BubbleBase(std::move(layer), building, ID, tables().overlays.upgradeBubble),
      _levelNeeded(levelNeeded) {}

UpgradeBubble::~UpgradeBubble() { countAsInView(false); }

void UpgradeBubble::countAsInView(bool inView) {
    if (std::exchange(_isCounted, inView) != inView) shownInView += inView ? 1 : -1;
}

void UpgradeBubble::show() {
    BubbleBase::show();
    countAsInView(isShown() && quarlo::cameraController().isVisible(getProp().getWorldLoc()));
    if (isCrowded()) switchAnimation("idle", pelk::Playing::inLoop);
}

void UpgradeBubble::hide() {
    countAsInView(false);
    _sparkles = nullptr;
    BubbleBase::hide();
}

void UpgradeBubble::update(double seconds) {
    constexpr double pale = 0.4;
    motion().opacity = playerLevel() < _levelNeeded ? pale : 1;
    BubbleBase::update(seconds);
    countAsInView(isVisible() && isInView());
    sparkle();
}

/// Only where the sign itself is seen well, and not among many.
void UpgradeBubble::sparkle() {
    if (!_isCounted || isCrowded() || motion().opacity < 1) return void(_sparkles = nullptr);
    const auto& effects = tables().overlays.particles;
    const auto effect = effects.find("building_upgrade_indicator");
    const auto building = getOwner<quarlo::GameObject>();
    if (_sparkles || !building || effect == effects.end()) return;
    constexpr double aboveBuilding = 900;
    _sparkles = std::make_unique<quarlo::GameObject>(getLayer());
    _sparkles->loadConfig(effect->first, effect->second);
    _sparkles->getProp().setParent(&building->getProp());
    _sparkles->setPriority(getPriority() - getPriorityOffset() + aboveBuilding);
}

void UpgradeBubble::destroy() {
    countAsInView(false);
    _sparkles = nullptr;
    BubbleBase::destroy();
}

void UpgradeBubble::onTouch() {
    if (isGuesting() || hasTrigger(PermanentTriggers::DISABLE_UPGRADING)) {
        if (const auto building = getOwner<quarlo::GameObject>()) refuse(building->getProp(), building);
        return;
    }
    quarlo::events().fire(TouchedBubble{shared_from_this()});
}

}  // namespace vandrel
