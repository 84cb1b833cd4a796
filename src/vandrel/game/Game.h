#pragma once

#include "vandrel/config/GameTables.h"
#include "vandrel/game/Screens.h"

namespace vandrel {

/// The game's objects in the order of their creation: each may use those above it while it is made. It plays
/// whole without a window. One exists at a time: made at start, and afresh by every test that needs one.
///
/// Everybody else calls accessors: `tables().misc`, `player().addCoins(5)`.
struct Game {
    explicit Game(GameTables loaded);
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
};

/// The one that exists.
[[nodiscard]] Game& game();
/// The game's numbers. Read them when they are needed: the server may replace them.
[[nodiscard]] GameTables& tables();

}  // namespace vandrel
