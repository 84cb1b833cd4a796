#pragma once

#include "pelk/base/WhileAlive.h"
#include "pelk/time/Task.h"
#include "pelk/time/Timer.h"
#include "quarlo/events/Events.h"
#include "quarlo/serialization/Saved.h"
#include "quarlo/tools/Locks.h"
#include "vandrel/game/Ambience.h"
#include "vandrel/game/LoginController.h"
#include "vandrel/game/SaveFile.h"
#include "vandrel/game/restoring.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

class City;

/// A service above the game whose record is saved beside the city's. While any city is being loaded, also a
/// friend's, it hears nothing.
struct SavedService {
    std::string name;             ///< of its member in the save
    quarlo::Saved* record;        ///< filled in place; must live as long as the game
    std::function<void()> stop;   ///< before a load: forgets everything, as in a new game
    std::function<void()> start;  ///< when the city stands, before it lives on
    /// Before a friend's city comes, and before the way home: hears nothing, and forgets nothing.
    std::function<void()> pause = [] {};
};

/// Keeps the whole game in one file and on the server, and brings it back.
class SyncController : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.SyncController";

    SyncController();
    ~SyncController() override;

    /// From `start/`, before the first city is loaded.
    void addService(SavedService service);

    /// Shows the loading picture, asks the server and brings the city.
    void start();
    /// What was saved is on the disk afterwards, and on its way to the server. Nothing is saved from here to
    /// the next `startCity`.
    void stop();

    /// Another city takes the place of that on the map: a friend's, or the own one again. The player stays
    /// the same. Of the record, which is like a save's, only the city is read.
    void changeCity(std::shared_ptr<City> city, pelk::Json record);

    // For the login.

    /// Brings the saved city or the first one; after a pause the one that stands.
    void startCity();
    /// Another city lies in the save: everything is made anew from it.
    void reload();
    /// The player chooses between two cities: behind the loading picture nothing moves, and nothing is saved.
    void hold();
    /// What was saved while there was no server.
    void sendWhatIsNew();

    /// Refused while a city is loading, during a visit, a placement and a parade.
    void save();
    /// Called when all that has happened until now is on the disk, which may take some saves.
    void afterSave(std::function<void()> then) { _afterSave.push_back(std::move(then)); }
    /// The same when the server has it, too.
    void afterSending(std::function<void()> then);
    /// The tutorial holds back saving, and what other players send.
    [[nodiscard]] quarlo::Hold holdSaving() const { return _saving.hold(); }
    [[nodiscard]] quarlo::Hold holdNotifications() const { return _notifications.hold(); }
    [[nodiscard]] bool canDisplayNotifications() const { return !_notifications.isLocked(); }
    [[nodiscard]] bool isCityLoaded() const { return _isCityLoaded; }
    [[nodiscard]] bool isOffline() const;

    /// Something is worth saving.
    void handleEvent(const quarlo::Event& event) override;

private:
    /// The player's own, and the player has left nothing in it half done.
    [[nodiscard]] bool isCityAtRest() const;
    [[nodiscard]] SavedRoots getRoots() const;
    void store();
    void hearWritten(const std::optional<quarlo::StoredFile>& stored);
    void hearServer();
    pelk::Task loadCity();
    pelk::Task restore(pelk::Json state);
    pelk::Task exchangeCity(std::shared_ptr<City> city, pelk::Json record);
    pelk::Task openCity();
    void letCityLive();
    void tellDamaged();

    std::vector<SavedService> _services;
    SaveFile _file;
    LoginController _login{_file};
    pelk::Json _unknownRoots;  ///< of the save: a newer version wrote them
    Ambience _ambience;
    pelk::TimerHandle _saveTimer;
    pelk::TaskHandle _loading;
    quarlo::Locks _saving, _notifications;
    bool _isCityLoaded = false;
    bool _isStopped = true;
    bool _toldUnwritten = false;
    std::vector<std::function<void()>> _afterSave, _afterSending;
    std::optional<std::string> _unsent;  ///< checksum of the last save, until the server has it
    int _reloads = 0;                    ///< each brought another city
    pelk::WhileAlive _whileAlive;
};

[[nodiscard]] SyncController& syncController();

}  // namespace vandrel
