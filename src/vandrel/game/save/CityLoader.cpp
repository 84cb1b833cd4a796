#include "vandrel/game/save/CityLoader.h"

#include "pelk/base/contains.h"
#include "quarlo/base/YieldHelper.h"
#include "quarlo/device/Host.h"
#include "quarlo/device/System.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/system/RenderService.h"
#include "vandrel/config/server/ConfigHelper.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/base/whenTownIsFree.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/missions/ParadeMissionController.h"
#include "vandrel/game/map/peeps/PeepController.h"
#include "vandrel/game/map/street/KeyController.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/serverSettings.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/LevelUps.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/save/SaveFile.h"
#include "vandrel/game/save/SyncController.h"
#include "vandrel/game/save/cityReset.h"
#include "vandrel/game/save/loadingScreen.h"
#include "vandrel/game/storePage.h"

#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::tr;

constinit const quarlo::Logger cityLoaderLog(CityLoader::kClassName);

/// Saves of earlier versions have it.
constexpr const char* noLongerSaved = "visits";

void coverCity() {
    if (!quarlo::renderService().isLoading()) showLoadingScreen();
}

/// Gives the player at once what the tutorial's steps hand out one by one.
void skipTutorial() {
    for (const auto& [name, value] : Player::FINAL_PERMANENT_TRIGGERS()) {
        getPlayer().setPermanentTrigger(name, value);
    }
    getBook().advanceFTUELevel(static_cast<int>(tables().book.ftueChapters.size()) + 1);
    getBook().setup();
}

void tellDamaged() {
    screens().showMessage(
        {.title = tr("POPUP_SAVE_DAMAGED_TITLE", "We couldn't open your city"),
         .text =
             tr("POPUP_SAVE_DAMAGED_DESC",
                "Its file is damaged. We put it aside and gave you a new city. Write to us (see Settings, "
                "Privacy Policy), and we'll try to bring the old one back."),
         .buttons = {{.title = tr("POPUP_SAVE_DAMAGED_OK", "Got it")}}});
}

}  // namespace

void CityLoader::addService(SavedService service) { _services.push_back(std::move(service)); }

SavedRoots CityLoader::getRoots() const {
    SavedRoots roots = {{gameRoot, &gameController()}};
    for (const SavedService& service : _services) roots.emplace_back(service.name, service.record);
    return roots;
}

// Open and close

void CityLoader::open() {
    if (!_isCityLoaded) {
        _isClosed = false;
        if (!_loading.isRunning()) _loading = pelk::start(loadCity());
        return;
    }
    gameController().startUpdates();
    // From here on it may be saved: it has caught up with the time of the pause as a whole.
    _isClosed = false;
    gameLoops().updateUI();
    quarlo::renderService().hideLoadingScreen();
}

void CityLoader::close() {
    _isClosed = true;
    gameController().stopUpdates();
    coverCity();
}

void CityLoader::forgetCity() {
    coverCity();
    gameController().stopUpdates();
    gameController().stopZOrderCoroutine();
    _loading.stop();
    _isCityLoaded = false;
}

void CityLoader::reload() {
    // While the old city still stands: whoever shows something of it closes it.
    quarlo::events().fire(LeavingCity());
    setActionState();
    forgetCity();
    ++_reloads;
    open();
}

void CityLoader::changeCity(std::shared_ptr<City> city, Json record) {
    forgetCity();
    const auto& host = city->visited();
    getPlayer().setGuesting(host ? std::optional(host->id) : std::nullopt);
    _loading = pelk::start(exchangeCity(std::move(city), std::move(record)));
}

CityLoader::Belongings CityLoader::countBelongings() {
    return {wallet().getCoins(), wallet().getPremium(), city().getMapObjects().size()};
}

bool CityLoader::isUntouched() const { return _asFounded && *_asFounded == countBelongings(); }

// The server

void CityLoader::tellOnline() {
    // Who still has to choose between two cities isn't in yet.
    const bool isLetIn = gameClient().isLoggedIn() && getSyncController().maySend();
    if (!isLetIn || !_isCityLoaded || _isClosed || isGuesting()) return;
    // Prices don't change in a shop that is open.
    if (serverConfigurationChecksum() != _configuration) whenTownIsFree([this] { renewTables(); });
    quarlo::events().fire(CameOnline());
}

void CityLoader::takeServerConfiguration() {
    _configuration = serverConfigurationChecksum();
    const auto configuration = readServerConfiguration();
    if (!configuration) return;
    cityLoaderLog.info("Merging config with online config");
    ConfigHelper::mergeIntoConfig(*configuration, tablesToChange());
}

/// A city that stands for days sees what a new one would begin with.
void CityLoader::renewTables() {
    if (serverConfigurationChecksum() == _configuration) return;
    takeServerConfiguration();
    getPlayer().getTechTree().collectBuildingUnlocks();
    gameLoops().refreshUI();
    if (isTooOld()) quarlo::events().fire(DemandedUpdate());
    tryToUpdate();
}

// Loading

pelk::Task CityLoader::loadCity() {
    // The loading picture must be on the screen before the long steps.
    co_await pelk::nextFrame();
    co_await pelk::nextFrame();

    _asFounded.reset();
    takeServerConfiguration();  // first, for the quests begin anew with what it says of them
    for (const SavedService& service : _services) service.stop();
    co_await pelk::nextFrame();
    getMapController().getFunMap().resetCameraBounds();
    cityLoaderLog.info("Loading buildings and player data...");
    while (saveFile().isComing()) co_await pelk::nextFrame();
    SaveFile::Content content = saveFile().read();
    const double refund = refundForReset(content.state);
    if (refund > 0) content = SaveFile::firstCity();
    co_await pelk::nextFrame();
    co_await restore(std::move(content.state));
    cityLoaderLog.info("...done.");
    const bool isTutorialOver = hasTrigger(PermanentTriggers::FTUE_PARADE_MISSION_FINISHED);
    if (!quarlo::host().tutorial && !isTutorialOver) skipTutorial();
    const bool isRefunded = payRefund(refund);
    if (content.origin == SaveFile::Content::Origin::firstCity && refund == 0) _asFounded = countBelongings();
    co_await prepareCity();
    if (isRefunded) tellRefund(refund);
    if (content.origin == SaveFile::Content::Origin::damaged) tellDamaged();
}

pelk::Task CityLoader::restore(Json state) {
    SavedRoots roots = getRoots();
    _unknownRoots = Json::object();
    for (const auto& [name, record] : state.items()) {
        const bool isKnown = pelk::contains(roots, name, &SavedRoots::value_type::first);
        if (name != SaveFile::timeRoot && name != noLongerSaved && !isKnown) _unknownRoots[name] = record;
    }
    co_await restoreGame(std::move(state), std::move(roots));
    quarlo::events().fire(GameEvents::DESERIALIZATION_FINISHED);
}

pelk::Task CityLoader::exchangeCity(std::shared_ptr<City> city, Json record) {
    co_await pelk::nextFrame();
    co_await pelk::nextFrame();
    for (const SavedService& service : _services) service.pause();
    takeServerConfiguration();
    getMapController().getFunMap().resetCameraBounds();
    co_await restoreCity(std::move(record), std::move(city));
    quarlo::events().fire(GameEvents::DESERIALIZATION_FINISHED);
    co_await prepareCity();
}

/// From a map that was just filled to a city that lives, one long step after the other.
pelk::Task CityLoader::prepareCity() {
    co_await pelk::nextFrame();
    getMapController().getMap().recalculateZOrder();
    // Houses would else appear one by one before the player's eyes.
    do {
        co_await pelk::nextFrame();
    } while (quarlo::deckService().isLoading() || getMapController().getMap().isRanking());

    // A small city opens in a few frames; a large one needs a pause after each step.
    quarlo::yieldHelper().start(quarlo::Slicing::on);
    const auto breathe = [] { return quarlo::yieldHelper().yield(quarlo::Slicing::on); };
    getMapController().centerOnPosition(tables().misc.startCameraPosition, 0.5);
    if (isTooOld()) quarlo::events().fire(DemandedUpdate());
    for (const SavedService& service : _services) service.start();
    _ambience.play();
    co_await breathe();
    getMapController().getMap().enableObjectCulling();
    co_await breathe();
    getKeyController().attemptSpawnRandomKeys();
    getPeepController().updateVisitableBuildingsList();
    co_await pelk::nextFrame();
    gameController().advanceLoadTime();
    getPlayer().getTechTree().collectBuildingUnlocks();
    city().countStats();
    co_await pelk::nextFrame();
    quarlo::yieldHelper().start(quarlo::Slicing::on);
    getSyncController().saveLoadedCity();
    co_await breathe();
    // What its first picture costs is spent behind the loading picture, in a frame of its own.
    quarlo::renderService().setWorldStill(false);
    co_await pelk::nextFrame();
    co_await pelk::nextFrame();
    letCityLive();
}

void CityLoader::letCityLive() {
    getParadeMissionController().clearCurrentMission();
    getParadeMissionController().loadMissionFromUserID();
    if (!_isClosed) gameController().startUpdates();
    gameLoops().updateUI();
    quarlo::system().freeMemory();
    FriendManager& friends = getPlayer().getFriendManager();
    if (const auto& host = city().visited()) {
        friends.setGuestFriendManager(host->id, host->player);
    } else {
        friends.setGuestFriendManager();
    }
    _isCityLoaded = true;
    getSyncController().payOwedGems();  // those that came since it was saved
    if (!isGuesting()) quarlo::events().fire(SavedScreen());
    if (!_isClosed) quarlo::renderService().hideLoadingScreen();

    quarlo::events().fire(GameEvents::STARTUP);
    tellOnline();
    levelUps().dequeueLevelupPopup();
    tryToUpdate();
    if (getSyncController().maySave()) rateApp();
}

}  // namespace vandrel
