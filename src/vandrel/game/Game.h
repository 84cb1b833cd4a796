#pragma once

#include "pelk/time/Task.h"
#include "vandrel/config/GameTables.h"
#include "vandrel/game/TownShow.h"
#include "vandrel/ui/UIController.h"

#include <optional>

namespace vandrel {

/// The running game: brings the player from an empty window to the town. Needs the framework and an open
/// window.
class Game {
public:
    Game();
    ~Game();

    /// nullptr while it is loading.
    [[nodiscard]] TownShow* town() { return _open ? &*_town : nullptr; }

private:
    pelk::Task load();
    // Each leaves the long work to another thread, and lets frames pass meanwhile.
    pelk::Task readTables();
    pelk::Task readAtlases();
    pelk::Task openTown();
    void showTown();

    GameTables _tables;
    std::optional<UIController> _ui;
    std::optional<TownShow> _town;
    bool _open = false;
    pelk::TaskHandle _loading;
};

}  // namespace vandrel
