#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/config/BookMission.h"
#include "vandrel/ui/hud/floats/FlotillaDesigner.h"
#include "vandrel/ui/hud/parade/BookMissionHud.h"
#include "vandrel/ui/hud/parade/ParadeMissionHud.h"
#include "vandrel/ui/hud/parade/ParadeStartDesigner.h"
#include "vandrel/ui/hud/parade/SnakeController.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace vandrel {

class HudController;

/// Leads the player from screen to screen: the floats, their start, the run. The game's `Parade` does the
/// rest.
class ParadeController : public quarlo::EventHandler {
public:
    explicit ParadeController(HudController& hud);
    ~ParadeController() override;

    /// What the book plays. A mission under test has no chapter.
    struct Mission {
        BookMission mission;
        std::optional<int> chapter;
    };
    /// The float designer. A tab is given when a restart opens it again.
    void show(std::optional<Mission> mission = {}, const std::string& tab = "");
    /// Whether it is a mission under test that is being played.
    [[nodiscard]] bool isDebuggingMissions() const { return _mission && !_mission->chapter; }
    /// Opens it after a restart, with the start that the player had chosen.
    void openParadeStartDesigner(ParadeStartDesigner::Start saved);

    /// Opens the book when a mission is given up; set by the book.
    std::function<void()> reopenBook = [] {};

    /// nullptr while the float designer isn't open.
    [[nodiscard]] std::shared_ptr<FlotillaDesigner> getFlotillaDesigner() const { return _floats.lock(); }
    [[nodiscard]] const std::shared_ptr<ParadeStartDesigner>& getParadeStartDesigner() const {
        return _start;
    }
    [[nodiscard]] SnakeController& getSnakeController() { return _run; }

    void handleEvent(const quarlo::Event& event) override;

private:
    void leaveFloats(FlotillaDesigner::Exit exit);
    void place();
    void reopen();
    void leaveStart();
    void start();

    HudController& _hud;
    std::optional<Mission> _mission;
    std::weak_ptr<FlotillaDesigner> _floats;
    std::shared_ptr<ParadeStartDesigner> _start = std::make_shared<ParadeStartDesigner>();
    SnakeController _run;
    BookMissionHud _bookMissionHud;
    ParadeMissionHud _paradeMissionHud;
};
[[nodiscard]] ParadeController& getParadeController();

}  // namespace vandrel
