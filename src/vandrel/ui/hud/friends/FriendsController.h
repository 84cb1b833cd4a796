#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/ui/Window.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/ui/hud/friends/MessageReminder.h"

#include <memory>
#include <string>

namespace vandrel {

class ChatWindowController;
class HudController;

/// The friends' button in the corner, which opens their strip; in a friend's city also the way home.
class FriendsController : public quarlo::Window, public quarlo::EventHandler {
public:
    explicit FriendsController(HudController& hud);
    ~FriendsController() override;

    /// Does nothing, or asks for a login, as long as the tutorial holds the friends back.
    void openFriendsList();
    void showFriendChat(const std::string& friendId);
    /// Closes the strip and takes the player to the friend's city.
    void visit(const std::string& friendId);
    [[nodiscard]] ChatWindowController& getChatWindowController() const { return *_strip; }
    void showUnreadMessages();
    void hideUnreadMessages();

    void show(std::shared_ptr<pelk::Layer> layer) override;
    void hide() override;
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) override;
    void handleEvent(const quarlo::Event& event) override;

private:
    void refreshLook();
    void openStrip();

    HudController& _hud;
    std::shared_ptr<quarlo::Rig> _ownCity, _friendCity;
    std::shared_ptr<ChatWindowController> _strip;
    MessageReminder _reminder;
    bool _hasNews = false;  ///< messages have come since the strip was last open
};

/// There is one as long as the city's screens exist.
[[nodiscard]] FriendsController& friendsController();

// What becomes of the player's wish to see the friends.

struct AttemptOpenFriendsList {
    static constexpr const char* name = "attemptOpenFriendsList";
    const FriendsController& button;
};
struct OpenedFriendsList {
    static constexpr const char* name = "openedFriendsList";
    const FriendsController& button;
};
struct RequestFacebookLogin {
    static constexpr const char* name = "requestFacebookLogin";
    const FriendsController& button;
};

}  // namespace vandrel
