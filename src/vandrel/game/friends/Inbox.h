#pragma once

#include "pelk/base/Json.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/online/ServerListener.h"

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace vandrel {

/// What another player's game has sent to this one, by way of the server.
struct Note {
    struct Types {
        static constexpr const char* LaunchedFriendParade = "LaunchedFriendParade";
        static constexpr const char* RequestParade = "RequestParade";
        static constexpr const char* AddedAsResident = "AddedAsResident";
        static constexpr const char* AddedAsResidentReply = "AddedAsResidentReply";
        static constexpr std::array all{LaunchedFriendParade, RequestParade, AddedAsResident,
                                        AddedAsResidentReply};
    };

    std::string id, type;
    std::string senderId;
    pelk::Json content;  ///< anybody may have written it
};

/// Marks a note that is about to be sent. A game that ends before it hears that the note has arrived sends it
/// again, and the receiver knows it by its mark. Content that is no record and no list of records gets none.
void setMark(pelk::Json& content, const std::string& mark);
/// Empty for a note without a mark.
[[nodiscard]] std::string markOf(const pelk::Json& content);

/// Whoever handles the note holds the pointer while the player deals with it, and calls `Inbox::dismiss` in
/// the end. A note that is let go without that comes again.
struct NoteArrived {
    static constexpr const char* name = GameEvents::NOTIFICATION;
    std::shared_ptr<const Note> note;
};

/// Hands out what other players have sent. Each note takes effect once, even if the game is killed on the
/// way.
class Inbox : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.friends.Inbox";

    Inbox();

    /// Asks the server for notes, because it doesn't send them by itself; only at home, and not while the
    /// tutorial holds notes back. Those that nobody has dealt with are handed out again. Whenever the friends
    /// have come, it happens by itself.
    void fetch();
    /// The note is dealt with. Call it in the same frame as what follows from the note, so that both are
    /// saved together.
    void dismiss(const Note& note);

    void handleEvent(const quarlo::Event& event) override;

private:
    [[nodiscard]] static bool canDeliver();
    void hearNotes(const pelk::Json& list);
    static void forget(const std::vector<std::string>& noteIds);

    /// Those handed out, by mark or id. They last as long as somebody deals with them.
    std::map<std::string, std::weak_ptr<const Note>> _handedOut;
    std::map<std::string, int> _timesHandedOut;  ///< by the note's id
    ServerListener _server;
};

[[nodiscard]] Inbox& inbox();

}  // namespace vandrel
