#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace quarlo {

/// Calls a function every frame or at an interval, at most once a frame. It starts with its first frame and
/// ends with `stop` or with the object.
class GameLoop {
public:
    enum class Catch {
        /// Each call stands for one interval; what is left over counts for the next one.
        up,
        /// Each call stands for all the time since the last one.
        whole,
    };
    using Function = std::function<void(double seconds)>;

    GameLoop() = default;
    /// A loop that runs every frame. The first call gets 0.
    explicit GameLoop(Function function) : GameLoop(std::nullopt, std::move(function)) {}
    GameLoop(std::optional<double> interval, Function function, Catch mode = Catch::up,
             std::string name = {});
    ~GameLoop() { stop(); }
    GameLoop(GameLoop&& other) noexcept = default;
    GameLoop& operator=(GameLoop&& other) noexcept;

    /// Afresh after a `stop`; nothing changes for one that runs or is paused.
    void start();
    /// The new interval holds from the next frame on.
    void setInterval(double seconds);
    /// Paused time is not made up for.
    void pause();
    void resume();
    void stop();
    /// Started, and neither paused nor stopped.
    [[nodiscard]] bool isBusy() const;
    /// The loop's name, for whoever looks for it while developing.
    [[nodiscard]] std::string getName() const;

private:
    struct State;
    std::shared_ptr<State> _state;
};

}  // namespace quarlo
