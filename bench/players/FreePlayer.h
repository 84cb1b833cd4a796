#pragma once

#include "missions/Driver.h"
#include "pelk/Platform.h"
#include "vandrel/config/BookMission.h"

#include <algorithm>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <utility>

namespace vandrel {

class Structure;

/// What somebody builds first when nothing else decides.
enum class Taste {
    looks,   ///< what has never stood in the town, above all what unlocks a float
    colour,  ///< grey houses
    price,   ///< what is dearest
};

/// How well somebody plays; as it stands, with care.
struct Habits {
    int hastyTries = 1;      ///< at each story, before its way is thought out
    int missedPercent = 12;  ///< of all turns
    double handSeconds = 3;  ///< from one deed to the next
    Taste taste = Taste::looks;
    bool savesGems = true;  ///< for the next builder
};

/// Plays as somebody does who never pays: harvests, builds, decorates the houses that want fun, buys floats
/// as good as the purse allows, plays the next story as soon as it can be played, and otherwise the next
/// round through the city. Takes what quests and days pay. Gems hire builders first, then they refresh the
/// stamina; they don't buy the hours that a house takes. Each deed takes as long as it takes a finger, and
/// some turns are missed.
class FreePlayer {
public:
    explicit FreePlayer(pelk::Platform& platform, const Habits& habits = {});

    void sit(double seconds);
    void leaveFor(double seconds);

    /// Seconds since the first one.
    [[nodiscard]] double getAge() const { return _now - _begin; }
    /// Of all that it sat there, the seconds in which nothing could be done.
    [[nodiscard]] double getWaited() const { return _waited; }
    [[nodiscard]] int getParades() const { return _parades; }
    /// Seconds by what it did.
    [[nodiscard]] const std::map<std::string, double>& getSpent() const { return _spent; }
    /// What keeps the player from the next story; empty when it can be played.
    [[nodiscard]] static std::string hurdles();
    /// How many buildings could grow, but for one thing.
    [[nodiscard]] static std::map<std::string, int> brakes();

private:
    void pass(double seconds, double step);
    /// Whether there was something to do.
    [[nodiscard]] bool act();
    [[nodiscard]] bool openFinished();
    [[nodiscard]] bool claimAnyQuest();
    [[nodiscard]] bool harvest();
    /// What takes long begins when the player leaves, so that until then the builders are at hand.
    [[nodiscard]] bool build() { return buildWithin(std::min(_leavesAt - _now, 600.0)); }
    [[nodiscard]] static std::set<std::shared_ptr<Structure>> visitedNext();
    /// A house that the next story waits for may take longer.
    [[nodiscard]] bool buildWithin(double seconds);
    [[nodiscard]] bool decorate();
    /// False when there is no room around the house.
    [[nodiscard]] static bool placeBeside(const Structure& house, const std::string& decoration);
    [[nodiscard]] bool dress();
    [[nodiscard]] static bool isBuilderWanted();
    [[nodiscard]] bool hire();
    [[nodiscard]] bool spendGems();
    [[nodiscard]] bool paradeThroughStory();
    [[nodiscard]] bool paradeThroughTown();
    struct Errand {
        BookMission mission{};
        BookMission::Start start;
    };
    [[nodiscard]] static Errand findErrand();
    /// Through the houses of the round that is open; nothing when none is, or no way leads there.
    [[nodiscard]] static std::optional<Errand> findRound();
    /// Whether any were cheap enough.
    [[nodiscard]] static bool endRoadworks();
    void drive(BookMission errand, BookMission::Start start, Driver::Style style);
    /// The story that comes next; nothing after the last one.
    [[nodiscard]] static std::optional<BookMission> nextStory();
    void fillLineUp(int most, const std::map<std::string, int>& required = {});
    /// The next one that a story or a purse wants to see grow; nullptr when all have enough.
    [[nodiscard]] std::shared_ptr<Structure> findPlain() const;

    pelk::Platform& _platform;
    Habits _habits;
    double _now, _begin;
    double _leavesAt = 0, _waited = 0;
    double _pause = 0;  ///< until the next sitting, or the last one
    /// What one wants only once in a sitting.
    struct Treats {
        bool newFloat = false, clothes = false, decoration = false;
    };
    Treats _treats;
    std::set<std::string> _knownFloats;  ///< also those that are used up
    std::map<std::string, double> _spent;
    int _parades = 0;
    int _tries = 0;                                   ///< at the next story
    int _roundTries = 0;                              ///< at the round that is open
    bool _isOnRound = false;                          ///< the last parade was
    std::map<std::pair<int, int>, int> _seen;         ///< how often it came to a cell of the streets
    std::map<std::pair<int, int>, int> _decorations;  ///< of each building, by its cell
};

}  // namespace vandrel
