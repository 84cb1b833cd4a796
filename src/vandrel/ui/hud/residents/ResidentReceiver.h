#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/friends/movingIn.h"
#include "vandrel/game/player/people/PlayerLookup.h"

#include <functional>
#include <memory>

namespace vandrel {

/// Tells the player that somebody has given them a home elsewhere, and what became of the player's own
/// invitations.
class ResidentReceiver : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.residents.ResidentReceiver";

    void start();

    void handleEvent(const quarlo::Event& event) override;

private:
    using NotePointer = std::shared_ptr<const Note>;
    void receiveResident(const NotePointer& note);
    void receiveResidentReply(const NotePointer& note);
    /// `then` is called only for senders whom the server knows.
    void findSender(const NotePointer& note, std::function<void(const Candidate& sender)> then);

    PlayerLookup _lookup;
};

}  // namespace vandrel
