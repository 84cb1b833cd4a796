#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/events/Events.h"
#include "quarlo/serialization/Saved.h"
#include "vandrel/game/base/GrowingPause.h"
#include "vandrel/game/online/ServerListener.h"

#include <deque>
#include <string>

namespace vandrel {

/// Notes to other players' games. A note is sent after the city with its cause is saved, and stays in the
/// save until the server has it.
class Outbox : public quarlo::Saved, public quarlo::EventHandler {
public:
    /// The name of an older class, under which saves keep the notes.
    static constexpr const char* kClassName = "vandrel.game.friends.ParadeGifts";

    Outbox();

    /// `type`: one of `Note::Types`.
    void post(std::string type, std::string receiverId, pelk::Json content);
    [[nodiscard]] bool isEmpty() const { return _letters.empty(); }
    /// Another player's save is about to be read.
    void forget();

    /// The city begins to live.
    void handleEvent(const quarlo::Event& event) override;
    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    struct Letter {
        std::string type{}, receiverId{};
        pelk::Json content{};
        int number = 0;          ///< in the order of writing; none for one that came out of a save
        GrowingPause pause{20};  ///< after the server has refused it for now
        double waitsUntil = 0;   ///< by the device's time
    };

    void sendAfterSave();
    void send();
    void waitForNext();
    void hearAnswer();
    void tryLater();

    std::deque<Letter> _letters;   ///< one at a time is on its way, the first
    int _written = 0, _saved = 0;  ///< numbers of the last letters
    bool _isSending = false;
    pelk::Timer _retry;
    ServerListener _server;
};

[[nodiscard]] Outbox& outbox();

}  // namespace vandrel
