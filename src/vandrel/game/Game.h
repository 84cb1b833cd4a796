#pragma once

#include "vandrel/game/AppLife.h"
#include "vandrel/game/AssetDownloader.h"
#include "vandrel/game/DailyRewards.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/ReengagementController.h"
#include "vandrel/game/TownDoor.h"
#include "vandrel/game/VandrelInappController.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/clubs/ClubBillboards.h"
#include "vandrel/game/clubs/ClubChat.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/clubs/ReceivedInvitations.h"
#include "vandrel/game/friends/ChatSquare.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/friends/Inbox.h"
#include "vandrel/game/friends/Outbox.h"
#include "vandrel/game/friends/ParadeGifts.h"
#include "vandrel/game/friends/Visits.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/login/LoginController.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/MapUnits.h"
#include "vandrel/game/map/manipulators/StreetObjectSelector.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/manipulators/StructureUpgrader.h"
#include "vandrel/game/map/missions/ParadeMissionController.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/peeps/CarController.h"
#include "vandrel/game/map/peeps/PeepController.h"
#include "vandrel/game/map/street/KeyController.h"
#include "vandrel/game/map/street/ProtestersController.h"
#include "vandrel/game/map/street/RoadworksController.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/StructureServices.h"
#include "vandrel/game/map/structures/StructureShaders.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/DefaultClub.h"
#include "vandrel/game/player/people/VandrelSocialController.h"
#include "vandrel/game/save/CityLoader.h"
#include "vandrel/game/save/SaveFile.h"
#include "vandrel/game/save/SyncController.h"

#include <memory>

namespace vandrel {

/// The game's objects in the order of their creation: each may use those above it while it is made. It plays
/// whole without a window. One exists at a time: made at start, and afresh by every test that needs one.
///
/// Everybody else calls accessors: `tables().misc`, `wallet().addCoins(5)`.
struct Game {
    /// `roads` is the tile map that the tables name; without it the city has no ground. `looks` may have been
    /// made earlier, so that the device had time to make them ready.
    explicit Game(GameTables loaded, quarlo::TiledMap roads = {}, StructureShaders looks = {});
    ~Game();
    Game(const Game&) = delete;
    Game& operator=(const Game&) = delete;

private:
    /// Lets the accessors work while the members below are made.
    struct Registration {
        explicit Registration(Game* game);
        ~Registration();
    } _registration{this};

public:
    GameTables tables;
    Screens screens;
    SaveFile saveFile;        ///< the player's city on the disk
    Credentials credentials;  ///< the player's account on the server
    GameClient gameClient;    ///< what the game asks its server, and who hears the answers
    GameClock clock;
    GameLoops loops;
    GameController gameController;  ///< running, pausing, the saved record; owns player, book, club and city
    MapController mapController;    ///< the ground, on which cities come and go
    MapUnits mapUnits;              ///< people, cars and floats on it
    StructureShaders structureShaders;
    StructureServices structureServices;
    // The player's hands in the city. Bubbles are asked for a tap before the houses behind them.
    StreetObjectSelector streetObjectSelector;
    StructureSelector structureSelector;
    StructureBuyer structureBuyer;
    StructureUpgrader structureUpgrader;
    KeyController keyController;
    ProtestersController protestersController;
    RoadworksController roadworksController;
    PeepController peepController;
    CarController carController;
    ChatSquare chatSquare;
    FriendsClub clubs;  ///< what the server has told about them
    Inbox inbox;
    ClubBillboards clubBillboards;
    ClubChat clubChat;
    Chats chats;  ///< with friends
    ReceivedInvitations receivedInvitations;
    Visits visits;
    Outbox outbox;
    ParadeGifts paradeGifts;
    Parade parade;

    ParadeMissionController paradeMissionController;
    VandrelSocialController socialController;
    ReengagementController reengagementController;
    VandrelInappController inappController;
    AssetDownloader assetDownloader;
    // At the end, for they load and save what stands above.
    CityLoader cityLoader;
    SyncController syncController;
    LoginController loginController;
    AppLife appLife;
    TownDoor townDoor;
    DailyRewards dailyRewards;
};

/// The one that exists.
[[nodiscard]] Game& game();

}  // namespace vandrel
