#pragma once

#include "pelk/base/Json.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/online/ServerListener.h"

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
    };

    std::string id, type;
    std::string senderId;
    pelk::Json content;  ///< anybody may have written it
};

/// Hold the note while the player deals with it, and dismiss it in the end. Without that it comes again.
struct NoteArrived {
    static constexpr const char* name = GameEvents::NOTIFICATION;
    std::shared_ptr<const Note> note;
};

/// Hands out what other players have sent: each note once, whenever the game ends in between.
class Inbox : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.friends.Inbox";

    Inbox();

    /// Asks the server, which tells of no note by itself. At home only, and not while notes are held back.
    void fetch();
    /// What followed from the note is saved together with this.
    void dismiss(const Note& note);

    /// The city begins to live.
    void handleEvent(const quarlo::Event& event) override;

private:
    [[nodiscard]] static bool canDeliver();
    void hearNotes(const pelk::Json& list);
    void deliver(const std::shared_ptr<const Note>& note);
    static void forget(const std::vector<std::string>& noteIds);

    std::map<std::string, std::weak_ptr<const Note>> _open;  ///< by id; somebody deals with them
    ServerListener _server;
};

[[nodiscard]] Inbox& inbox();

}  // namespace vandrel
