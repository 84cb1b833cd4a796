#pragma once

#include "pelk/base/WhileAlive.h"
#include "pelk/time/Task.h"
#include "pelk/time/Timer.h"
#include "quarlo/base/GameLoop.h"
#include "quarlo/events/Events.h"
#include "quarlo/serialization/Saved.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

class Book;
class City;
class DefaultClub;
class Player;
class Protesters;
class Roadworks;
class Structure;

/// Runs everything: the loops that let city, streets, player and screens live, pause and resume. Its record
/// is the city's part of the save.
class GameController : public quarlo::Saved, public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.GameController";
    struct EVENTS {
        static constexpr const char* StartedGameLoops = "startedGameLoops";
        /// The player wants to see the friends.
        static constexpr const char* OpenChatSquare = "openChatSquare";
    };

    GameController();

    // The player's own, and the city on the map. Never null.

    [[nodiscard]] const std::shared_ptr<Player>& getPlayer() const { return _player; }
    [[nodiscard]] const std::shared_ptr<Book>& getBook() const { return _book; }
    [[nodiscard]] const std::shared_ptr<DefaultClub>& getDefaultClub() const { return _defaultClub; }
    [[nodiscard]] const std::shared_ptr<City>& getCity() const { return _city; }
    /// Someone else plays from now on, or another copy of the same player.
    void setPlayer(std::shared_ptr<Player> player);

    // The loops.

    /// The player and the whole city get the time of a pause at once.
    void startUpdates();
    void stopUpdates();
    [[nodiscard]] bool isRunning() const { return _running; }
    /// The server may have put the clock right since the last second: the ends of what was bought move along,
    /// and the city doesn't live through those hours.
    void keepBoughtTime();
    /// While a full-screen picture covers the city nobody walks or drives.
    void stopRenderingAndObjects();
    void resumeRenderingAndObjects();
    void stopMovingObjects();
    void resumeMovingObjects();
    /// For a tap on the chat square: opens the friends, once the square is open.
    static void showChatWindow();
    /// Closes the magazine when it is open.
    static void hideBook();
    /// Fetches the pictures that this level needs, and shows them in place of what stood in for them.
    void updateAssets(int level = 0);

    // Loading and saving, as the sync controller asks for it.

    /// The loops must stand still.
    void clearMap();
    /// Another city is coming: what was loaded before needs no order any more.
    static void stopZOrderCoroutine();
    /// Clears the map of a large city: some structures leave in each frame.
    [[nodiscard]] pelk::Task clearMapSlowly();
    /// Puts another city, still empty, in the place of the one on the map, which is cleared first.
    void setCity(std::shared_ptr<City> city);
    /// Reads what will stand in the city from a save's record, and nothing about its player: so a friend's
    /// city can be read, too.
    void readCity(const quarlo::SavedRecord& record);
    /// Places what `readCity` has read, some of it in each frame.
    [[nodiscard]] pelk::Task fillCity();
    /// The city on the map as `readCity` takes it, with all the time that will have passed.
    [[nodiscard]] pelk::Json leaveCity() const;
    /// All that was just loaded lives on till now: the player since the save, a city since it was left.
    void advanceLoadTime();

    void handleEvent(const quarlo::Event& event) override;
    [[nodiscard]] std::string_view className() const override { return kClassName; }
    /// The app's build number; 0 when it has none.
    [[nodiscard]] static int versionCode();
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    static void clearStreets();
    void updatePlayer(double seconds);
    void followClock();
    /// Now, after a pause or a load: the player has lived on until here.
    double goOn();
    /// Goes on from the time of a save or a pause, also when the device's clock was set back since.
    void acceptSavedTime(double savedTime);

    std::shared_ptr<Player> _player;
    std::shared_ptr<Book> _book;
    std::shared_ptr<DefaultClub> _defaultClub;
    std::shared_ptr<City> _city;
    /// What `readCity` has read and `fillCity` will place.
    struct Arrivals {
        std::vector<std::shared_ptr<Structure>> structures;
        std::vector<std::shared_ptr<Roadworks>> roadworks;
        std::vector<std::shared_ptr<Protesters>> protesters;
    } _arrivals;

    struct Loops {
        quarlo::GameLoop fastUiLoop, mapObjectLoop, mapBubbleLoop, mapRoadworksLoop, unitLoop, paradeLoop,
            peepControllerLoop, carControllerLoop, playerLoop, uiLoop;
    } _loops;
    bool _running = false;
    bool _objectsAreStopped = false;  ///< also before the loops start
    bool _isPackMissing = false;      ///< a download of pictures failed
    pelk::Timer _coveringCity;
    // The game's time until which they have lived; nothing for those that are new.
    std::optional<double> _playerTime, _cityTime;
    double _deviceTime = 0;  ///< what the device's clock showed at that moment
    pelk::WhileAlive _whileAlive;
};

[[nodiscard]] GameController& gameController();

}  // namespace vandrel
