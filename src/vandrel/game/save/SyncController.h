#pragma once

#include "pelk/base/WhileAlive.h"
#include "pelk/time/Timer.h"
#include "quarlo/base/GameLoop.h"
#include "quarlo/events/Events.h"
#include "quarlo/tools/Locks.h"
#include "vandrel/game/save/boughtGems.h"

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace quarlo {
struct StoredFile;
}

namespace vandrel {

/// Keeps the whole game on the disk and on the server, from the app's start or resume to its next pause.
class SyncController : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.SyncController";

    SyncController();
    ~SyncController() override;

    /// Shows the loading picture, and reads ahead what `CityLoader` will open.
    void start();
    /// What was saved is on the disk afterwards, and on its way to the server. Nothing is saved from here to
    /// the next `start`.
    void stop();
    /// The player chooses between two cities: behind the loading picture nothing moves, and nothing is saved.
    void hold();

    /// Not while a city is loading, during a visit, a placement and a parade.
    [[nodiscard]] bool maySave() const;
    /// As soon as it may.
    void save();
    /// Before anybody sees the city that was just loaded.
    void saveLoadedCity();
    /// Whether the server may have this device's city: nobody waits for the choice between the two.
    void setSending(bool maySend) { _maySend = maySend; }
    [[nodiscard]] bool maySend() const { return _maySend; }
    /// What was saved while there was no server.
    void sendWhatIsNew();
    /// What was bought in a copy of the city that the player gave up: at once, or when this one stands.
    void receiveGems(const BoughtGems& gems);
    void payOwedGems();
    /// Called when all that has happened until now is on the disk, which may take some saves.
    void afterSave(std::function<void()> then) { _afterSave.push_back(std::move(then)); }
    /// The same when the server has it, too.
    void afterSending(std::function<void()> then);

    /// Whether the player is at home, and has left nothing there half done.
    [[nodiscard]] bool isCityAtRest() const;
    /// The tutorial holds back saving, and what other players send.
    [[nodiscard]] quarlo::Hold holdSaving() const { return _saving.hold(); }
    [[nodiscard]] quarlo::Hold holdNotifications() const { return _notifications.hold(); }
    [[nodiscard]] bool canDisplayNotifications() const { return !_notifications.isLocked(); }

    /// Something is worth saving.
    void handleEvent(const quarlo::Event& event) override;

private:
    void saveWhenFree();
    void store();
    void keepScreenClosed();
    void hearWritten(const std::optional<quarlo::StoredFile>& stored);

    pelk::Timer _saveTimer;
    quarlo::GameLoop _waitingToSave;
    quarlo::GameLoop _watchingScreen;  ///< while the last save opens one
    quarlo::Locks _saving, _notifications;
    bool _toldUnwritten = false;
    bool _maySend = false;
    BoughtGems _owedGems;
    std::vector<std::function<void()>> _afterSave, _afterSending;
    std::optional<std::string> _unsent;  ///< checksum of the last save, until the server has it
    pelk::WhileAlive _whileAlive;
};

[[nodiscard]] SyncController& getSyncController();

}  // namespace vandrel
