#pragma once

#include "pelk/base/WhileAlive.h"
#include "pelk/time/Task.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/LocalizedString.h"
#include "vandrel/game/friends/guestCity.h"
#include "vandrel/game/online/Patience.h"
#include "vandrel/game/online/ServerListener.h"

#include <functional>
#include <optional>
#include <string>
#include <variant>

namespace vandrel {

/// Takes the player to friends' cities and home again. The player stays the same one; the own city waits
/// meanwhile as it was left, and nothing is saved: a game that ends in between was never away.
class Visits : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.friends.Visits";
    struct EVENTS {
        static constexpr const char* FriendVisit = "friendVisit";  ///< a friend's city is there
    };

    Visits();
    ~Visits() override { _entering.stop(); }

    /// The friend's city as the server has it now. The player hears why when nothing comes of it. `onArrival`
    /// is called when the player stands in that city, and goes when that won't be.
    void visitFriend(const std::string& friendId, std::function<void()> onArrival = {});
    /// Does nothing at home.
    void returnHome();

    void handleEvent(const quarlo::Event& event) override;

private:
    void hearState(const pelk::Json& answer);
    void take(std::variant<GuestCity, NoVisit> read);
    pelk::Task enter(GuestCity guest);
    void leaveCity();
    void stay();
    void stay(const quarlo::LocalizedString& why);

    std::string _awaited;  ///< the friend whose city was asked for
    std::function<void()> _onArrival;
    Patience _patience;
    pelk::TaskHandle _entering;
    std::optional<pelk::Json> _home;  ///< the own city, during a visit
    ServerListener _server;
    pelk::WhileAlive _whileAlive;
};

[[nodiscard]] Visits& visits();

}  // namespace vandrel
