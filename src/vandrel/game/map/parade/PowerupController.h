#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/config/misc.h"
#include "vandrel/game/map/parade/Powerup.h"
#include "vandrel/game/map/street/Bag.h"
#include "vandrel/game/map/street/StreetObjects.h"

#include <memory>
#include <vector>

namespace vandrel {

class Building;
class Flotilla;
class MapController;

/// Share of a building's fun that a fun bomb gives: less far from the middle of the city, `distance` in cells
/// along both axes.
[[nodiscard]] double funBombShare(const MiscSettings& misc, double distance);

/// Scatters boosts over the streets for a run, and gives them to the parade that comes by.
class PowerupController : public quarlo::EventHandler {
public:
    PowerupController();

    void start();
    void stop() { _powerups.clear(); }
    /// The parade takes what lies around the cell.
    void checkForPowerup(quarlo::Cell cell, Flotilla& flotilla);
    void collect(const std::shared_ptr<Powerup>& powerup, Flotilla& flotilla);

    /// On streets drawn by chance, a kind for each from the deck.
    void spawnRandomPowerup(int amount);
    [[nodiscard]] std::shared_ptr<Powerup> createPowerup(const PowerupRecord& kind) const;
    /// false where none can lie.
    bool addPowerup(const std::shared_ptr<Powerup>& powerup, quarlo::Cell cell);
    void removePowerup(const Powerup& powerup) { _powerups.remove(powerup); }

private:
    void handleEvent(const quarlo::Event& event) override;
    void apply(const std::shared_ptr<Powerup>& powerup, Flotilla& flotilla);
    void explode(const std::shared_ptr<Powerup>& powerup, double radius, Flotilla& flotilla);

    StreetObjects<Powerup> _powerups;
    Bag<PowerupRecord> _bag;  ///< goes on over several runs
};

}  // namespace vandrel
