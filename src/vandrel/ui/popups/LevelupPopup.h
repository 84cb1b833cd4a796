#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/events/Events.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/Screens.h"
#include "vandrel/ui/hud/HudNeighbours.h"

#include <functional>
#include <memory>

namespace vandrel {

/// A mission of the book is won: its stars light up one by one. With a new page come a new level and what it
/// brings.
class LevelupPopup : public quarlo::Window,
                     public quarlo::EventHandler,
                     public std::enable_shared_from_this<LevelupPopup> {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.residents.LevelupPopup";

    /// `then` runs once, whichever way the popup ends.
    static void open(const LevelUp& levelUp, Then then);
    LevelupPopup(const LevelUp& levelUp, Then then);
    ~LevelupPopup() override;

    void show(std::shared_ptr<pelk::Layer> layer) override;
    void hide() override;
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) override {
        return _view->handleTouch(touch);
    }
    /// Another city comes: the reward belongs to the player who stands here now.
    void handleEvent(const std::string& event, const quarlo::EventValues& values) override;

private:
    void close();
    void addNewThings();
    void playNumber();
    void playStar(int star);
    void refreshSharing();

    LevelUp _levelUp;
    Then _then;
    ChapterResult _result;
    std::shared_ptr<quarlo::UIElement> _view;
    std::shared_ptr<quarlo::Rig> _panel;
    pelk::TimerHandle _sound;
};

}  // namespace vandrel
