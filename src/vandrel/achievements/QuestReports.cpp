#include "vandrel/achievements/QuestReports.h"

#include "pelk/Platform.h"
#include "quarlo/achievements/AchievementService.h"
#include "vandrel/game/base/GameEvents.h"

namespace vandrel {
namespace {

using pelk::SocialNetwork;
using quarlo::Achievement, quarlo::AchievementService, quarlo::CompletedAchievement;

void report(const Achievement& quest, SocialNetwork network) {
    constexpr double completed = 100;
    pelk::Social& social = *pelk::platform().outside.social;
    const auto id = quest.getExternalIds().find(networkId(network));
    if (id != quest.getExternalIds().end() && social.isLoggedIn(network))
        social.reportAchievement(network, id->second, completed);
}

}  // namespace

QuestReports::QuestReports() {
    quarlo::events().addEventHandler(*this, {CompletedAchievement::name, SocialLogin::name});
}

void QuestReports::handleEvent(const quarlo::Event& event) {
    for (const SocialNetwork network : {SocialNetwork::gameCenter, SocialNetwork::googlePlay}) {
        if (const auto* completed = event.as<CompletedAchievement>()) {
            report(*completed->quest, network);
        } else if (const auto* login = event.as<SocialLogin>();
                   login && login->network == networkId(network)) {
            // The network has not heard of the quests that were completed before this login.
            const AchievementService& quests = quarlo::achievementService();
            for (const auto& [id, isCompleted] : quests.getCompletedQuests()) {
                if (const auto quest = quests.getQuest(id)) report(*quest, network);
            }
            for (const auto& [id, isCompleted] : quests.getCompletedAchievements()) {
                if (const auto achievement = quests.getAchievement(id)) report(*achievement, network);
            }
        }
    }
}

}  // namespace vandrel
