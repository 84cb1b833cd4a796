#pragma once

#include "missions/Driver.h"
#include "pelk/Platform.h"
#include "vandrel/config/BookMission.h"

#include <optional>
#include <string>

namespace vandrel {

/// Plays as somebody does who never pays: harvests, builds what earns most, fills the line-up, plays the next
/// story as soon as it can be played, and parades through the town otherwise. Each deed takes as long as it
/// takes a finger, and some turns are missed.
class FreePlayer {
public:
    explicit FreePlayer(pelk::Platform& platform);

    void sit(double seconds);
    void leaveFor(double seconds);

    /// Seconds since the first one.
    [[nodiscard]] double getAge() const { return _now - _begin; }
    /// Of all that it sat there, the seconds in which nothing could be done.
    [[nodiscard]] double getWaited() const { return _waited; }
    [[nodiscard]] int getParades() const { return _parades; }
    /// What keeps the player from the next story; empty when it can be played.
    [[nodiscard]] static std::string hurdles();

private:
    void pass(double seconds, double step);
    /// Whether there was something to do.
    [[nodiscard]] bool act();
    [[nodiscard]] bool openFinished();
    [[nodiscard]] bool harvest();
    [[nodiscard]] bool build();
    [[nodiscard]] bool paradeThroughStory();
    [[nodiscard]] bool paradeThroughTown();
    void drive(const BookMission& errand, std::optional<BookMission::Start> forced, Driver::Style style);
    /// The story that comes next; nothing after the last one.
    [[nodiscard]] static std::optional<BookMission> nextStory();
    static void fillLineUp(int most);

    pelk::Platform& _platform;
    double _now, _begin;
    double _waited = 0;
    int _parades = 0;
    int _tries = 0;  ///< at the next story
};

}  // namespace vandrel
