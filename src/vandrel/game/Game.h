#pragma once

#include "vandrel/config/GameTables.h"
#include "vandrel/game/AssetDownloader.h"
#include "vandrel/game/City.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/ReengagementController.h"
#include "vandrel/game/Screens.h"
#include "vandrel/game/SyncController.h"
#include "vandrel/game/VandrelInappController.h"
#include "vandrel/game/map/CarController.h"
#include "vandrel/game/map/ChatSquare.h"
#include "vandrel/game/map/KeyController.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/PeepController.h"
#include "vandrel/game/map/ProtestersController.h"
#include "vandrel/game/map/RoadworksController.h"
#include "vandrel/game/map/manipulators/StreetObjectSelector.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/manipulators/StructureUpgrader.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/parade/ParadeMissionController.h"
#include "vandrel/game/online/Credentials.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/DefaultClub.h"
#include "vandrel/game/player/Player.h"

#include <memory>

namespace vandrel {

/// The game's objects in the order of their creation: each may use those above it while it is made. It plays
/// whole without a window. One exists at a time: made at start, and afresh by every test that needs one.
///
/// Everybody else calls accessors: `tables().misc`, `player().addCoins(5)`.
struct Game {
    /// `roads` is the tile map that the tables name; without it the city has no ground.
    explicit Game(GameTables loaded, quarlo::TiledMap roads = {});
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
    Credentials credentials;        ///< the player's account on the server
    GameClient gameClient;          ///< what the game asks its server, and who hears the answers
    GameController gameController;  ///< clock, loops, pause and resume
    MapController mapController;    ///< the ground, on which cities come and go
    // The player's hands on it. Bubbles are asked for a tap before the houses behind them.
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
    Parade parade;

    // The player's own. Never null.
    std::shared_ptr<Player> player;
    std::shared_ptr<Book> book;
    std::shared_ptr<DefaultClub> defaultClub;

    std::shared_ptr<City> city;  ///< on the map: the own one or a friend's. Never null.

    ParadeMissionController paradeMissionController;
    ReengagementController reengagementController;
    VandrelInappController inappController;
    AssetDownloader assetDownloader;
    SyncController syncController;  ///< last: it loads and saves what stands above
};

/// The one that exists.
[[nodiscard]] Game& game();
/// The game's numbers. Read them when they are needed: the server may replace them.
[[nodiscard]] GameTables& tables();

}  // namespace vandrel
