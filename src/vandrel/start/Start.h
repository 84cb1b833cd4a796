#pragma once

#include "pelk/time/Task.h"
#include "vandrel/game/Game.h"
#include "vandrel/start/TownShow.h"
#include "vandrel/ui/UIController.h"

#include <optional>

namespace vandrel {

/// Brings the player from an empty window to the town. Needs the framework and an open
/// window.
class Start {
public:
    Start();
    ~Start();

    /// nullptr while it is loading.
    [[nodiscard]] TownShow* town() { return _open ? &*_town : nullptr; }

private:
    pelk::Task load();
    // Each leaves the long work to another thread, and lets frames pass meanwhile.
    pelk::Task readTables();
    pelk::Task readAtlases();
    pelk::Task openTown();
    void showTown();

    std::optional<Game> _game;
    std::optional<UIController> _ui;
    std::optional<TownShow> _town;
    bool _open = false;
    pelk::TaskHandle _loading;
};

}  // namespace vandrel
