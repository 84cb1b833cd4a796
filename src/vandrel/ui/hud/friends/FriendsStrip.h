#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/ui/Window.h"
#include "quarlo/ui/elements/Scroll.h"
#include "vandrel/game/friends/ClubInvitation.h"
#include "vandrel/game/online/ServerListener.h"
#include "vandrel/ui/hud/HelperLady.h"
#include "vandrel/ui/hud/friends/FriendListAdapter.h"

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

namespace vandrel {

/// The strip of friends along the lower edge: buttons for clubs, the clubs that the player is in, and the
/// friends. What opens by a tap on them rises from behind the strip, one window at a time.
class FriendsStrip : public quarlo::Window, public quarlo::EventHandler {
public:
    /// What the items open. The windows stand above this room, so whoever puts all together fills this in.
    struct Doors {
        std::function<void(const std::string& friendId)> openChat = [](const auto&) {};
        std::function<void(const std::string& clubId)> openClubChat = [](const auto&) {};
        std::function<void()> openClubs = [] {};
        std::function<void()> createClub = [] {};
        std::function<void(const ClubInvitation&)> joinClub = [](const auto&) {};
    } doors;

    explicit FriendsStrip(const std::shared_ptr<pelk::Layer>& hudLayer);

    // The window behind the strip

    /// Shows this window in place of the one before. It gets the touches that the strip doesn't take.
    void raise(std::shared_ptr<quarlo::Window> window, bool ignoresTapsBeside = false);
    /// Hides the window; the strip stays.
    void lower();
    [[nodiscard]] const std::shared_ptr<quarlo::Window>& getRaised() const { return _raised; }

    /// Takes the whole strip off the screen.
    void close();
    [[nodiscard]] bool isShowing() const { return _view->isShowing(); }
    /// The next time the strip is shown, it opens the chat with this friend.
    void setFriendOnOpen(const std::string& friendId) { _friendOnOpen = friendId; }

    /// Asks the server who the friends are and whose messages are new.
    void retrieveFriends();

    void show(std::shared_ptr<pelk::Layer> layer) override;
    void hide() override;
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) override;
    void handleEvent(const quarlo::Event& event) override;

private:
    void fill();
    void appendFriends(std::vector<FriendListAdapter::Item>& items) const;
    void choose(const std::string& id, FriendListAdapter::Item::Kind kind);
    void open(const std::string& id, FriendListAdapter::Item::Kind kind);
    void addFriend();
    void remindOfMessages();

    std::shared_ptr<quarlo::UIElement> _view;
    std::shared_ptr<FriendListAdapter> _items;
    std::shared_ptr<quarlo::Window> _raised;
    bool _raisedStays = false;  ///< a tap beside the raised window does nothing
    std::string _opened;        ///< the item that has opened the raised window
    std::string _friendOnOpen;
    std::set<std::string> _first;  ///< friends who had written when the strip was opened: they stand first
    bool _tookTouchDown = false;
    std::shared_ptr<HelperLady> _helper = std::make_shared<HelperLady>();
    ServerListener _server;
};

/// A club's two letters: "Merry Trombones" is "MT", "Trombones" is "TR".
[[nodiscard]] std::string clubLetters(const std::string& name);

}  // namespace vandrel
