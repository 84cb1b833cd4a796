#include "vandrel/ui/hud/parade/ParadeMissionHud.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"
#include "vandrel/game/map/bubbles/ParadeMissionBubble.h"
#include "vandrel/game/map/missions/ParadeMission.h"
#include "vandrel/game/map/missions/ParadeMissionController.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/hud/parade/AchievementRewardPopup.h"

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

UIDescription counterLayout() {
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

void write(Rig& counter, int count, int total) {
    counter.setString(
        "X_WAYPOINTS_REACHED_OUT_OF_TOTAL_X",
        format(tr("PARADE_MISSION_REACHED", "${picked}/${total}"), {{"picked", count}, {"total", total}}));
}

void openCard(const ParadeMission& mission, MissionCard::TextType about) {
    Screen::open<AchievementRewardPopup>(
        MissionCard{.coins = static_cast<double>(mission.getReward().coins.value_or(0)),
                    .gems = static_cast<double>(mission.getReward().gems.value_or(0)),
                    .about = about,
                    .mission = std::to_string(mission.getIndex())});
}

}  // namespace

ParadeMissionHud::ParadeMissionHud(const std::shared_ptr<pelk::Layer>& layer)
    : _counter(UIFactory(layer).createUI<Rig>(counterLayout())) {
    events().addEventHandler(*this,
                             {GameEvents::PARADE_START, ParadeMissionProgress::name, GameEvents::PARADE_END,
                              ParadeLeft::name, ParadeMissionFinished::name, TouchedBubble::name});
}

void ParadeMissionHud::handleEvent(const Event& event) {
    if (const auto* finished = event.as<ParadeMissionFinished>()) {
        openCard(*finished->mission, MissionCard::TextType::reward);
    } else if (const auto* touched = event.as<TouchedBubble>()) {
        const auto bubble = std::dynamic_pointer_cast<ParadeMissionBubble>(touched->bubble);
        if (bubble && bubble->getMission())
            openCard(*bubble->getMission(), MissionCard::TextType::description);
    } else if (event == GameEvents::PARADE_START) {
        const auto& mission = getParadeMissionController().getCurrentMission().mission;
        if (!mission || !hasTrigger(PermanentTriggers::CAN_HAVE_PARADE_MISSIONS)) return;
        // It may still tell of the mission before.
        write(*_counter, mission->getCollected(), mission->getTotal());
        show();
    } else if (event != ParadeMissionProgress::name) {
        hide();
    } else if (const auto& mission = getParadeMissionController().getCurrentMission().mission;
               mission && parade().isRunning()) {
        // After the run nothing counts as reached any more, while the counter is still leaving.
        pick(mission->getCollected(), mission->getTotal());
    }
}

void ParadeMissionHud::show() { _counter->show(); }
void ParadeMissionHud::hide() { _counter->hide(); }

void ParadeMissionHud::pick(int count, int total) {
    _counter->switchAnimation("grow", Playing::once, {}, "idle");
    write(*_counter, count, total);
}

}  // namespace vandrel
