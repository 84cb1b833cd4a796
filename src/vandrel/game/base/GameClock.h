#pragma once

#include <array>
#include <cstddef>
#include <optional>

namespace vandrel {

/// The game's clock: the device's own, put right by the server's.
class GameClock {
public:
    static constexpr const char* kClassName = "vandrel.game.base.GameClock";

    /// The game's time, in seconds since 1970: that of every timer, timestamp and save.
    [[nodiscard]] double getTime() const;
    /// What the device's own clock shows.
    [[nodiscard]] double getUTCTime() const;
    /// How many seconds local time is ahead of UTC, with summer time.
    [[nodiscard]] double getTimezone() const;

    /// How many seconds the server's clock is ahead of the device's.
    [[nodiscard]] double getAdjustment() const { return _adjustment; }
    void setAdjustment(double seconds);
    /// The same as a save tells it, which may come from another device: counts only where this one has heard
    /// nothing from the server yet.
    void setSavedAdjustment(double seconds);
    /// Whatever was saved is past. A device whose battery ran out may begin in another century: then the
    /// clock goes on from there.
    void goOnFrom(double savedTime);

    // The server's own clock: what it last said, and the time since; nothing before it said anything.

    void setServerTimestamp(double time) { _serverTime = time; }
    [[nodiscard]] std::optional<double> getServerTimestamp() const { return _serverTime; }
    void updateServerTime(double seconds) {
        if (_serverTime) *_serverTime += seconds;
    }

    // Frames.

    void countFrame(double seconds);
    [[nodiscard]] double getDeltaTime() const { return _deltas[0]; }
    /// The mean of the last five frames.
    [[nodiscard]] double getSmoothDeltaTime() const;

private:
    double _adjustment = 0;
    bool _isAdjusted = false;  ///< by the server, for this very device
    std::optional<double> _serverTime;
    double _lostTime = 0;             ///< of a device that has forgotten what year it is
    std::array<double, 5> _deltas{};  ///< the latest first
    std::size_t _frames = 0;
};

[[nodiscard]] GameClock& gameClock();

}  // namespace vandrel
