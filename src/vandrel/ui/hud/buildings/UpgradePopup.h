#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/ui/base/Screen.h"

#include <functional>
#include <utility>

namespace vandrel {

class Venue;

/// What a residence or venue is, holds and earns, and who lives there.
class UpgradePopup : public Screen, public quarlo::EventHandler {
public:
    explicit UpgradePopup(const std::shared_ptr<Building>& building);

    /// For the slot "upgrade"; without one it does nothing.
    void setOnUpgradeCallback(std::function<void()> callback) { _onUpgrade = std::move(callback); }

    /// An upgrade has begun, or friends have arrived.
    void handleEvent(const quarlo::Event& event) override;

private:
    void addPicture(const Building& building);
    void addFunMeter(const Building& building);
    void addYield(const Venue& venue);
    void showFact(const StructureRecord& record);
    void showResident(const Building& building);
    void act();
    void askToEvict();

    std::weak_ptr<Building> _building;
    std::function<void()> _onUpgrade;
    bool _showsPage = false;  ///< about the building, over the game
};

}  // namespace vandrel
