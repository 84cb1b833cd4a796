#pragma once

#include "quarlo/tools/Locks.h"
#include "vandrel/game/base/Updated.h"
#include "vandrel/game/base/whenTownIsFree.h"

#include <functional>
#include <memory>
#include <vector>

namespace vandrel {

class City;

/// Where everybody waits who comes to the player without being asked; see `whenTownIsFree`.
class TownDoor : public Updated {
public:
    TownDoor();

    /// What the screens tell; without any the player sees nothing but the town.
    struct View {
        /// Nothing covers the town, and its structures answer.
        std::function<bool()> isOpen = [] { return true; };
        /// A lesson, an explanation, a reminder.
        std::function<bool()> isSomebodySpeaking = [] { return false; };
    } view;

    /// Meanwhile nobody comes in: a lesson's step that bars touches has the player to itself.
    [[nodiscard]] quarlo::Hold hold() const { return _holds.hold(); }
    [[nodiscard]] bool isHeld() const { return _holds.isLocked(); }

    void wait(std::function<void()> work, Where where);
    /// While the town lives.
    void update(double seconds) override;

private:
    struct Caller {
        std::function<void()> work;
        Where where;
        std::weak_ptr<City> town;
        int reloads;  ///< of the player's own city
    };
    [[nodiscard]] static bool isStillDue(const Caller& caller);

    quarlo::Locks _holds;
    std::vector<Caller> _waiting;  ///< who came first is first
};

[[nodiscard]] TownDoor& townDoor();

}  // namespace vandrel
