#pragma once

#include "pelk/time/easing.h"

#include <functional>
#include <memory>
#include <vector>

namespace pelk {

/// An eased change that is under way: of a node's place, of a sound's volume. The handle may outlive what
/// moves.
class Move {
public:
    void stop();
    void pause();
    /// Goes on after a pause.
    void start();
    /// Whether the move is under way or paused.
    [[nodiscard]] bool isBusy() const;
    [[nodiscard]] bool isDone() const { return !isBusy(); }
    /// Called once when the move ends by itself or is stopped; at once if it has ended already.
    /// Not called when what moved has died.
    void onStop(std::function<void()> callback);

private:
    friend class Moves;
    struct State;
    std::shared_ptr<State> _state;
};

class Moves {
public:
    /// Calls `apply` each frame with the eased part of the way (0 at the begin, 1 at the end, beyond where it
    /// swings). `alive` ends the move without a callback once what it changes has died.
    Move start(double seconds, Easing easing, std::weak_ptr<void> alive,
               std::function<void(double part)> apply);
    void step(double seconds);
    void stopAll();

private:
    std::vector<std::shared_ptr<Move::State>> _running;
};

/// The platform's own.
[[nodiscard]] Moves& moves();

}  // namespace pelk
