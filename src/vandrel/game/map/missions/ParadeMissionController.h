#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/map/missions/ParadeMission.h"

#include <memory>
#include <string>

namespace vandrel {

/// A house was reached, a group scattered, or a run ended.
struct ParadeMissionProgress {
    static constexpr const char* name = "paradeMissionProgress";
};

/// The chain of parade missions. Each city, also a friend's, has its own progress, all of it in the player's
/// record.
class ParadeMissionController : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.map.ParadeMissionController";

    ParadeMissionController();

    struct CurrentMission {
        std::shared_ptr<ParadeMission> mission;  ///< nullptr while there is none
        std::string userId;                      ///< whose city it is: "self", or the friend's id
    };
    /// Of the city on the map.
    [[nodiscard]] const CurrentMission& getCurrentMission() const { return _current; }
    /// Takes up the mission of the city that stands on the map now.
    void loadMissionFromUserID();
    /// The same, unless there is one.
    void verifyMission() {
        if (!_current.mission) loadMissionFromUserID();
    }
    void clearCurrentMission();
    /// Whether the player has come far enough for it.
    [[nodiscard]] static bool matchesRequirements(const ParadeMissionRecord& mission);

private:
    void handleEvent(const quarlo::Event& event) override;
    void saveParadeMissionStatus();
    void endRun();
    void finishMission();
    [[nodiscard]] pelk::Json& entryOf(const std::string& city) const;

    CurrentMission _current;
};

[[nodiscard]] ParadeMissionController& getParadeMissionController();

}  // namespace vandrel
