#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/ui/base/Screen.h"

#include <functional>
#include <optional>

namespace vandrel {

/// A mission of the book is won: its stars light up one by one. With a new level comes what it brings.
class LevelupPopup : public Screen, public quarlo::EventHandler {
public:
    /// `then` runs once, whichever way the popup ends.
    LevelupPopup(const LevelUp& levelUp, Then then);
    LevelupPopup(const MissionWonAgain& won, Then then);

    void hide() override;
    /// Another city comes: the reward belongs to the player who stands here now.
    void handleEvent(const quarlo::Event& event) override;

private:
    struct Win {
        int chapter;
        std::optional<int> newLevel;
        double score = 0;
    };
    LevelupPopup(const Win& win, Then then);
    [[nodiscard]] static quarlo::UIDescription layoutOf(const Win& win);

    void addNewThings(int level);
    /// Pays, once.
    void finish();
    void playNumber(int newLevel);
    void playStar(int star);
    void refreshSharing();
    void share() const;

    Win _win;
    Then _then;
    int _stars, _previousStars;
    pelk::Timer _sound;
};

}  // namespace vandrel
