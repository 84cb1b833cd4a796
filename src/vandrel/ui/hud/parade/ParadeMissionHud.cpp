#include "vandrel/ui/hud/parade/ParadeMissionHud.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/GameEvents.h"

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

UIDescription layout() {
    return {
        .id = "parade_missions",
        .position = {right, top},
        .depth = 90,
        .method = "ui",
        .comesAndGoes = true,
        .rig = rig(
            {.file = "ui/main_screen/snake_parade_mission_hud.json",
             .animations = {{"show", "appear"}, {"idle", "idle"}, {"hide", "disappear"}, {"grow", "grow"}},
             .strings = {{"TITLE_PARADE_MISSION_WAYPOINTS", tr("PARADE_MISSION_HUD_TITLE", "Parade Mission")},
                         {"X_WAYPOINTS_REACHED_OUT_OF_TOTAL_X", ""}}})};
}

}  // namespace

ParadeMissionHud::ParadeMissionHud(const std::shared_ptr<pelk::Layer>& layer)
    : _counter(UIFactory(layer).createUI<Rig>(layout())) {
    events().addEventHandler(*this,
                             {Flotilla::EVENTS::LaunchParade, ParadeMissionController::EVENTS::Progress,
                              Flotilla::EVENTS::ParadeEnd, Parade::EVENTS::Left});
}

void ParadeMissionHud::handleEvent(const std::string& event, const EventValues&) {
    if (event == Flotilla::EVENTS::LaunchParade) {
        // A mission of the book has the streets for itself.
        if (!paradeMissionController().getCurrentMission() ||
            !player().getPermanentTrigger(PermanentTriggers::CAN_HAVE_PARADE_MISSIONS) ||
            parade().getBookMissionController().isDoingMission()) {
            return;
        }
        _counter->show();
        showProgress();
    } else if (event != ParadeMissionController::EVENTS::Progress) {
        _counter->hide();
    } else if (_counter->isShowing()) {
        showProgress();
        _counter->switchAnimation("grow", Playing::once, {}, "idle");
    }
}

void ParadeMissionHud::showProgress() {
    const auto& mission = paradeMissionController().getCurrentMission();
    if (!mission) return;
    _counter->setString("X_WAYPOINTS_REACHED_OUT_OF_TOTAL_X",
                        format(tr("PARADE_MISSION_REACHED", "${picked}/${total}"),
                               {{"picked", mission->getCollected()}, {"total", mission->getTotal()}}));
}

}  // namespace vandrel
