#include "pelk/base/guard.h"
#include "quarlo/base/YieldHelper.h"
#include "quarlo/device/System.h"
#include "quarlo/events/Events.h"
#include "quarlo/log/Logger.h"
#include "quarlo/serialization/PackedList.h"
#include "quarlo/serialization/append.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/MapUnits.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/peeps/CarController.h"
#include "vandrel/game/map/peeps/PeepController.h"
#include "vandrel/game/map/street/KeyController.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/street/ProtestersController.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/street/RoadworksController.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/DefaultClub.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::append;

constinit const quarlo::Logger gameRecordLog(GameController::kClassName);

/// When somebody who lives on left the city.
constexpr const char* leftAt = "leftAt";
/// By what a bought boost multiplied its venues' earnings then.
constexpr const char* boostThen = "boostThen";

void appendCity(Json& record, Json structures) {
    append(record, "mapobjects", std::move(structures));
    append(record, "roadworks", quarlo::saved(getRoadworksController().getRoadworks()));
    append(record, "protesters", quarlo::saved(getProtestersController().getProtesters()));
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
    append(record, "player", quarlo::saved(*_player));
    quarlo::PackedList structures(city().getMapObjects().size());
    for (const auto& structure : city().getMapObjects()) structures.add(quarlo::saved(*structure));
    for (const Json& unread : city().getUnread()) structures.add(unread);
    appendCity(record, structures.take());
    append(record, "defaultClub", quarlo::saved(*_defaultClub));
    append(record, "book", quarlo::saved(*_book));
    append(record, "versionCode", versionCode());
    append(record, "time", _playerTime.value_or(gameClock().getTime()));
    return record;
}

Json GameController::leaveCity() const {
    city().updateAllMapObjects(0);
    Json structures = quarlo::saved(city().getMapObjects());
    for (const Json& unread : city().getUnread()) structures.push_back(unread);
    Json record = quarlo::makeRecord(5);
    appendCity(record, std::move(structures));
    append(record, leftAt, gameClock().getTime());
    append(record, boostThen, _player->getIAPVenueBoost().multiplier);
    return record;
}

void GameController::deserialize(const quarlo::SavedRecord& record) {
    gameRecordLog.debug("Starting Deserialization");
    gameRecordLog.debug("... Clearing map");
    clearMap();  // while the player to whom it belongs is still there
    record.read("defaultClub", _defaultClub);
    std::shared_ptr<Player> savedPlayer;
    if (record.read("player", savedPlayer)) {
        gameRecordLog.debug("... Setting player data");
        setPlayer(std::move(savedPlayer));
    }
    _book = std::make_shared<Book>();
    record.read("book", _book);
    _book->setup();

    setCity(std::make_shared<City>());
    readCity(record);
    _playerTime.reset();
    record.read("time", _playerTime);
    _cityTime = _playerTime;
}

void GameController::readCity(const quarlo::SavedRecord& record) {
    record.read("mapobjects", _arrivals.structures);
    city().keepUnread(record.unread("mapobjects"));
    record.read("roadworks", _arrivals.roadworks);
    record.read("protesters", _arrivals.protesters);

    _cityTime.reset();
    record.read(leftAt, _cityTime);
    // One that has ended since still counts here, up to its end.
    const Player::VenueBoost boost = _player->getIAPVenueBoost();
    if (double factor = 1; boost.multiplier <= 1 && record.read(boostThen, factor) && factor > 1)
        _player->setIAPVenueBoost(factor, boost.endTime);
}

pelk::Task GameController::fillCity() {
    const Arrivals arrivals = std::exchange(_arrivals, {});
    for (const auto& structure : arrivals.structures) {
        // One that can't stand must not cost the player all the others.
        gameRecordLog.debug("... Adding map object", structure->getId());
        pelk::guarded([&] { city().addMapObject(structure); });
        co_await quarlo::yieldHelper().yield(quarlo::Slicing::on);
    }
    for (const auto& works : arrivals.roadworks) {
        const bool stands =
            !works->isDone() && getRoadworksController().addRoadworks(works, works->getCellPos());
        if (!stands) works->destroy();
    }
    for (const auto& group : arrivals.protesters) {
        if (!getProtestersController().addProtesters(group, group->getCellPos())) group->destroy();
    }

    // A construction that could not be restored gives its builder back.
    if (!city().visited()) {
        crew().setBusyBuilders(
            static_cast<int>(std::ranges::count_if(city().getMapObjects(), &Structure::isConstructing)));
    }
    const auto& host = city().visited();
    updateAssets(host ? pelk::readInt(host->player, "level").value_or(0) : playerLevel());
    quarlo::events().fire(CityFilled());

    gameRecordLog.debug("... Initializing grid");
    getMapController().getMap().initGrid();
    getMapController().updateFunLocations();
    gameRecordLog.debug("Deserialize Done");
}

void GameController::setCity(std::shared_ptr<City> city) {
    clearMap();
    _city = std::move(city);
}

void GameController::clearStreets() {
    parade().abandon();
    getCarController().removeAllCars();
    getPeepController().clear();
    getKeyController().clear();
    getProtestersController().clear();
    getRoadworksController().clear();
}

pelk::Task GameController::clearMapSlowly() {
    clearStreets();
    while (!city().getMapObjects().empty()) {
        city().clearOne();
        co_await quarlo::yieldHelper().yield(quarlo::Slicing::on);
    }
    clearMap();
}

void GameController::clearMap() {
    if (!pelk::expect(!_running, "Cant clear the map while updates are still running")) stopUpdates();
    clearStreets();
    city().clear();
    mapUnits().clearUnits();
    gameLoops().destroyParadeObjects();
}

}  // namespace vandrel
