#pragma once

#include "pelk/base/Json.h"
#include "quarlo/map/Cell.h"
#include "quarlo/map/MapObject.h"
#include "vandrel/game/base/ObjectList.h"
#include "vandrel/game/base/inThisCity.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

namespace vandrel {

class Structure;

/// Another player, as the server tells of him.
struct Friend {
    std::string id;
    pelk::Json player;  ///< his player record
};

/// What stands on the map: the own city or a friend's. For each load there is a new one; whoever still holds
/// an old one finds nothing in it.
class City {
public:
    City() = default;
    explicit City(Friend visited) : _visited(std::move(visited)) {}

    /// Whose city it is; none at home.
    [[nodiscard]] const std::optional<Friend>& visited() const { return _visited; }

    /// Without a cell it comes to the one that it brings along.
    void addMapObject(const std::shared_ptr<Structure>& structure, std::optional<quarlo::Cell> cell = {});
    /// Takes it off the map. The object is its callers' to destroy.
    void removeMapObject(const std::shared_ptr<Structure>& structure);
    /// Takes all of them off the map, for good.
    void clear();
    /// Takes one structure off the map, so that a loading screen can clear a city bit by bit. There must be
    /// one left.
    void clearOne();
    [[nodiscard]] const std::vector<std::shared_ptr<Structure>>& getMapObjects() const {
        return _mapObjects.list();
    }
    /// nullptr where none stands.
    [[nodiscard]] std::shared_ptr<Structure> structureAt(quarlo::Cell cell) const;

    /// Structures of a kind that this version doesn't know. They stay in the save as they are.
    void keepUnread(std::vector<pelk::Json> records) { _unread = std::move(records); }
    [[nodiscard]] const std::vector<pelk::Json>& getUnread() const { return _unread; }

    // Each second those in view live on, with all the time that they missed.

    void updateVisibleMapObjects(double seconds);
    /// The same for all of them, in view or not.
    void updateAllMapObjects(double seconds);
    /// Lets one live through what it missed, before something happens to it that this time must not wear off.
    void catchUp(quarlo::MapObject& object);

    // What the city consists of: "grey", "venue", "friend", "foundation", "residence", "improvement" and
    // "structure".

    void countStats();
    void setCountDirty() { _recountRequired = true; }
    [[nodiscard]] int getStat(const std::string& kind) const;
    /// Those that are more than grey shells: venues and homes.
    [[nodiscard]] int getUpgradedBuildingCount() const;

private:
    void bringUpToDate(quarlo::MapObject& object);

    std::optional<Friend> _visited;
    ObjectList<Structure> _mapObjects;
    std::vector<pelk::Json> _unread;
    double _clock = 0;
    /// The clock when each was last updated.
    std::unordered_map<const quarlo::MapObject*, double> _updatedAt;
    std::vector<std::shared_ptr<quarlo::MapObject>> _visible;  ///< kept for its memory

    std::map<std::string, int> _stats;
    bool _recountRequired = true;
};

/// The city that is on the map now.
[[nodiscard]] City& city();

}  // namespace vandrel
