#pragma once

#include "pelk/base/Json.h"
#include "pelk/time/Task.h"
#include "vandrel/game/Ambience.h"
#include "vandrel/game/save/restoring.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {
class Saved;
}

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

/// The player's own city stands, still behind the loading picture: the screen that the save names opens.
struct SavedScreen {
    static constexpr const char* name = "savedScreen";
};

/// Brings a city onto the map and to life: the player's own from the save, or a friend's.
class CityLoader {
public:
    static constexpr const char* kClassName = "vandrel.game.CityLoader";

    ~CityLoader() { _loading.stop(); }

    /// From `start/`, before the first city is loaded.
    void addService(SavedService service);

    /// Brings the saved city or the first one; after a pause the one that stands.
    void open();
    /// Covers the city, which stands still until `open`. One that is being loaded gets ready all the same.
    void close();
    [[nodiscard]] bool isClosed() const { return _isClosed; }
    /// Another city lies in the save: everything is made anew from it.
    void reload();
    /// Another city takes the place of that on the map: a friend's, or the own one again. The player stays
    /// the same. Of the record, which is like a save's, only the city is read.
    void changeCity(std::shared_ptr<City> city, pelk::Json record);

    /// Whether a city, also a friend's, stands whole.
    [[nodiscard]] bool isCityLoaded() const { return _isCityLoaded; }
    /// The city was founded since the app's start, and nobody has earned, paid or built anything in it yet.
    [[nodiscard]] bool isUntouched() const;
    /// Fires `CameOnline`, if so it is: a login may come before the city, or while the player is at a
    /// friend's.
    void tellOnline();
    /// How often another city has taken the place of the player's own.
    [[nodiscard]] int countReloads() const { return _reloads; }

    /// The outermost objects of the save, and what a newer version wrote beside them.
    [[nodiscard]] SavedRoots getRoots() const;
    [[nodiscard]] const pelk::Json& getUnknownRoots() const { return _unknownRoots; }

private:
    void forgetCity();
    void takeServerConfiguration();
    void renewTables();
    pelk::Task loadCity();
    pelk::Task restore(pelk::Json state);
    pelk::Task exchangeCity(std::shared_ptr<City> city, pelk::Json record);
    pelk::Task prepareCity();
    void letCityLive();

    std::vector<SavedService> _services;
    std::optional<std::string> _configuration;  ///< checksum of the server's, as the tables hold it
    pelk::Json _unknownRoots;
    Ambience _ambience;
    pelk::TaskHandle _loading;
    /// What a new city has to begin with.
    struct Belongings {
        double coins = 0, gems = 0;
        std::size_t structures = 0;
        bool operator==(const Belongings&) const = default;
    };
    [[nodiscard]] static Belongings countBelongings();

    std::optional<Belongings> _asFounded;  ///< none in a city that came out of a save
    bool _isCityLoaded = false;
    bool _isClosed = true;
    int _reloads = 0;
};

[[nodiscard]] CityLoader& cityLoader();

}  // namespace vandrel
