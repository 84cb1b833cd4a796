#include "vandrel/game/SyncController.h"

#include "pelk/Platform.h"
#include "quarlo/base/YieldHelper.h"
#include "quarlo/device/Host.h"
#include "quarlo/device/System.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "quarlo/serialization/Serializer.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/system/RenderService.h"
#include "vandrel/config/server/serverConfiguration.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/cityReset.h"
#include "vandrel/game/loadingScreen.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/missions/ParadeMissionController.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/peeps/CarController.h"
#include "vandrel/game/map/peeps/PeepController.h"
#include "vandrel/game/map/street/KeyController.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/newHouses.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/online/serverSettings.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/dailyReward.h"
#include "vandrel/game/player/redeem.h"

#include <algorithm>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::tr;

constinit const quarlo::Logger logger(SyncController::kClassName);

constexpr const char* timeRoot = "timestamp";

void coverCity() {
    if (!quarlo::renderService().isLoading()) showLoadingScreen();
}

/// All timers of the city follow the server's clock, so it must not be centuries off.
bool isDate(double seconds) { return seconds > 1.7e9 && seconds < 1e10; }

/// Gives the player at once what the tutorial's steps hand out one by one.
void skipTutorial() {
    for (const auto& [name, value] : Player::FINAL_PERMANENT_TRIGGERS()) {
        player().setPermanentTrigger(name, value);
    }
    book().advanceFTUELevel(static_cast<int>(tables().book.ftueChapters.size()) + 1);
    book().setup();
}

}  // namespace

SyncController::SyncController() : _saveTimer(pelk::every(tables().misc.syncTime, [this] { save(); })) {
    hearServer();
    quarlo::events().addEventHandler(*this, {GameEvents::WORTH_SAVING});
}

void SyncController::handleEvent(const quarlo::Event& /*event*/) { save(); }

SyncController::~SyncController() {
    _saveTimer.stop();
    _loading.stop();
    _file.finish();
}

void SyncController::hearServer() {
    using E = ServerEvents;
    gameClient().on(E::STATE_PUSHED, [this](const Json& payload) {
        logger.info("State Pushed");
        if (payload["checksum"] != _unsent.value_or("")) return;
        _unsent.reset();
        for (const auto& then : std::exchange(_afterSending, {})) then();
    });
    gameClient().on(E::LOGGEDIN, [this](const Json& payload) {
        const double now = pelk::readNumber(payload, "current_ts").value_or(0);
        if (isDate(now)) gameClock().setServerTimestamp(now);
    });
    gameClient().on(E::SERVER_TIMESTAMP, [this](const Json& payload) {
        const double now = payload["date_ts"];
        if (!isDate(now)) return logger.error("The server's clock is wrong:", now);
        gameClock().setServerTimestamp(now);
        player().setTimeAdjustment(now);
        if (_isCityLoaded && isCityAtRest()) offerDailyReward(now);
    });
    gameClient().on(E::REDEEM_CODE, hearCodeAnswer);
}

void SyncController::addService(SavedService service) { _services.push_back(std::move(service)); }

// Start and stop

void SyncController::start() {
    coverCity();
    if (!_isCityLoaded) _file.prepare();
    _login.login();
}

void SyncController::startCity() {
    _isStopped = false;
    if (!_isCityLoaded) {
        if (!_loading.isRunning()) _loading = pelk::start(loadCity());
        return;
    }
    gameController().startUpdates();
    gameLoops().updateUI();
    quarlo::renderService().hideLoadingScreen();
    gameClient().getServerTimestamp();
}

void SyncController::reload() {
    coverCity();
    // While the old city still stands: whoever shows something of it closes it.
    quarlo::events().fire(GameEvents::LEAVING_CITY);
    setActionState();
    gameController().stopUpdates();
    _loading.stop();  // it has read the other city already
    _isCityLoaded = false;
    ++_reloads;
    startCity();
}

void SyncController::hold() {
    save();
    _isStopped = true;
    gameController().stopUpdates();
    coverCity();
}

void SyncController::stop() {
    hold();
    // The app may never wake up again: the save has to be on the disk, and on its way to the server. That is
    // noted on the disk in between.
    for (int written = 0; written < 2; ++written) {
        _file.finish();
        pelk::platform().gameThread.run();
    }
    if (!_unsent || !_login.maySend()) gameClient().disconnect();
    _login.stop();
}

bool SyncController::isOffline() const { return gameClient().isOffline(); }

// Saving

bool SyncController::isCityAtRest() const {
    return !_isStopped && !player().isGuesting() && !structureBuyer().isBuying() && !parade().isRunning();
}

void SyncController::save() {
    if (!_isCityLoaded || !isCityAtRest() || _saving.isLocked()) return;
    gameController().rateApp();
    city().updateAllMapObjects(1);
    store();
}

SavedRoots SyncController::getRoots() const {
    SavedRoots roots = {{gameRoot, &gameController()}};
    for (const SavedService& service : _services) roots.emplace_back(service.name, service.record);
    return roots;
}

void SyncController::store() {
    const SavedRoots roots = getRoots();
    quarlo::Serializer serializer;
    serializer.setSerializationTable({roots.begin(), roots.end()});
    Json state = serializer.serialize();
    state[timeRoot] = gameClock().getTime();
    for (const auto& [name, record] : _unknownRoots.items()) {
        if (!state.contains(name)) state[name] = record;
    }
    const auto hear = [this, waiting = std::exchange(_afterSave, {})](const auto& stored) {
        if (stored) {
            for (const auto& then : waiting) then();
        } else {
            _afterSave.insert(_afterSave.begin(), waiting.begin(), waiting.end());
        }
        hearWritten(stored);
    };
    _file.write(std::move(state), _whileAlive(hear));
}

void SyncController::afterSending(std::function<void()> then) {
    // The server gets each save as soon as it is written.
    afterSave([this, then = std::move(then)] { _afterSending.push_back(then); });
}

void SyncController::sendWhatIsNew() {
    if (_unsent) save();
}

void SyncController::hearWritten(const std::optional<quarlo::StoredFile>& stored) {
    if (stored) {
        _toldUnwritten = false;
        SaveFile::forgetReplaced();
        _unsent = stored->checksum;
        if (!_login.maySend()) return;
        // A game that is killed now must know the server's copy again as its own. Meanwhile another city may
        // have come.
        SaveFile::markShared(stored->checksum, _whileAlive([this, save = *stored, reloads = _reloads] {
                                 if (reloads == _reloads && _login.maySend())
                                     gameClient().pushState(save.text, save.checksum);
                             }));
    } else if (!_toldUnwritten) {
        _toldUnwritten = true;
        screens().showMessage(
            {.title = tr("POPUP_NOT_SAVED_TITLE", "Your city can't be saved"),
             .text = tr("POPUP_NOT_SAVED_DESC",
                        "Is there room left on this device? We keep trying. Until it works, what you do now "
                        "is lost when you leave the game."),
             .buttons = {{.title = tr("POPUP_NOT_SAVED_OK", "Got it")}}});
    }
}

// Loading

pelk::Task SyncController::loadCity() {
    // The loading picture must be on the screen before the long steps.
    co_await pelk::nextFrame();
    co_await pelk::nextFrame();

    for (const SavedService& service : _services) service.stop();
    co_await pelk::nextFrame();
    mapController().getFunMap().resetCameraBounds();
    if (const auto configuration = readServerConfiguration()) {
        applyServerConfiguration(*configuration, tablesToChange());
    }
    logger.info("Loading buildings and player data...");
    while (_file.isComing()) co_await pelk::nextFrame();
    SaveFile::Content content = _file.read();
    const double refund = refundForReset(content.state);
    if (refund > 0) content = SaveFile::firstCity();
    if (content.origin == SaveFile::Content::Origin::saved)
        addNewHouses(content.state, SaveFile::firstCity().state, tables());
    co_await pelk::nextFrame();
    co_await restore(std::move(content.state));
    const bool isTutorialOver = hasTrigger(PermanentTriggers::FTUE_PARADE_MISSION_FINISHED);
    if (!quarlo::host().tutorial && !isTutorialOver) skipTutorial();
    payRefund(refund);
    co_await openCity();
    if (content.origin == SaveFile::Content::Origin::damaged) tellDamaged();
}

void SyncController::changeCity(std::shared_ptr<City> city, Json record) {
    coverCity();
    gameController().stopUpdates();
    _loading.stop();
    _isCityLoaded = false;
    const auto& host = city->visited();
    player().setGuesting(host ? std::optional(host->id) : std::nullopt);
    _loading = pelk::start(exchangeCity(std::move(city), std::move(record)));
}

pelk::Task SyncController::exchangeCity(std::shared_ptr<City> city, Json record) {
    co_await pelk::nextFrame();
    co_await pelk::nextFrame();
    for (const SavedService& service : _services) service.pause();
    mapController().getFunMap().resetCameraBounds();
    co_await restoreCity(std::move(record), std::move(city));
    co_await openCity();
}

/// From a map that was just filled to a city that lives, one long step after the other.
pelk::Task SyncController::openCity() {
    co_await pelk::nextFrame();
    mapController().getMap().recalculateZOrder();
    // Houses would else appear one by one before the player's eyes.
    do {
        co_await pelk::nextFrame();
    } while (quarlo::deckService().isLoading() || mapController().getMap().isRanking());

    // A small city opens in a few frames; a large one needs a pause after each step.
    quarlo::yieldHelper().start(quarlo::Slicing::on);
    const auto breathe = [] { return quarlo::yieldHelper().yield(quarlo::Slicing::on); };
    mapController().centerOnPosition(tables().misc.startCameraPosition, 0.5);
    for (const SavedService& service : _services) service.start();
    _ambience.play();
    co_await breathe();
    mapController().getMap().enableObjectCulling();
    co_await breathe();
    keyController().attemptSpawnRandomKeys();
    peepController().updateVisitableBuildingsList();
    co_await pelk::nextFrame();
    gameController().advanceLoadTime();
    _login.payOwedGems();
    player().getTechTree().collectBuildingUnlocks();
    city().countStats();
    co_await pelk::nextFrame();
    quarlo::yieldHelper().start(quarlo::Slicing::on);
    // Who is seen at home has what he won in a friend's city, also if the game ends right now.
    if (isCityAtRest() && !_saving.isLocked()) store();
    co_await breathe();
    // What its first picture costs is spent behind the loading picture, in a frame of its own.
    quarlo::renderService().setWorldStill(false);
    co_await pelk::nextFrame();
    co_await pelk::nextFrame();
    letCityLive();
}

void SyncController::letCityLive() {
    paradeMissionController().clearCurrentMission();
    paradeMissionController().loadMissionFromUserID();
    if (!_isStopped) gameController().startUpdates();
    gameLoops().updateUI();
    quarlo::system().freeMemory();
    _isCityLoaded = true;
    if (!_isStopped) quarlo::renderService().hideLoadingScreen();

    FriendManager& friends = player().getFriendManager();
    if (const auto& host = city().visited()) {
        friends.setGuestFriendManager(host->id, host->player);
    } else {
        friends.setGuestFriendManager();
    }
    quarlo::events().fire(GameEvents::STARTUP);
    player().dequeueLevelupPopup();
    gameController().tryToUpdate();
    gameClient().getServerTimestamp();
}

pelk::Task SyncController::restore(Json state) {
    SavedRoots roots = getRoots();
    _unknownRoots = Json::object();
    for (const auto& [name, record] : state.items()) {
        const bool isKnown = std::ranges::find(roots, name, &SavedRoots::value_type::first) != roots.end();
        if (name != timeRoot && !isKnown) _unknownRoots[name] = record;
    }
    co_await restoreGame(std::move(state), std::move(roots));
    quarlo::events().fire(GameEvents::DESERIALIZATION_FINISHED);
}

void SyncController::tellDamaged() {
    screens().showMessage(
        {.title = tr("POPUP_SAVE_DAMAGED_TITLE", "We couldn't open your city"),
         .text =
             tr("POPUP_SAVE_DAMAGED_DESC",
                "Its file is damaged. We put it aside and gave you a new city. Write to us, and we'll try "
                "to bring the old one back."),
         .buttons = {{.title = tr("POPUP_SAVE_DAMAGED_OK", "Got it")}}});
}

}  // namespace vandrel
