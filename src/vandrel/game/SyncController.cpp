#include "vandrel/game/SyncController.h"

#include "pelk/Platform.h"
#include "quarlo/device/System.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "quarlo/serialization/Deserializer.h"
#include "quarlo/serialization/Serializer.h"
#include "quarlo/system/RenderService.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/GameEvents.h"
#include "vandrel/game/loadingScreen.h"
#include "vandrel/game/map/parade/Protesters.h"
#include "vandrel/game/map/parade/Roadworks.h"
#include "vandrel/game/map/structures/StructureFactory.h"

#include <algorithm>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::Deserializer;
using quarlo::tr;

constinit const quarlo::Logger logger(SyncController::kClassName);

constexpr const char* gameRoot = "gameController";
constexpr const char* timeRoot = "timestamp";

/// Until the tutorial hands the triggers out one by one, a new player has them all.
void unlockWhatTheTutorialWill() {
    for (const auto& [name, value] : Player::FINAL_PERMANENT_TRIGGERS()) {
        player().setPermanentTrigger(name, value);
    }
    book().advanceFTUELevel(static_cast<int>(tables().book.ftueChapters.size()) + 1);
    book().setup();
}

std::vector<Deserializer::Creation> savedClasses() {
    std::vector<Deserializer::Creation> classes = {
        Deserializer::makes<Player>(),      Deserializer::makes<SectionInventory>(),
        Deserializer::makes<SectionItem>(), Deserializer::makes<Settings>(),
        Deserializer::makes<TechTree>(),    Deserializer::makes<FriendManager>(),
        Deserializer::makes<DefaultClub>(), Deserializer::makes<Book>(),
    };
    const std::shared_ptr<pelk::Layer>& streets = mapController().getMap().getObjectLayer();
    classes.push_back(
        {Protesters::kClassName, [streets](const Json&) { return std::make_shared<Protesters>(streets); }});
    classes.push_back(
        {Roadworks::kClassName, [streets](const Json&) { return std::make_shared<Roadworks>(streets); }});
    for (auto& structure : StructureFactory(mapController().getMap()).creationTable()) {
        classes.push_back(std::move(structure));
    }
    return classes;
}

}  // namespace

SyncController::SyncController() : _saveTimer(pelk::every(tables().misc.syncTime, [this] { save(); })) {}

SyncController::~SyncController() {
    _saveTimer.stop();
    _loading.stop();
    _file.finish();
}

void SyncController::addService(SavedService service) { _services.push_back(std::move(service)); }

void SyncController::updateServerTime(double seconds) {
    if (_serverTime) *_serverTime += seconds;
}

// Start and stop

void SyncController::start() {
    _isStopped = false;
    if (!quarlo::renderService().isLoading()) showLoadingScreen();
    if (!_isCityLoaded) {
        if (!_loading.isRunning()) _loading = pelk::start(loadCity());
        return;
    }
    gameController().startUpdates();
    gameController().updateUI();
    quarlo::renderService().hideLoadingScreen();
}

void SyncController::reload() {
    // While the old city still stands: whoever shows something of it closes it.
    quarlo::events().fire(GameEvents::LEAVING_CITY);
    player().setActionState();
    gameController().stopUpdates();
    _isCityLoaded = false;
    start();
}

void SyncController::stop() {
    _isStopped = true;
    // The app may never wake up again.
    _file.finish();
    if (!quarlo::renderService().isLoading()) showLoadingScreen();
}

// Saving

bool SyncController::canSaveNow() const {
    return _isCityLoaded && !_isStopped && _canSave && !player().isGuesting() &&
           !structureBuyer().isBuying() && !parade().isRunning();
}

void SyncController::save() {
    if (!canSaveNow()) return;
    gameController().rateApp();
    gameController().updateAllMapObjects(1);

    quarlo::Serializer serializer;
    quarlo::Serializer::Roots roots = {{gameRoot, &gameController()}};
    for (const SavedService& service : _services) roots.emplace_back(service.name, service.record);
    serializer.setSerializationTable(std::move(roots));
    Json state = serializer.serialize();
    state[timeRoot] = gameController().getTime();
    for (const auto& [name, record] : _unknownRoots.items()) {
        if (!state.contains(name)) state[name] = record;
    }
    _file.write(std::move(state), [this, alive = std::weak_ptr(_alive)](bool written) {
        if (!alive.expired()) hearWritten(written);
    });
}

void SyncController::hearWritten(bool written) {
    if (written) {
        _toldUnwritten = false;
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
    mapController().getFunMap().resetCameraBounds();
    logger.info("Loading buildings and player data...");
    SaveFile::Content content = _file.read();
    co_await pelk::nextFrame();
    restore(std::move(content.state));
    if (content.origin != SaveFile::Content::Origin::saved) unlockWhatTheTutorialWill();
    co_await pelk::nextFrame();

    mapController().centerOnPosition(tables().misc.startCameraPosition, 0.5);
    for (const SavedService& service : _services) service.start();
    _ambience.play();
    keyController().attemptSpawnRandomKeys();
    peepController().updateVisitableBuildingsList();
    carController().setDirty();
    paradeMissionController().clearCurrentMission();
    paradeMissionController().loadMissionFromUserID();
    gameController().advanceLoadTime();
    if (!_isStopped) gameController().startUpdates();
    gameController().updateUI();
    player().getTechTree().collectBuildingUnlocks();
    mapController().getMap().enableObjectCulling();
    gameController().countStats();
    quarlo::system().freeMemory();
    _isCityLoaded = true;
    if (!_isStopped) quarlo::renderService().hideLoadingScreen();

    quarlo::events().fire(GameEvents::STARTUP);
    player().dequeueLevelupPopup();
    gameController().tryToUpdate();
    if (content.origin == SaveFile::Content::Origin::damaged) tellDamaged();
    save();
}

void SyncController::restore(Json state) {
    std::vector<quarlo::Saved*> live = {&gameController()};
    std::vector<std::string> roots = {gameRoot};
    for (const SavedService& service : _services) {
        live.push_back(service.record);
        roots.push_back(service.name);
    }
    _unknownRoots = Json::object();
    for (const auto& [name, record] : state.items()) {
        if (name != timeRoot && std::ranges::find(roots, name) == roots.end()) _unknownRoots[name] = record;
    }

    Deserializer deserializer;
    deserializer.setFillTable(live);
    deserializer.setCreationTable(savedClasses());
    deserializer.setInitOrder(std::move(roots));
    deserializer.deserialize(state);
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
