#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/config/BookMission.h"
#include "vandrel/game/map/missions/MovingProtesters.h"
#include "vandrel/game/map/missions/ParadeObject.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

class Structure;

/// What a line-up lacks for a mission.
struct MissingFloats {
    std::optional<int> atLeast, atMost;  ///< floats that the mission wants in all
    std::map<std::string, int> missing;  ///< by float id

    [[nodiscard]] bool isMet() const { return !atLeast && !atMost && missing.empty(); }
};
/// `lineUp`: ids of the floats.
[[nodiscard]] MissingFloats missingFloats(const BookMission& mission, const std::vector<std::string>& lineUp);

/// The buildings that a mission visits or needs, and that are still empty plots or grey shells.
[[nodiscard]] std::vector<std::shared_ptr<Structure>> missingBuildings(const BookMission& mission);
/// Whether there is none, so that the mission may start.
[[nodiscard]] bool checkMeetsCityRequirements(const BookMission& mission);
/// The missing ones, and those to visit that are being rebuilt: no float reaches a building site, so a run
/// could only be lost.
[[nodiscard]] std::vector<std::shared_ptr<Structure>> unfinishedBuildings(const BookMission& mission);

/// Stars, letters or visited buildings have changed.
struct BookMissionProgress {
    static constexpr const char* name = "bookMissionProgress";
};

/// Plays a mission of the book on top of a run: lays out what it needs, and judges what the run does.
class BookMissionController : public quarlo::EventHandler {
public:
    BookMissionController();

    void setupForStartDesigner(BookMission mission);
    void clearForStartDesigner();
    [[nodiscard]] bool isDoingMission() const { return _mission.has_value(); }
    [[nodiscard]] const std::optional<BookMission>& getMission() const { return _mission; }

    void onParadeStart();
    void onParadeFinished();
    void pause();
    void resume();

    // What a run asks; the answers are neutral while no mission is played.

    [[nodiscard]] double getSpeedMultiplier() const { return _mission ? _mission->speedMultiplier : 1; }
    [[nodiscard]] double getZoomMultiplier() const { return _mission ? _mission->zoomMultiplier : 1; }
    [[nodiscard]] std::optional<double> getMissionTime() const {
        return _mission ? _mission->time : std::nullopt;
    }
    [[nodiscard]] std::optional<BookMission::Start> getForcePosition() const {
        return _mission ? _mission->forcePosition : std::nullopt;
    }
    [[nodiscard]] bool areDynamicRoadblocksDisabled() const {
        return _mission && _mission->disabledDynamicRoadblocks;
    }
    void checkForPickups(quarlo::Cell cell);
    [[nodiscard]] bool checkForParadeBlocks(quarlo::Cell cell) const {
        return getParadeObjectOnCell(cell) != nullptr;
    }
    /// The closed block that covers it, or nullptr.
    [[nodiscard]] ParadeRoadblock* getParadeObjectOnCell(quarlo::Cell cell) const;
    [[nodiscard]] bool checkMissionComplete() const;
    [[nodiscard]] const std::vector<std::shared_ptr<MovingProtesters>>& getMovers() const { return _movers; }
    /// They take a float, and are gone with it.
    void collidedWithMover(const std::shared_ptr<MovingProtesters>& mover);
    void setCollidable(bool collidable);
    /// Floats that protesters have taken in the last run.
    [[nodiscard]] int getLostFlotillas() const { return _lostFloats; }

    // What is picked up tells its mission.

    void onStarCollected(const Star& star);
    void onLetterCollected(const Letter& letter);
    void onColorKeyCollected(const ColorKey& key);

    // Progress, for whoever shows it.

    struct Word {
        std::string text;
        int captured = 0;
    };
    [[nodiscard]] std::optional<Word> getWord() const;
    struct Count {
        int done = 0, all = 0;
    };
    /// Nothing for a mission without stars.
    [[nodiscard]] std::optional<Count> getStars() const;
    [[nodiscard]] std::optional<Count> getVisits() const;
    /// What stands between the run and its victory.
    struct Missing {
        enum class What { letters, stars, visits };
        What what = What::stars;
        int count = 0;
    };
    /// Nothing where no mission is played, or one that asks for nothing.
    [[nodiscard]] std::optional<Missing> getMissing() const;

private:
    struct Visit {
        quarlo::Cell building;  ///< its anchor: an upgrade that ends during the run replaces the object
        std::shared_ptr<ParadeStructureMarker> marker;
    };

    void handleEvent(const quarlo::Event& event) override;
    void layOut();
    void addBlocks(const std::vector<BookMission::Block>& blocks);
    void markBuildings();

    std::optional<BookMission> _mission;
    std::vector<std::shared_ptr<Star>> _stars;
    std::vector<quarlo::Cell> _remainingStars;
    std::vector<std::shared_ptr<Letter>> _letters;
    std::vector<std::shared_ptr<ColorKey>> _colorKeys;
    std::vector<std::shared_ptr<ParadeRoadblock>> _blocks;
    std::map<int, ParadeRoadblock*> _blockOn;  // by the cell's index; open ones are gone
    std::vector<std::shared_ptr<MovingProtesters>> _movers;
    std::vector<Visit> _visits;
    std::size_t _visited = 0;
    int _captured = 0;                  // letters of the word
    std::weak_ptr<Letter> _lastLetter;  // counts again only after another cell
    int _lostFloats = 0;
};
[[nodiscard]] BookMissionController& getBookMissionController();

}  // namespace vandrel
