#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/map/Cell.h"
#include "quarlo/serialization/Saved.h"
#include "vandrel/game/online/ServerListener.h"

#include <deque>
#include <string>
#include <vector>

namespace vandrel {

/// The fun that parades leave in friends' cities. It travels when the own city is saved again, and arrives
/// once, whichever game or server ends meanwhile: what is on its way, and what was found, is saved.
class ParadeGifts : public quarlo::Saved, public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.friends.ParadeGifts";

    ParadeGifts();

    /// Takes along what the friend's city on the map got.
    void collect();
    /// The fun reaches the houses that stand where it fell. Anybody may have written it.
    void unwrap(const std::string& senderId, const pelk::Json& content);
    /// Another player's save is about to be read.
    void forget();

    void handleEvent(const quarlo::Event& event) override;
    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    struct Gift {
        std::string friendId;
        pelk::Json content;
    };

    void sendAfterSave();
    void send();
    void hearAnswer();

    std::deque<Gift> _gifts;          ///< on their way, the oldest first
    std::vector<std::string> _found;  ///< the last ones that came, by their marks
    bool _isSending = false;
    ServerListener _server;
};

[[nodiscard]] ParadeGifts& paradeGifts();

}  // namespace vandrel
