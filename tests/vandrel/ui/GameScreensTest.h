#pragma once

#include "quarlo/achievements/AchievementService.h"
#include "vandrel/config/readTables.h"
#include "vandrel/game/Game.h"
#include "vandrel/ui/ScreensTest.h"

#include <string>
#include <utility>

namespace vandrel {

/// Screens with a game behind them. The HUD stands there, but its buttons show nothing.
class GameScreensTest : public ScreensTest {
protected:
    const std::string empty = drawn({.animations = {"idle", "animation"}});
    /// The main buttons, calm and calling to the quests.
    const std::string buttonRow = drawn({.animations = {"idle_fixed", "idle_quest_completed"}});

    explicit GameScreensTest(GameTables tables = readTables(), quarlo::TiledMap roads = {})
        : game(std::move(tables), std::move(roads)) {
        for (const char* file : {"main_screen/magazine_button", "main_screen/main_buttons_friend_city",
                                 "popups/popup_background_mask"}) {
            write("ui/" + std::string(file) + ".json", empty);
        }
        write("ui/main_screen/main_buttons.json", buttonRow);
        writePicture("green.png", {{greenPixel}});
        ui->showHud();
    }
    ~GameScreensTest() override { ui.reset(); }

    Game game;
    quarlo::AchievementService quests;
};

}  // namespace vandrel
