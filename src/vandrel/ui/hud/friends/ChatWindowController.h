#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/ui/Window.h"
#include "quarlo/ui/elements/Scroll.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/online/ServerListener.h"
#include "vandrel/ui/base/Screen.h"
#include "vandrel/ui/hud/friends/FriendListAdapter.h"

#include <cstddef>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>

namespace vandrel {

/// The strip of friends along the lower edge: buttons for clubs, the clubs that the player is in, and the
/// friends. What opens by a tap on them rises from behind the strip, one window at a time.
class ChatWindowController : public quarlo::Window, public quarlo::EventHandler {
public:
    /// What the items open. The windows stand above this room, so whoever puts all together fills this in.
    struct Doors {
        std::function<void(const std::string& friendId)> openChat = [](const auto&) {};
        std::function<void(const std::string& clubId)> openClubChat = [](const auto&) {};
        std::function<void()> openClubs = [] {};
        std::function<void()> createClub = [] {};
    } doors;

    explicit ChatWindowController(const std::shared_ptr<pelk::Layer>& hudLayer);

    /// The item that opens the list of clubs, and closes it.
    static constexpr const char* clubsButton = "friends_clubs";

    // The window behind the strip

    /// What a raised window takes of the touches beside it.
    enum class Beside {
        nothing,      ///< they drag the town, and a tap closes the strip
        drags,        ///< any finger there closes the strip
        allButItems,  ///< the strip's items stay alive
        everything
    };
    /// Shows this window in place of the one before. `item` is the one of the strip that it belongs to, if
    /// any. Nothing rises once the strip itself is gone.
    void raise(std::shared_ptr<quarlo::Window> window, Beside takes, std::string item);
    /// Hides the window; the strip stays.
    void lower();
    [[nodiscard]] const std::shared_ptr<quarlo::Window>& getRaised() const { return _raised; }

    /// A screen in front of all others that belongs to the strip: it closes with it.
    void setStep(std::weak_ptr<Screen> step) { _step = std::move(step); }

    /// Takes the whole strip off the screen.
    void close();
    [[nodiscard]] bool isShowing() const { return _view->isShowing(); }
    /// The next time the strip is shown, it opens the chat with this friend.
    void setFriendOnOpen(const std::string& friendId) { _friendOnOpen = friendId; }

    /// Nothing happens for a club that has one, or that the server has not described yet. `place`: from 0.
    void createClubIcon(const std::string& clubId, std::size_t place);
    void removeClubIcon(const std::string& clubId);

    void show(std::shared_ptr<pelk::Layer> layer) override;
    void hide() override;
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) override;
    void handleEvent(const quarlo::Event& event) override;

private:
    /// Asks the server who the friends are and whose messages are new.
    void retrieveFriends();
    void fill();
    void refreshClubIcons();
    void choose(const std::string& id, FriendListAdapter::Item::Kind kind);
    void addFriend();

    std::shared_ptr<quarlo::UIElement> _view;
    std::shared_ptr<FriendListAdapter> _items;
    std::shared_ptr<quarlo::Window> _raised;
    Beside _raisedTakes = Beside::nothing;
    std::weak_ptr<Screen> _step;
    std::string _opened;  ///< the item that the raised window belongs to
    std::string _friendOnOpen;
    std::map<int, bool> _tookTouchDown;  ///< by finger
    ServerListener _server;
};

struct ClosedFriendsList {
    static constexpr const char* name = "closeFriendList";
    const ChatWindowController& strip;
};

/// A club's two letters: "Merry Trombones" is "MT", "Trombones" is "TR".
[[nodiscard]] std::string clubLetters(const std::string& name);

}  // namespace vandrel
