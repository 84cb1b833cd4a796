#include "vandrel/ui/hud/buildings/RoadworksPopup.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/street/RoadworksController.h"
#include "vandrel/game/player/paying.h"

namespace vandrel {
namespace {

using quarlo::tr;

quarlo::LocalizedString offerFor(double price) {
    return format(tr("ROADWORKS_POPUP_DESC",
                     "Roadwork crews are currently busy maintaining the road. Would you like to pay them off "
                     "for\n\n${coins} coins\n\nto speed them up?"),
                  {{"coins", price}});
}

void speedUp(const std::weak_ptr<Roadworks>& waiting) {
    const auto roadworks = waiting.lock();
    if (!roadworks) return;
    withCoins(roadworks->getSpeedUpPrice(), [waiting] {
        if (const auto still = waiting.lock()) getRoadworksController().speedUp(still);
    });
}

}  // namespace

RoadworksPopup::RoadworksPopup(const std::shared_ptr<Roadworks>& roadworks)
    : Popup({.title = tr("ROADWORKS_POPUP_TITLE", "Speed up roadworks!"),
             .text = offerFor(roadworks->getSpeedUpPrice()),
             .buttons = {{.title = tr("ROADWORKS_POPUP_NO", "No, thanks"), .skin = Style::red},
                         {.title = tr("ROADWORKS_POPUP_YES", "Yeah, sure!"),
                          .onPress = [waiting = std::weak_ptr(roadworks)] { speedUp(waiting); }}}}),
      _roadworks(roadworks),
      _shownPrice(roadworks->getSpeedUpPrice()),
      _pricing([this](double) { refreshPrice(); }) {}

void RoadworksPopup::refreshPrice() {
    const auto keptAlive = shared_from_this();
    if (!isShowing()) return;
    const auto roadworks = _roadworks.lock();
    if (!roadworks || roadworks->isDestroyed()) return cancel();
    const double price = roadworks->getSpeedUpPrice();
    if (price == _shownPrice) return;
    _shownPrice = price;
    setText(offerFor(price));
}

}  // namespace vandrel
