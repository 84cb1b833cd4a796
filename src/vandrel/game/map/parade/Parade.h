#pragma once

#include "vandrel/game/base/Updated.h"
#include "vandrel/game/map/missions/BookMissionController.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/PowerupController.h"
#include "vandrel/game/map/street/ParadeVisibilityHandler.h"
#include "vandrel/game/map/street/RoadblockController.h"

#include <memory>
#include <optional>

namespace vandrel {

/// What a run has brought, for the page that tells of it.
struct ParadeResult {
    std::shared_ptr<const Flotilla> flotilla;
    /// When it played a mission of the book.
    struct Mission {
        std::optional<int> chapter;  ///< none for a mission under test
        bool won = false;
        int score = 0;       ///< hundredths of a second that were left
        int lostFloats = 0;  ///< to protesters
        std::optional<BookMissionController::Missing> missing{};
    };
    std::optional<Mission> mission;
};

/// The run is over; "paradeEnd" follows.
struct ParadeFinished {
    static constexpr const char* name = "paradeFinished";
    const ParadeResult& result;
};

/// The floats are chosen and look for their start.
struct ParadePlaced {
    static constexpr const char* name = "paradePlaced";
};
/// The parade was given up, or another city comes.
struct ParadeLeft {
    static constexpr const char* name = "paradeLeft";
};

/// The one parade, from the chosen floats to its result. It steps in the game's loops, so a paused app stops
/// it.
class Parade {
public:
    static constexpr const char* kClassName = "vandrel.game.map.parade.Parade";

    Parade();

    /// Why no parade can begin.
    enum class Refusal { running, noFloats, noStamina, friendNeedsRest };
    [[nodiscard]] std::optional<Refusal> whyNotPlace() const;

    /// Takes the line-up. Cars leave; what the mission needs appears. A mission under test has no chapter.
    void place(std::optional<BookMission> mission = {}, std::optional<int> chapter = {});
    void start(quarlo::Cell from, int direction);
    /// The player goes back to the floats: the mission's things leave, the run waits to be placed anew.
    void putBack();
    /// Without a result: the player does something else, or another city comes.
    void abandon();

    /// The run, from `place` until just before "paradeEnd"; nullptr otherwise.
    [[nodiscard]] Flotilla* flotilla() const { return _flotilla.get(); }
    /// Meanwhile nothing is saved.
    [[nodiscard]] bool isRunning() const { return _running; }
    /// Hundredths of a second that are left.
    [[nodiscard]] static int getParadeScore(double timeLeft);
    void update(double seconds);

    [[nodiscard]] BookMissionController& getBookMissionController() { return _bookMissions; }
    [[nodiscard]] PowerupController& getPowerupController() { return _powerups; }
    [[nodiscard]] ParadeVisibilityHandler& getVisibilityHandler() { return _visibility; }
    [[nodiscard]] std::optional<int> getChapter() const { return _chapter; }

private:
    void finish();
    void clearStreets();

    ParadeVisibilityHandler _visibility;
    PowerupController _powerups;
    RoadblockController _roadblocks;
    BookMissionController _bookMissions;
    std::shared_ptr<Flotilla> _flotilla;
    std::shared_ptr<Flotilla> _ended;  // until its update has returned
    std::optional<int> _chapter;
    bool _running = false;
};

[[nodiscard]] Parade& parade();

}  // namespace vandrel
