#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/base/GameLoop.h"
#include "quarlo/events/Events.h"
#include "quarlo/map/Cell.h"
#include "quarlo/map/MapObject.h"
#include "quarlo/serialization/Saved.h"
#include "vandrel/game/UpdateList.h"

#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

namespace vandrel {

class MapUnit;
class Player;
class Structure;

/// Moves everything: the game's clock, the loops that call whoever is registered here, pause and resume. Its
/// record is the city's part of the save.
class GameController : public quarlo::Saved, public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.GameController";
    struct EVENTS {
        static constexpr const char* StartedGameLoops = "startedGameLoops";
    };

    GameController();
    ~GameController() override { _coveringCity.stop(); }

    // The clock.

    /// The game's time, in seconds since 1970: that of every timer, timestamp and save.
    [[nodiscard]] double getTime() const;
    /// The device's own.
    [[nodiscard]] double getUTCTime() const;
    /// What local time is ahead of UTC, in seconds, with summer time.
    [[nodiscard]] double getTimezone() const;
    [[nodiscard]] double getDeltaTime() const { return _deltaTime; }
    /// The mean of the last five frames.
    [[nodiscard]] double getSmoothDeltaTime() const;

    /// Someone else plays from now on, or another copy of the same player.
    void setPlayer(std::shared_ptr<Player> player);

    // The city's structures. Those in view are updated each second, with all the time that they missed.

    /// Without a cell it comes to its own.
    void addMapObject(const std::shared_ptr<Structure>& structure, std::optional<quarlo::Cell> cell = {});
    /// Takes it off the map. The object is its callers' to destroy.
    void removeMapObject(const std::shared_ptr<Structure>& structure);
    [[nodiscard]] const std::vector<std::shared_ptr<Structure>>& getMapObjects() const {
        return _mapObjects.list();
    }

    // Whatever else lives on the map: every frame.

    void addRoadworks(const std::shared_ptr<quarlo::MapObject>& roadworks,
                      std::optional<quarlo::Cell> cell = {});
    void removeRoadworks(const std::shared_ptr<quarlo::MapObject>& roadworks);
    void addMapBubble(const std::shared_ptr<quarlo::GameObject>& bubble);
    void removeMapBubble(const quarlo::GameObject& bubble);
    /// People, cars, marchers.
    void addUnit(const std::shared_ptr<MapUnit>& unit);
    void removeUnit(const MapUnit& unit);
    [[nodiscard]] const std::vector<std::shared_ptr<MapUnit>>& getUnits() const { return _units.list(); }
    void addParadeObject(const std::shared_ptr<quarlo::GameObject>& object);
    void removeParadeObject(const quarlo::GameObject& object);

    // Screens: once a second, or every frame.

    void addUIObject(Updated& object) { _uiObjects.add(object); }
    void removeUIObject(const Updated& object) { _uiObjects.remove(object); }
    void addFastUIObject(Updated& object) { _fastUIObjects.add(object); }
    void removeFastUIObject(const Updated& object) { _fastUIObjects.remove(object); }
    /// Shows new values at once.
    void updateUI() { _uiObjects.update(0); }

    // The loops.

    /// Structures get the time since they were stopped.
    void startUpdates();
    void stopUpdates();
    [[nodiscard]] bool isRunning() const { return _running; }
    /// While a full-screen picture covers the city nobody walks or drives.
    void stopRenderingAndObjects();
    void resumeRenderingAndObjects();
    void stopMovingObjects();
    void resumeMovingObjects();

    // What the city consists of: "grey", "venue", "friend", "foundation", "residence", "improvement" and
    // "structure".

    void countStats();
    void setCountDirty() { _recountRequired = true; }
    [[nodiscard]] int getStat(const std::string& kind) const;
    /// Those that are more than grey shells: venues and homes.
    [[nodiscard]] int getUpgradedBuildingCount() const;

    // Loading and saving, as the sync controller asks for it.

    /// The loops must stand still.
    void clearMap();
    /// Makes up for the time since the loaded city was saved.
    void advanceLoadTime();
    /// Structures out of view, too, get the time that they missed and these seconds.
    void updateAllMapObjects(double seconds);

    // The app's life.

    enum class Ready { unchanged, yes };
    /// Before start-up has said that the game is ready, nothing happens.
    void start(Ready ready = Ready::unchanged);
    void stop();
    /// false when this version is too old to be played; the player is told.
    bool tryToUpdate();
    /// Asks for a rating when one is due.
    void rateApp();

    void handleEvent(const std::string& event, const quarlo::EventValues& values) override;
    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    template <class Object>
    using Objects = WalkedList<std::shared_ptr<Object>>;

    enum class Which { inView, all };
    /// The map's clock goes on by so many seconds; each structure gets what it missed since its last update.
    void updateMapObjects(double seconds, Which which);
    void updateFastUI(double seconds);
    void updatePlayer(double seconds);
    void followClock(double expectedTime);
    /// The clock may have been set back since then.
    void acceptSavedTime(double savedTime);
    /// Of the app; 0 when it has none.
    [[nodiscard]] static int versionCode();
    void listenToApp();
    void saveOnMemoryWarning();

    Objects<Structure> _mapObjects;
    /// The map's clock when each was last updated.
    std::unordered_map<const quarlo::MapObject*, double> _updatedAt;
    double _mapClock = 0;
    std::vector<std::shared_ptr<quarlo::MapObject>> _visible;  ///< kept for its memory
    Objects<quarlo::MapObject> _mapRoadworks;
    Objects<quarlo::GameObject> _mapBubbles, _paradeObjects;
    Objects<MapUnit> _units;
    UpdateList _uiObjects, _fastUIObjects;

    std::deque<double> _deltaQueue;
    double _deltaTime = 0;

    std::map<std::string, int> _stats;
    bool _recountRequired = false;

    struct Loops {
        quarlo::GameLoop fastUI, mapObjects, bubbles, roadworks, units, parade, peeps, cars, player, ui;
    } _loops;
    bool _running = false;
    bool _gameIsReady = false;
    bool _objectsAreStopped = false;  ///< also before the loops start
    pelk::TimerHandle _coveringCity;
    std::optional<double> _pauseTime;
    double _lostTime = 0;              ///< of a device that has forgotten what year it is
    std::optional<double> _lastTime;   ///< at the player's last update
    std::optional<double> _savedTime;  ///< of a city that was just loaded
    std::optional<double> _lastMemorySave;
    std::shared_ptr<bool> _alive = std::make_shared<bool>();
};

[[nodiscard]] GameController& gameController();

}  // namespace vandrel
