#pragma once

#include "pelk/base/Json.h"
#include "quarlo/base/GameLoop.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/online/ServerListener.h"

#include <functional>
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

/// By its mark a note is known when it comes a second time: a game that ends before it hears that the note
/// has arrived sends it again. What has no room for a mark stays as it is.
void setMark(pelk::Json& content, const std::string& mark);
/// Empty where there is none.
[[nodiscard]] std::string markOf(const pelk::Json& content);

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
    /// What nobody has dealt with comes again.
    void fetch();
    /// Whether the player would now see a new note without being disturbed. New ones are looked for every
    /// now and then while they play.
    std::function<bool()> isWelcome = [] { return true; };
    /// What followed from the note is saved together with this.
    void dismiss(const Note& note);

    /// The city begins to live.
    void handleEvent(const quarlo::Event& event) override;

private:
    [[nodiscard]] static bool canDeliver();
    void lookForNew() const;
    void hearNotes(const pelk::Json& list);
    static void forget(const std::vector<std::string>& noteIds);

    /// Those handed out since the last `fetch`, by mark or id. They last as long as somebody deals with them.
    std::map<std::string, std::weak_ptr<const Note>> _handedOut;
    quarlo::GameLoop _rounds;
    ServerListener _server;
};

[[nodiscard]] Inbox& inbox();

}  // namespace vandrel
