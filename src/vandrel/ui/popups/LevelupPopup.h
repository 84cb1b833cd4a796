#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/ui/base/Screen.h"

#include <functional>
#include <memory>

namespace vandrel {

/// A mission of the book is won: its stars light up one by one. With a new page come a new level and what it
/// brings.
class LevelupPopup : public Screen, public quarlo::EventHandler {
public:
    /// `then` runs once, whichever way the popup ends.
    LevelupPopup(const LevelUp& levelUp, Then then);

    void hide() override;
    /// Another city comes: the reward belongs to the player who stands here now.
    void handleEvent(const quarlo::Event& event) override;

private:
    void addNewThings();
    /// Pays, once.
    void finish();
    void playNumber();
    void playStar(int star);
    void refreshSharing();
    void share() const;

    LevelUp _levelUp;
    Then _then;
    int _stars, _previousStars;
    pelk::Timer _sound;
};

}  // namespace vandrel
