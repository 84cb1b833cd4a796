#include "pelk/base/guard.h"
#include "quarlo/device/System.h"
#include "quarlo/events/Events.h"
#include "quarlo/serialization/append.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/GameEvents.h"
#include "vandrel/game/map/MapUnit.h"
#include "vandrel/game/map/parade/Protesters.h"
#include "vandrel/game/map/parade/Roadworks.h"
#include "vandrel/game/map/structures/Foundation.h"
#include "vandrel/game/map/structures/Improvement.h"
#include "vandrel/game/map/structures/Venue.h"

#include <algorithm>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::append;

const char* kindOf(const Structure& structure) {
    if (structure.isGrayBuilding()) return "grey";
    if (dynamic_cast<const Venue*>(&structure)) return "venue";
    if (structure.getFriend()) return "friend";
    if (dynamic_cast<const Foundation*>(&structure)) return "foundation";
    if (dynamic_cast<const Building*>(&structure)) return "residence";
    if (dynamic_cast<const Improvement*>(&structure)) return "improvement";
    return "structure";
}

template <class Object>
void destroyAll(WalkedList<std::shared_ptr<Object>>& objects) {
    objects.forEach([](const auto& object) { object->destroy(); });
    objects.clear();
}

}  // namespace

// Saving and loading

int GameController::versionCode() {
    const std::string code = quarlo::system().getAppVersionCode();
    return static_cast<int>(pelk::asNumber(code, pelk::NumericText::accept).value_or(0));
}

Json GameController::serialize() const {
    constexpr std::size_t mostMembers = 16;
    Json record = quarlo::makeRecord(mostMembers);
    append(record, "player", quarlo::saved(player()));
    append(record, "mapobjects", quarlo::saved(getMapObjects()));
    append(record, "roadworks", quarlo::saved(roadworksController().getRoadworks()));
    append(record, "protesters", quarlo::saved(protestersController().getProtesters()));
    append(record, "defaultClub", quarlo::saved(*game().defaultClub));
    append(record, "book", quarlo::saved(book()));
    append(record, "versionCode", versionCode());
    append(record, "time", getTime());
    return record;
}

void GameController::deserialize(const quarlo::SavedRecord& record) {
    clearMap();
    game().city = std::make_shared<City>();

    record.read("defaultClub", game().defaultClub);
    std::shared_ptr<Player> savedPlayer;
    if (record.read("player", savedPlayer)) setPlayer(std::move(savedPlayer));
    game().book = std::make_shared<Book>();
    record.read("book", game().book);
    book().setup();

    std::vector<std::shared_ptr<Structure>> structures;
    record.read("mapobjects", structures);
    for (const auto& structure : structures) addMapObject(structure);
    // A construction that could not be restored gives its builder back.
    player().setBusyBuilders(
        static_cast<int>(std::ranges::count_if(getMapObjects(), &Structure::isConstructing)));

    std::vector<std::shared_ptr<Roadworks>> roadworks;
    record.read("roadworks", roadworks);
    for (const auto& works : roadworks) {
        const bool stands =
            !works->isDone() && roadworksController().addRoadworks(works, works->getCellPos());
        if (!stands) works->destroy();
    }
    std::vector<std::shared_ptr<Protesters>> protesters;
    record.read("protesters", protesters);
    for (const auto& group : protesters) {
        if (!protestersController().addProtesters(group, group->getCellPos())) group->destroy();
    }

    chatSquare().setup();

    StructureMap& map = mapController().getMap();
    map.initGrid();
    mapController().updateFunLocations();

    _pauseTime.reset();
    _savedTime.reset();
    record.read("time", _savedTime);
    _recountRequired = true;
    quarlo::events().fire(GameEvents::DESERIALIZATION_FINISHED);
}

void GameController::clearMap() {
    if (!pelk::expect(!_running, "the map can't be cleared while its loops run")) stopUpdates();
    parade().abandon();
    carController().removeAllCars();
    peepController().clear();
    keyController().clear();
    protestersController().clear();
    roadworksController().clear();
    while (!getMapObjects().empty()) {
        const auto structure = getMapObjects().back();
        removeMapObject(structure);
        structure->destroy();
    }
    destroyAll(_units);
    destroyAll(_paradeObjects);
}

// What the city consists of

void GameController::countStats() {
    _recountRequired = false;
    _stats.clear();
    for (const auto& structure : getMapObjects()) ++_stats[kindOf(*structure)];
}

int GameController::getStat(const std::string& kind) const {
    const auto count = _stats.find(kind);
    return count == _stats.end() ? 0 : count->second;
}

int GameController::getUpgradedBuildingCount() const {
    return getStat("venue") + getStat("residence") + getStat("friend");
}

}  // namespace vandrel
