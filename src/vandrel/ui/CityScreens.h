#pragma once

#include "vandrel/ui/avatar/PlayerLooks.h"
#include "vandrel/ui/hud/HudController.h"
#include "vandrel/ui/hud/buildings/SelectionController.h"
#include "vandrel/ui/hud/clubs/StripDoors.h"
#include "vandrel/ui/hud/friends/FriendsController.h"
#include "vandrel/ui/hud/market/MarketController.h"
#include "vandrel/ui/hud/residents/ParadeRequestReceiver.h"
#include "vandrel/ui/hud/residents/ResidentReceiver.h"

#include <optional>

namespace vandrel {

/// The screens by which the player builds the city, dresses and meets friends. They show themselves when they
/// are needed.
struct CityScreens {
    explicit CityScreens(const std::shared_ptr<pelk::Layer>& hudLayer)
        : market(hudLayer), selection(hudLayer) {
        const auto friends = std::make_shared<FriendsController>(getHudController());
        getHudController().neighbours.friends = friends;
        getHudController().neighbours.friendsController = friends.get();
        friends->show(hudLayer);
        doors.emplace(friends->getChatWindowController());
        residentReceiver.start();
        paradeRequestReceiver.start();
    }

    MarketController market;
    SelectionController selection;
    ResidentReceiver residentReceiver;
    ParadeRequestReceiver paradeRequestReceiver;
    PlayerLooks looks;
    std::optional<StripDoors> doors;
};

}  // namespace vandrel
