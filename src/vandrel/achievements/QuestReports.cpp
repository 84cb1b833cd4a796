#include "vandrel/achievements/QuestReports.h"

#include "pelk/Platform.h"
#include "pelk/base/findValue.h"
#include "quarlo/achievements/AchievementService.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/GameEvents.h"

namespace vandrel {
namespace {

using pelk::SocialNetwork;
using quarlo::Achievement, quarlo::AchievementService, quarlo::CompletedAchievement;

constinit const quarlo::Logger questReportsLog("vandrel.achievements.QuestReports");

void report(const Achievement& quest, SocialNetwork network) {
    constexpr double completed = 100;
    pelk::Social& social = *pelk::platform().outside.social;
    if (!social.isLoggedIn(network)) return;
    if (const auto* id = pelk::findIn(quest.getExternalIds(), networkId(network)))
        return social.reportAchievement(network, *id, completed);
    const bool isGoogle = network == SocialNetwork::googlePlay;
    questReportsLog.once(quarlo::LogLevel::warn, "Achievement", quest.getId(), "does not have a external",
                         isGoogle ? "google play" : "gamecenter", "ID assigned to it!");
}

/// The network has not heard of the quests that were completed before the player logged in.
void reportAll(SocialNetwork network) {
    const AchievementService& quests = quarlo::achievementService();
    for (const auto& [id, isCompleted] : quests.getCompletedQuests()) {
        if (const auto quest = quests.getQuest(id)) report(*quest, network);
    }
    for (const auto& [id, isCompleted] : quests.getCompletedAchievements()) {
        if (const auto achievement = quests.getAchievement(id)) report(*achievement, network);
    }
}

}  // namespace

QuestReports::QuestReports() {
    quarlo::events().addEventHandler(
        *this, {CompletedAchievement::name, SocialLogin::name, ConnectedGooglePlay::name});
}

void QuestReports::handleEvent(const quarlo::Event& event) {
    const auto* completed = event.as<CompletedAchievement>();
    const auto* login = event.as<SocialLogin>();
    for (const SocialNetwork network : {SocialNetwork::gameCenter, SocialNetwork::googlePlay}) {
        if (completed) {
            report(*completed->quest, network);
        } else if (login ? login->network == networkId(network) : network == SocialNetwork::googlePlay) {
            reportAll(network);
        }
    }
}

}  // namespace vandrel
