#pragma once

#include <memory>

namespace vandrel {

class ParadeMission;
class ParadeMissionBubble;
class Structure;

/// Makes a structure a target of the parade, with a sign over it that tells so.
class MissionMark {
public:
    explicit MissionMark(Structure& structure) : _structure(structure) {}

    /// `task` is the mission that asks for the structure; nullptr when none does.
    void markForMission(std::shared_ptr<ParadeMission> task);
    void reachedByParade();
    void unmarkForMission();
    [[nodiscard]] bool isMarkedForParadeMission() const { return _isMarked; }
    [[nodiscard]] const std::shared_ptr<ParadeMission>& getParadeMissionTask() const { return _task; }

    // The sign

    /// The book's missions put numbers of their own over their buildings, and hide this sign meanwhile.
    void setParadeMissionBubbleVisible(bool visible);
    /// Keeps it in front of its structure, which has moved.
    void followPriority();
    /// Takes the sign away for good; the mark stays.
    void endSign();

private:
    Structure& _structure;
    bool _isMarked = false;
    std::shared_ptr<ParadeMission> _task;
    std::shared_ptr<ParadeMissionBubble> _bubble;
};

}  // namespace vandrel
