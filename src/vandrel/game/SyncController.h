#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/serialization/Deserializer.h"
#include "quarlo/serialization/Serializer.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// A service above the game whose record is saved beside the city's. While any city is being loaded, also a
/// friend's, it hears nothing.
struct SavedService {
    std::string name;             ///< of its member in the save
    quarlo::Saved* record;        ///< filled in place; must live as long as the game
    std::function<void()> stop;   ///< before a load: forgets everything, as in a new game
    std::function<void()> start;  ///< when the city stands, before it lives on
};

/// Keeps the whole game in one file, and brings it back.
class SyncController {
public:
    static constexpr const char* kClassName = "vandrel.game.SyncController";

    SyncController();
    ~SyncController();

    /// From `start/`, before the first city is loaded.
    void addService(SavedService service);

    /// Shows the loading picture and brings the city: the saved one or the first; after a pause the one that
    /// stands.
    void start();
    /// Nothing is saved from here to the next city start.
    void stop();

    /// Refused while a city is loading, during a visit, a placement and a parade.
    void save();
    /// The tutorial switches saving off and on.
    void setCanSave(bool canSave) { _canSave = canSave; }
    [[nodiscard]] bool isCityLoaded() const { return _isCityLoaded; }
    [[nodiscard]] bool isOffline() const { return true; }

    /// The server's clock: what it last said, and the time since; nothing before it said anything.
    [[nodiscard]] std::optional<double> getServerTimestamp() const { return _serverTime; }
    void updateServerTime(double seconds);

private:
    std::vector<SavedService> _services;
    pelk::TimerHandle _saveTimer;
    bool _isCityLoaded = false, _isLoading = false, _canSave = true;
    std::optional<double> _serverTime;
};

[[nodiscard]] SyncController& syncController();

}  // namespace vandrel
