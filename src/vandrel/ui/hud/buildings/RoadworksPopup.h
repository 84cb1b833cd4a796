#pragma once

#include "quarlo/base/GameLoop.h"
#include "vandrel/ui/popups/Popup.h"

namespace vandrel {

class Roadworks;

/// Offers to end roadworks now. The price falls while the player thinks; once the works are done, the offer
/// goes by itself.
class RoadworksPopup : public Popup {
public:
    explicit RoadworksPopup(const std::shared_ptr<Roadworks>& roadworks);

private:
    void refreshPrice();

    std::weak_ptr<Roadworks> _roadworks;
    double _shownPrice;
    quarlo::GameLoop _pricing;
};

}  // namespace vandrel
