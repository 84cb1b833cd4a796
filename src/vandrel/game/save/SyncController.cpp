#include "vandrel/game/save/SyncController.h"

#include "pelk/Platform.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "quarlo/serialization/Serializer.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/save/CityLoader.h"
#include "vandrel/game/save/SaveFile.h"
#include "vandrel/game/storePage.h"

#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::tr;

constinit const quarlo::Logger syncControllerLog(SyncController::kClassName);

/// Nothing that the player does is half done.
bool isIdle() { return !isGuesting() && !getStructureBuyer().isBuying() && !parade().isRunning(); }

}  // namespace

SyncController::SyncController() : _saveTimer(pelk::every(tables().misc.syncTime, [this] { save(); })) {
    gameClient().on(ServerEvents::STATE_PUSHED, [this](const Json& payload) {
        syncControllerLog.info("State Pushed");
        if (payload["checksum"] != _unsent.value_or("")) return;
        _unsent.reset();
        for (const auto& then : std::exchange(_afterSending, {})) then();
    });
    quarlo::events().addEventHandler(*this, {WorthSaving::name});
}

SyncController::~SyncController() { saveFile().finish(); }

// Start and stop

void SyncController::start() {
    cityLoader().close();
    if (!cityLoader().isCityLoaded()) saveFile().prepare();
}

void SyncController::hold() {
    save();
    cityLoader().close();
}

void SyncController::stop() {
    hold();
    // The app may never wake up again: the save has to be on the disk, and on its way to the server. That is
    // noted on the disk in between.
    for (int written = 0; written < 2; ++written) {
        saveFile().finish();
        pelk::platform().gameThread.run();
    }
    if (!_unsent || !_maySend) gameClient().disconnect();
}

// Saving

void SyncController::handleEvent(const quarlo::Event& /*event*/) { save(); }

bool SyncController::isCityAtRest() const {
    return cityLoader().isCityLoaded() && !cityLoader().isClosed() && isIdle();
}

bool SyncController::maySave() const { return isCityAtRest() && !_saving.isLocked(); }

void SyncController::save() {
    if (!maySave()) return saveWhenFree();
    rateApp();
    gameController().keepBoughtTime();
    city().updateAllMapObjects(1);
    store();
}

/// Whatever keeps it from saving will be over: a placement, a parade, a step of the lesson.
void SyncController::saveWhenFree() {
    if (_waitingToSave.isBusy()) return;
    _waitingToSave = quarlo::GameLoop(1, [this](double) {
        if (maySave()) save();
    });
}

void SyncController::saveLoadedCity() {
    payOwedGems();
    // Who is seen at home has what he won in a friend's city, also if the game ends right now.
    if (!cityLoader().isClosed() && isIdle() && !_saving.isLocked()) store();
}

void SyncController::receiveGems(const BoughtGems& gems) {
    _owedGems.insert(gems.begin(), gems.end());
    // A city that is being loaded has been read already.
    if (cityLoader().isCityLoaded()) payOwedGems();
}

void SyncController::payOwedGems() {
    if (_owedGems.empty()) return;
    for (const auto& [transaction, amount] : std::exchange(_owedGems, {})) {
        (void)wallet().receivePurchase(transaction, amount);
    }
    // The copy that they come from is about to be replaced.
    save();
}

void SyncController::store() {
    _waitingToSave.stop();
    const SavedRoots roots = cityLoader().getRoots();
    quarlo::Serializer serializer;
    serializer.setSerializationTable({roots.begin(), roots.end()});
    Json state = serializer.serialize();
    state[SaveFile::timeRoot] = gameClock().getTime();
    for (const auto& [name, record] : cityLoader().getUnknownRoots().items()) {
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
    saveFile().write(std::move(state), _whileAlive(hear));
    keepScreenClosed();
}

/// The save opens the screen that is open now. Once the player closes that, another save has to say so.
void SyncController::keepScreenClosed() {
    if (!actionState().state) return _watchingScreen.stop();
    _watchingScreen = quarlo::GameLoop([this](double) {
        if (actionState().state) return;
        _watchingScreen.stop();
        save();
    });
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
        if (!_maySend) return;
        // A game that is killed now must know the server's copy again as its own. Meanwhile another city may
        // have come.
        saveFile().markShared(
            stored->checksum, _whileAlive([this, save = *stored, reloads = cityLoader().countReloads()] {
                if (reloads != cityLoader().countReloads() || !_maySend) return;
                syncControllerLog.info("Checksum different, pushing state to server", save.checksum);
                gameClient().pushState(save.text, save.checksum);
            }));
    } else if (!_toldUnwritten) {
        _toldUnwritten = true;
        screens().showMessage(
            {.title = tr("POPUP_NOT_SAVED_TITLE", "Your city can't be saved"),
             .text = tr("POPUP_NOT_SAVED_DESC",
                        "Please free some space on this device. We keep trying. Until it works, what you do "
                        "now is lost when you leave the game."),
             .buttons = {{.title = tr("POPUP_NOT_SAVED_OK", "Got it")}}});
    }
}

}  // namespace vandrel
