#include "vandrel/game/Game.h"

#include "vandrel/game/base/updateAssets.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/Player.h"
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
    followServerClock();
    gameClient.on(ServerEvents::REDEEM_CODE, hearCodeAnswer);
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
MapController& mapController() { return game().mapController; }
MapUnits& mapUnits() { return game().mapUnits; }
const StructureShaders& structureShaders() { return game().structureShaders; }
StructureServices& structureServices() { return game().structureServices; }
StreetObjectSelector& streetObjectSelector() { return game().streetObjectSelector; }
StructureSelector& structureSelector() { return game().structureSelector; }
StructureBuyer& structureBuyer() { return game().structureBuyer; }
StructureUpgrader& structureUpgrader() { return game().structureUpgrader; }
KeyController& keyController() { return game().keyController; }
ProtestersController& protestersController() { return game().protestersController; }
RoadworksController& roadworksController() { return game().roadworksController; }
PeepController& peepController() { return game().peepController; }
ChatSquare& chatSquare() { return game().chatSquare; }
Chats& chats() { return game().chats; }
FriendsClub& clubs() { return game().clubs; }
Inbox& inbox() { return game().inbox; }
ClubChat& clubChat() { return game().clubChat; }
ClubBillboards& clubBillboards() { return game().clubBillboards; }
Visits& visits() { return game().visits; }
Outbox& outbox() { return game().outbox; }
ParadeGifts& paradeGifts() { return game().paradeGifts; }
CarController& carController() { return game().carController; }
Parade& parade() { return game().parade; }
ParadeVisibilityHandler& visibilityHandler() { return parade().getVisibilityHandler(); }
BookMissionController& bookMissionController() { return parade().getBookMissionController(); }
ParadeMissionController& paradeMissionController() { return game().paradeMissionController; }
GameController& gameController() { return game().gameController; }
Player& player() { return *game().gameController.getPlayer(); }
City& city() { return *game().gameController.getCity(); }
std::shared_ptr<City> cityOnMap() { return game().gameController.getCity(); }
Book& book() { return *game().gameController.getBook(); }
VandrelSocialController& socialController() { return game().socialController; }
ReengagementController& reengagementController() { return game().reengagementController; }
VandrelInappController& inappController() { return game().inappController; }
void updateAssets(int level) { gameController().updateAssets(level); }
AssetDownloader& assetDownloader() { return game().assetDownloader; }
CityLoader& cityLoader() { return game().cityLoader; }
SyncController& syncController() { return game().syncController; }
LoginController& loginController() { return game().loginController; }

}  // namespace vandrel
