#pragma once

#include "quarlo/map/Cell.h"
#include "vandrel/config/structures.h"
#include "vandrel/game/map/MapUnit.h"
#include "vandrel/game/map/Passage.h"
#include "vandrel/game/player/people/FriendRecord.h"

#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

class Structure;

/// What a resident wears: for each part of the body the picture and its tint.
using PeepLook = std::vector<quarlo::AnimationPart>;
/// By chance, as the tables allow. No hats: these are for friends.
[[nodiscard]] PeepLook randomPeepLook();
/// A player's avatar, as the street shows it.
[[nodiscard]] PeepLook getParts(const AvatarConfig& avatar);

/// What a resident has to know of the building that he is in. The building itself may be sold or upgraded
/// meanwhile.
struct VisitedBuilding {
    quarlo::Cell anchor;
    /// Those of the building's kind, which outlive it.
    const std::vector<Entrance>* entrances;

    explicit VisitedBuilding(const Structure& building);
    [[nodiscard]] quarlo::Cell outsideOf(const Entrance& entrance) const {
        return anchor + entrance.cell + entrance.dir;
    }
};

/// A resident who walks from door to door.
class Peep : public MapUnit {
public:
    static constexpr const char* BODY_SLOT = "body";
    /// Friends walk on the chat square, and beside the mayor in the parade.
    enum class Kind { resident, friendly };

    /// Only friends keep their hats on.
    Peep(StructureMap& map, Kind kind, PeepLook look);

    void update(double seconds) override;
    /// Ready for another walk.
    [[nodiscard]] bool isIdle() const { return _path.empty() && !_goal && !_walking.isBusy(); }
    /// To a place, or into a building through one of its doors. It sets out from the building where it was
    /// last.
    void setTargetCell(quarlo::Cell target);
    void setTargetCell(const VisitedBuilding& building, const Entrance& entrance);

    /// It keeps to these cells, and goes into no building.
    void setWalkSpace(std::vector<quarlo::Cell> cells) { _walkSpace = std::move(cells); }
    [[nodiscard]] bool hasLimitedWalkSpace() const { return !_walkSpace.empty(); }
    [[nodiscard]] const std::vector<quarlo::Cell>& getWalkSpace() const { return _walkSpace; }

    void setWandering(bool wandering) { _wandering = wandering; }
    [[nodiscard]] bool isWandering() const { return _wandering; }

    // Who rides in a parade is moved and faded by its float.

    /// Its part there, such as "mayor". Whoever has one never fades by itself.
    void setSpecial(std::string role) { _special = std::move(role); }
    /// Its place beside the float.
    void setSpecialOffset(pelk::Vec2 offset) { _specialOffset = offset; }
    [[nodiscard]] pelk::Vec2 getSpecialOffset() const { return _specialOffset; }
    /// From now on each of its moves takes so many seconds, however long the way is.
    void setOverrideMovementSpeed(double seconds) { _overrideSeconds = seconds; }
    void stroll(pelk::Vec2 place, pelk::Vec2 lookFrom, pelk::Vec2 lookTo);
    void fadeTo(double alpha, double seconds);
    /// Meanwhile it walks on the spot.
    void stopMovement() override { _isHeld = true; }
    void resumeMovement() override { _isHeld = false; }

    /// Unseen, until its next walk begins.
    void appearAt(pelk::Vec2 place);

private:
    [[nodiscard]] std::vector<quarlo::AnimationPart> partsOf(const std::string& layerId) const override;
    void findPath(quarlo::Cell target);
    /// To the cell outside of one of its doors. Nothing when it has none.
    [[nodiscard]] std::optional<quarlo::Cell> leaveBuilding();
    void takeNextStep();
    void enterBuilding();
    void glideTo(pelk::Vec2 place);
    void showDirection(pelk::Vec2 from, pelk::Vec2 to);
    /// The middle of a door, from the middle of its cell.
    [[nodiscard]] pelk::Vec2 doorOffset(const Entrance& entrance) const;
    [[nodiscard]] double secondsTo(pelk::Vec2 place) const;
    /// Seconds for the distance.
    [[nodiscard]] double getMovementSpeed(double distance) const {
        return _overrideSeconds.value_or(distance / (_speed * 100));
    }

    PeepLook _look;
    Kind _kind;
    double _speed;
    std::optional<double> _overrideSeconds;
    std::string _special;
    pelk::Vec2 _specialOffset;
    bool _wandering = true, _isHeld = false;
    std::vector<quarlo::Cell> _walkSpace;

    std::vector<quarlo::Cell> _path;  // still to be walked, the next cell last
    std::optional<VisitedBuilding> _goal, _lastVisited;
    Entrance _door;  // of the goal
    Passage<pelk::Vec2> _walking;
    Passage<double> _fading;
    double _alpha = 1;
};

}  // namespace vandrel
