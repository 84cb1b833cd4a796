#pragma once

#include "pelk/base/WhileAlive.h"
#include "vandrel/game/friends/ParadeGifts.h"
#include "vandrel/game/player/people/PlayerLookup.h"
#include "vandrel/ui/base/Screen.h"

#include <string>
#include <vector>

namespace vandrel {

/// Tells which friends have led parades through the player's city, and what these have brought.
class FriendParadePopup : public Screen, public quarlo::EventHandler {
public:
    struct Visitor {
        std::string userId;
        FriendRecord record;
    };
    FriendParadePopup(std::vector<Visitor> visitors, std::vector<ReceivedParade::House> houses);

    /// Faces have been drawn.
    void handleEvent(const quarlo::Event& event) override;

private:
    void showVisitors();
    void showHouse(std::size_t place, const ReceivedParade::House& house);

    std::vector<Visitor> _visitors;
};

/// Opens one window for all parades that come together, once it is known who has led them.
class FriendParades : public quarlo::EventHandler {
public:
    FriendParades();

    void handleEvent(const quarlo::Event& event) override;

private:
    void lookUp();
    void tell(const PlayerLookup::Records& strangers);

    std::vector<ReceivedParade> _parades;  ///< that the player hasn't heard of
    PlayerLookup _lookup;
    pelk::WhileAlive _whileAlive;
};

}  // namespace vandrel
