#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/map/parade/Powerup.h"
#include "vandrel/game/map/street/Bag.h"
#include "vandrel/game/map/street/StreetObjects.h"

#include <memory>
#include <vector>

namespace vandrel {

class Flotilla;
class MapController;

/// Scatters boosts over the streets for a run, and gives them to the parade that comes by.
class PowerupController : public quarlo::EventHandler {
public:
    PowerupController();

    void start();
    void stop() { _powerups.clear(); }
    /// The parade takes what lies around the cell.
    void checkForPowerup(quarlo::Cell cell, Flotilla& flotilla);

    /// On streets drawn by chance, a kind for each from the deck.
    void spawnRandomPowerup(int amount);
    [[nodiscard]] std::shared_ptr<Powerup> createPowerup(const PowerupRecord& kind);
    /// false where none can lie.
    bool addPowerup(const std::shared_ptr<Powerup>& powerup, quarlo::Cell cell);
    void removePowerup(const Powerup& powerup) { _powerups.remove(powerup); }

private:
    void handleEvent(const quarlo::Event& event) override;

    StreetObjects<Powerup> _powerups;
    Bag<PowerupRecord> _bag;  ///< goes on over several runs
};

}  // namespace vandrel
