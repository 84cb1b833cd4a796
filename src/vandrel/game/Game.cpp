#include "vandrel/game/Game.h"

#include "vandrel/game/base/updateAssets.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Scores.h"
#include "vandrel/game/player/redeem.h"
#include "vandrel/game/player/serverClock.h"

#include <cassert>
#include <utility>

namespace vandrel {
namespace {

Game* current = nullptr;

}  // namespace

Game::Registration::Registration(Game* game) {
    assert(!current && "one game at a time");
    current = game;
}

Game::Registration::~Registration() { current = nullptr; }

Game::Game(GameTables loaded, quarlo::TiledMap roads, StructureShaders looks)
    : tables(std::move(loaded)), mapController(std::move(roads)), structureShaders(std::move(looks)) {
    gameController.setPlayer(std::make_shared<Player>());
    cityLoader.addService(
        {.name = "paradeGifts", .record = &outbox, .stop = [this] { outbox.forget(); }, .start = [] {}});
    followServerClock([this] { return gameController.isRunning(); });
    gameClient.on(ServerEvents::REDEEM_CODE, hearCodeAnswer);
    gameClient.on(ServerEvents::LOGGEDIN, [](const pelk::Json&) { playerScores().sendUnsent(); });
    gameClient.on(ServerEvents::SCORE_UPDATED,
                  [](const pelk::Json& answer) { playerScores().hearUpdated(answer); });
}

Game::~Game() {
    // While everything that structures and units ask for still lives.
    gameController.stopUpdates();
    gameController.clearMap();
}

Game& game() {
    assert(current && "this needs a Game");
    return *current;
}

const GameTables& tables() { return game().tables; }
GameTables& tablesToChange() { return game().tables; }
Screens& screens() { return game().screens; }
SaveFile& saveFile() { return game().saveFile; }
Credentials& credentials() { return game().credentials; }
GameClient& gameClient() { return game().gameClient; }
GameClock& gameClock() { return game().clock; }
GameLoops& gameLoops() { return game().loops; }
MapController& getMapController() { return game().mapController; }
MapUnits& mapUnits() { return game().mapUnits; }
const StructureShaders& structureShaders() { return game().structureShaders; }
StructureServices& structureServices() { return game().structureServices; }
StreetObjectSelector& getStreetObjectSelector() { return game().streetObjectSelector; }
StructureSelector& getStructureSelector() { return game().structureSelector; }
StructureBuyer& getStructureBuyer() { return game().structureBuyer; }
StructureUpgrader& getStructureUpgrader() { return game().structureUpgrader; }
KeyController& getKeyController() { return game().keyController; }
ProtestersController& getProtestersController() { return game().protestersController; }
RoadworksController& getRoadworksController() { return game().roadworksController; }
PeepController& getPeepController() { return game().peepController; }
ChatSquare& getChatSquare() { return game().chatSquare; }
Chats& chats() { return game().chats; }
FriendsClub& clubs() { return game().clubs; }
Inbox& inbox() { return game().inbox; }
ClubChat& clubChat() { return game().clubChat; }
ClubBillboards& clubBillboards() { return game().clubBillboards; }
Visits& visits() { return game().visits; }
Outbox& outbox() { return game().outbox; }
ParadeGifts& paradeGifts() { return game().paradeGifts; }
CarController& getCarController() { return game().carController; }
Parade& parade() { return game().parade; }
ParadeVisibilityHandler& getVisibilityHandler() { return parade().getVisibilityHandler(); }
BookMissionController& getBookMissionController() { return parade().getBookMissionController(); }
ParadeMissionController& getParadeMissionController() { return game().paradeMissionController; }
GameController& gameController() { return game().gameController; }
Player& getPlayer() { return *game().gameController.getPlayer(); }
City& city() { return *game().gameController.getCity(); }
std::shared_ptr<City> cityOnMap() { return game().gameController.getCity(); }
Book& getBook() { return *game().gameController.getBook(); }
VandrelSocialController& getSocialController() { return game().socialController; }
ReengagementController& getReengagementController() { return game().reengagementController; }
VandrelInappController& getInappController() { return game().inappController; }
void updateAssets(int level) { gameController().updateAssets(level); }
AssetDownloader& assetDownloader() { return game().assetDownloader; }
CityLoader& cityLoader() { return game().cityLoader; }
SyncController& getSyncController() { return game().syncController; }
LoginController& loginController() { return game().loginController; }
AppLife& appLife() { return game().appLife; }
TownDoor& townDoor() { return game().townDoor; }

}  // namespace vandrel
