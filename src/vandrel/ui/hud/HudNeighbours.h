#pragma once

#include "quarlo/touches/Touch.h"
#include "quarlo/ui/Window.h"

#include <functional>
#include <memory>
#include <string>

namespace vandrel {

class FriendsController;
class MarketController;
class MoodPopup;
class ParadeController;

/// What the HUD's buttons lead to. Each screen enters itself here when it is made; until then its button
/// clicks, and nothing opens.
struct HudNeighbours {
    using Open = std::function<void()>;

    Open openMarket = [] {};
    /// The shelf of the market where coins and gems are sold.
    Open openTreasure = [] {};
    /// Meanwhile the panels at the top leave touches alone.
    std::function<bool()> isShopping = [] { return false; };
    Open openFloatDesigner = [] {};
    Open openBook = [] {};
    Open openMoodPopup = [] {};
    std::function<std::shared_ptr<MoodPopup>()> getMoodPopup = [] { return nullptr; };
    Open openQuests = [] {};
    Open openSettings = [] {};
    Open hireBuilder = [] {};

    /// Asked before the buttons: a running parade follows the finger.
    std::function<bool(const std::shared_ptr<quarlo::Touch>&)> steerParade = [](const auto&) {
        return false;
    };
    // The screens themselves, for whoever needs more of them than to open them.
    MarketController* market = nullptr;
    ParadeController* parade = nullptr;
    FriendsController* friendsController = nullptr;
    /// The friends' buttons. They show with the main ones.
    std::shared_ptr<quarlo::Window> friends{};

    /// Fired when there is another picture of the player.
    static constexpr const char* avatarPrerendered = "avatarPrerendered";
    /// The player as they have dressed: name of a picture. Empty shows the mayor as everybody knows him.
    std::function<std::string()> getAvatarPicture = [] { return ""; };
};

}  // namespace vandrel
