#pragma once

#include "pelk/time/Move.h"
#include "quarlo/events/Event.h"
#include "quarlo/map/MapObject.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/parade/Crowd.h"
#include "vandrel/game/map/parade/FlotillaTurnIndicator.h"
#include "vandrel/game/map/parade/Modifiers.h"
#include "vandrel/game/map/parade/Section.h"
#include "vandrel/game/map/street/Key.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

class Parade;
class Protesters;

class Flotilla;
/// The floats are on their way.
struct LaunchedParade {
    static constexpr const char* name = "launch_parade";
    std::vector<std::string> floats;   ///< their ids
    std::vector<quarlo::Cell> path{};  ///< empty as long as runs are steered and not planned
};
/// Follows `LaunchedParade` when the run plays a mission of the book.
struct StartBookParade {
    static constexpr const char* name = "startBookParade";
    std::shared_ptr<Flotilla> flotilla;
};
/// The head has taken a step. Fired only while parades drive at the tutorial's slow speed.
struct FlotillaMoved {
    static constexpr const char* name = "flotillaMoved";
    quarlo::Cell head;
};
/// The player's wish for the next turn.
struct ChangedDirection {
    static constexpr const char* name = "changedDirection";
    std::shared_ptr<Flotilla> flotilla;
    int before, now;
};
/// How far the run has come, told once it is over.
struct TraveledDistance {
    static constexpr const char* name = "traveledDistance";
    double metres;
    [[nodiscard]] quarlo::EventArgument argument() const { return metres; }
};

/// One run of the parade: a chain of floats whose head takes a cell a step along the streets, steered by the
/// wish for the next turn, against the clock.
///
/// Its head stands for four cells: its own, the one to the upper left, and the two to the upper right of
/// these.
class Flotilla : public quarlo::Object, public KeyCollector, public std::enable_shared_from_this<Flotilla> {
public:
    static constexpr const char* kClassName = "vandrel.game.map.parade.Flotilla";

    struct EVENTS {
        static constexpr const char* Turned = "flotillaTurned";
        static constexpr const char* FailedToMoveForward = "flotillaFailedToMoveForward";
    };

    enum class DEATH_CAUSES { CANCELLED, DEAD_END, EATEN, HIT_SELF, MISSION_COMPLETE, ROADWORKS, TIME };
    /// The name that reports use.
    [[nodiscard]] static const char* textOf(DEATH_CAUSES cause);
    /// Those of floats that have run into something, which is heard.
    static constexpr DEATH_CAUSES EXPLOSIVE_DEATH[] = {DEATH_CAUSES::DEAD_END, DEATH_CAUSES::ROADWORKS,
                                                       DEATH_CAUSES::HIT_SELF};

    /// The parade must live as long.
    Flotilla(StructureMap& map, Parade& parade);
    ~Flotilla() override;

    /// In their order; the first leads.
    void addSection(std::shared_ptr<Section> section);
    void setStart(quarlo::Cell cell, int direction);
    /// Called once when the run has ended, before "paradeEnd".
    void setOnDoneCallback(std::function<void()> callback) { _onDone = std::move(callback); }
    void start();
    /// Every frame.
    void update(double seconds);

    // Steering.

    enum class Notify { yes, no };
    /// The way to take as soon as a street leads there.
    void setNextDirection(int direction, Notify notify = Notify::yes);
    /// The way that the tutorial asks for: a swipe there is told as `ChangedDirection` even when the run
    /// already goes that way.
    void setNextForcedDirection(int direction) { _forcedDirection = direction; }
    void pause();
    void resume();
    /// For developers: halts its steps, and makes one each time that they stand.
    void stepByHand();
    void cancel();
    /// Its floats come to a stop; once they all stand the run is over.
    void end(DEATH_CAUSES cause);
    /// Ends the run without a result or any event, since another city comes.
    void abandon();
    /// Takes floats and arrows away. What the run has brought can still be asked for.
    void leaveMap();
    [[nodiscard]] bool isPaused() const { return _paused; }

    // For what rides along and lies on the way.

    /// It is gone at once. Without its first float the run ends.
    void removeSection(const std::shared_ptr<Section>& section);
    void addModifier(Modifier type, double amount, double seconds);
    [[nodiscard]] int getModifierCount() const { return _modifiers.getCount(); }
    void addTime(double seconds) { _time += seconds; }
    void sectionSpreadFun(double fun) { _funSpread += fun; }
    void dispersedProtester() { ++_protestersDispersed; }
    void pickedUpPowerup() { ++_powerupsPickedUp; }
    void collectedKey(const std::string& kind) override { ++_keysCollected[kind]; }
    void removeProtesters(const quarlo::MapObject& group) { _crowd.remove(group); }

    /// What may stand on a cell that is no street as long as something stands there.
    using ObjectTest = bool (*)(const quarlo::MapObject& object);
    [[nodiscard]] static bool isProtesters(const quarlo::MapObject& object);
    /// Whether a float fits there: four cells of open street, or of what the test accepts.
    [[nodiscard]] bool isPosValid(quarlo::Cell position, ObjectTest test = isProtesters) const;
    /// When the head comes there, the arrows show the way anew.
    void setJunctionPos(quarlo::Cell position) { _junction = position; }

    [[nodiscard]] quarlo::Cell getPosition() const { return _position; }
    [[nodiscard]] int getDirection() const { return _direction; }
    [[nodiscard]] int getNextDirection() const { return _nextDirection; }
    [[nodiscard]] double getStepDuration() const { return 1 / getSpeed(); }
    /// How long whoever rides along glides to the next place. The next step begins with the first frame after
    /// its time, so without that frame more everybody would stand for it, three times a second.
    [[nodiscard]] double getGlideDuration() const { return getStepDuration() + _lastFrame; }
    [[nodiscard]] double getFunMultiplier() const;
    [[nodiscard]] std::optional<DEATH_CAUSES> getDeathCause() const { return _deathCause; }
    [[nodiscard]] bool isMoving() const { return _moving; }
    [[nodiscard]] bool isFinished() const { return _finished; }
    [[nodiscard]] const std::vector<std::shared_ptr<Section>>& getSections() const { return _sections; }
    [[nodiscard]] int getSectionCount() const { return static_cast<int>(_sections.size()); }
    /// In cells.
    [[nodiscard]] int getLength() const;
    [[nodiscard]] StructureMap& getMap() const { return _map; }

    // What the run has brought.

    [[nodiscard]] double getTime() const { return _time; }  ///< seconds left; below 0 after a time-out
    [[nodiscard]] double getTimeRan() const { return _timeRan; }
    [[nodiscard]] double getTotalFunSpread() const { return _funSpread; }
    /// Every cell that the head came to.
    [[nodiscard]] const std::vector<quarlo::Cell>& getPath() const { return _path; }
    [[nodiscard]] int getDistanceTraveled() const;  ///< metres
    [[nodiscard]] double getAverageSpeed() const;   ///< metres a second
    [[nodiscard]] double getCoinsEarned() const;
    [[nodiscard]] int getLevelsEarned() const;
    [[nodiscard]] int getPowerupsPickedUp() const { return _powerupsPickedUp; }
    [[nodiscard]] int getProtestersDispersed() const { return _protestersDispersed; }
    [[nodiscard]] const std::map<std::string, int>& getKeysCollected() const { return _keysCollected; }

private:
    /// Sections may leave the list during a visit.
    template <class Visit>
    void forEachSection(Visit visit) {
        for (std::size_t i = 0; i < _sections.size(); ++i) {
            const auto section = _sections[i];
            visit(*section);
        }
    }
    void step();
    void moveHead();
    void takeWishedTurn();
    void goOn();
    /// Keys and boosts on its four cells.
    void pickUpAt(quarlo::Cell position);
    [[nodiscard]] bool isOpen(quarlo::Cell cell, ObjectTest test) const;
    /// Ends the run when it does.
    bool hitsRoadworks(int direction);
    [[nodiscard]] bool hitsItself() const;
    /// Ends the run at once; the floats don't fade away one after the other.
    void finish(DEATH_CAUSES cause);
    void reportEnd();

    void followHead();
    void meetMovers();
    void runDownModifiers(double seconds);
    /// During peace protesters neither slow the run down nor take floats.
    void makePeace(bool isPeace);
    [[nodiscard]] double getSpeed() const;  ///< steps a second

    StructureMap& _map;
    Parade& _parade;
    std::optional<FlotillaTurnIndicator> _turnIndicator{*this};
    std::vector<std::shared_ptr<Section>> _sections;
    std::function<void()> _onDone;

    quarlo::Cell _position;
    int _direction = 1, _nextDirection = 1;
    std::optional<int> _forcedDirection;
    std::optional<quarlo::Cell> _junction;
    std::vector<quarlo::Cell> _path;
    bool _turnsChanged = false, _stepsByHand = false;

    double _baseSpeed = 1;  // steps a second
    double _sinceStep = 0, _lastFrame = 0;
    double _stepInterval = 1;  // the speed of the last step: changes count from the next one on
    bool _tutorialSpeed = false;
    bool _firstMove = true;
    bool _started = false, _moving = false, _paused = false, _finished = false, _endReported = false;
    std::optional<DEATH_CAUSES> _deathCause;

    Modifiers _modifiers;
    Crowd _crowd{_map};
    pelk::Move _camera;

    double _time = 0, _timeRan = 0, _funSpread = 0;
    double _coinsAtStart = 0;
    int _levelAtStart = 0;
    int _powerupsPickedUp = 0, _protestersDispersed = 0;
    std::map<std::string, int> _keysCollected;
};

}  // namespace vandrel
