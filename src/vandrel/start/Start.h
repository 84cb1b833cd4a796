#pragma once

#include "pelk/time/Task.h"
#include "pelk/time/Timer.h"
#include "quarlo/achievements/AchievementService.h"
#include "quarlo/startup/DebugWindow.h"
#include "vandrel/achievements/QuestReports.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/save/CityLoader.h"
#include "vandrel/tutorial/Tutorial.h"
#include "vandrel/ui/CityScreens.h"
#include "vandrel/ui/UIController.h"
#include "vandrel/ui/editors/MissionEditors.h"
#include "vandrel/ui/notifications/AchievementNotificationController.h"

#include <functional>
#include <optional>

namespace vandrel {

/// Brings the player from an empty window to the city. Needs the framework and an open window.
class Start {
public:
    /// `whenOpen` is called once the player sees the city.
    explicit Start(std::function<void()> whenOpen = {});
    ~Start();

    /// Whether the player sees the city.
    [[nodiscard]] bool isOpen() const { return _game && cityLoader().isCityLoaded(); }

private:
    pelk::Task load();
    // Long work is left to another thread, and frames pass meanwhile.
    pelk::Task readTables();
    pelk::Task showSplash();
    pelk::Task readAtlases();
    pelk::Task readRoads();
    void showMap();
    static void prepareFigures();
    static pelk::Task prepareDevice();
    void giveQuests();
    void signInToNetworks();

    pelk::Timer _openingScreen, _signingIn;
    GameTables _tables;  // until there is a game to have them
    quarlo::TiledMap _roads;
    std::optional<Game> _game;
    std::optional<quarlo::AchievementService> _quests;
    std::optional<QuestReports> _questReports;
    std::optional<UIController> _ui;
    std::optional<quarlo::DebugWindow> _debugWindow;
    std::function<void()> _whenOpen;
    std::optional<CityScreens> _cityScreens;
    std::optional<AchievementNotificationController> _questNotes;
    std::optional<Tutorial> _tutorial;
    std::optional<MissionEditors> _editors;
    pelk::TaskHandle _loading;
};

}  // namespace vandrel
