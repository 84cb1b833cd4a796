#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// What a residence or venue is, holds and earns, and who lives there.
class UpgradePopup : public Screen, public quarlo::EventHandler {
public:
    explicit UpgradePopup(const std::shared_ptr<Building>& building);

    /// An upgrade has begun, or friends have arrived.
    void handleEvent(const quarlo::Event& event) override;

private:
    void addPicture(const Building& building);
    void addFunMeter(const Building& building);
    void addYield(const Building& building);
    void showFact(const StructureRecord& record);
    void showResident(const Building& building);
    void act();
    void askToEvict();

    std::weak_ptr<Building> _building;
};

}  // namespace vandrel
