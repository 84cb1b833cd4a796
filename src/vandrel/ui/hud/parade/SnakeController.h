#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/tools/Locks.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/base/Updated.h"
#include "vandrel/ui/hud/parade/PowerupInfoDisplay.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <utility>

namespace vandrel {

class Flotilla;
class HudController;

/// The way that a swipe points to; none unless it is a clear diagonal. `way` in window pixels, y downwards.
[[nodiscard]] std::optional<int> directionOfSwipe(pelk::Vec2 way, double densityFactor);

/// What the player sees and touches while a parade runs: the clock, the fun, a pause, and swipes that steer.
class SnakeController : public Updated {
public:
    /// Window pixels on each axis, on a screen of simple density.
    static constexpr double SWIPE_THRESHOLD = 25;
    static constexpr int TIME_BELOW_ORANGE = 10, TIME_BELOW_RED = 5;
    /// From then on each second is heard.
    static constexpr int PLAY_SOUND_TIME = 6;

    explicit SnakeController(HudController& hud);

    /// Takes the place of the city's buttons.
    void show();
    void hide();
    /// After `show`: the player steers this run.
    void start(std::shared_ptr<Flotilla> flotilla);
    /// Hides it, and gives the city back.
    void finish();
    [[nodiscard]] bool isRunning() const { return _flotilla != nullptr; }

    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch);
    /// Meanwhile nothing here reacts.
    [[nodiscard]] quarlo::Hold hold() const { return _steering.hold(); }
    void setEnabled(bool enabled) { _disabled = enabled ? nullptr : hold(); }
    /// For developers: called in each frame of a run in which the key is held.
    void assignKey(const std::string& key, std::function<void()> func) { _keys[key] = std::move(func); }

    void playTimeBonus();
    [[nodiscard]] PowerupInfoDisplay& getInfoDisplay() { return _infoDisplay; }
    void update(double seconds) override;

private:
    enum class Colors { standard, orange, red, bonus };
    void setLook(Colors look);
    void showTime();
    void endBonus();
    void steer(int direction);
    void pause();
    void assignDeveloperKeys();
    void pollKeys() const;
    void zoomOut() const;

    HudController& _hud;
    std::shared_ptr<quarlo::UIElement> _view;
    std::shared_ptr<quarlo::Rig> _fun, _clock, _pause;
    PowerupInfoDisplay _infoDisplay;
    std::shared_ptr<Flotilla> _flotilla;  // while it runs
    quarlo::Locks _steering;
    quarlo::Hold _disabled, _selectorHold;
    std::map<std::string, std::function<void()>> _keys;
    quarlo::GameLoop _keyboard;
    /// Fingers that came down during the run. Each makes a swipe of its own.
    std::set<std::shared_ptr<const quarlo::Touch>> _swipes;
    Colors _look = Colors::standard;
    std::string _shownTime;
    pelk::Timer _lettingPopupsIn;
};

}  // namespace vandrel
