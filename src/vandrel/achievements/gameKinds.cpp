#include "vandrel/achievements/gameKinds.h"

#include "pelk/Platform.h"
#include "pelk/base/contains.h"
#include "quarlo/achievements/tasks/frameworkKinds.h"
#include "quarlo/device/Host.h"
#include "vandrel/achievements/GenericAchievementReward.h"
#include "vandrel/achievements/tasks/taskKinds.h"
#include "vandrel/config/quests.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <array>

namespace vandrel {

using quarlo::Json;

namespace {

class LevelAchievementRequirement : public quarlo::AchievementRequirement {
public:
    explicit LevelAchievementRequirement(quarlo::PartSettings& settings)
        : _level(settings.requiredNumber("level")) {}
    [[nodiscard]] bool meetsRequirements() const override { return _level <= playerLevel(); }

private:
    double _level;
};

/// There are other players.
class ConnectionRequirement : public quarlo::AchievementRequirement {
public:
    explicit ConnectionRequirement(quarlo::PartSettings& /*settings*/) {}
    [[nodiscard]] bool meetsRequirements() const override { return !gameClient().isOffline(); }
};

bool offers(pelk::SocialNetwork network) { return pelk::platform().outside.social->available(network); }

std::string kindOf(const QuestLevelRow& level) { return pelk::readText(level.task, "id").value_or(""); }

// A quest that nobody can finish would keep its place in the player's list for good.

/// Somebody has to move in, or to be visited.
bool needsOthers(const QuestLevelRow& level) {
    constexpr std::array kinds = {"add_friend_to_residence", "add_resident", "answer_quiz", "have_residents"};
    return pelk::contains(kinds, kindOf(level)) || pelk::readBool(level.task, "should_guest").value_or(false);
}

/// Whether this device offers what a quest asks for.
bool canBeDone(const QuestLevelRow& level) {
    using enum pelk::SocialNetwork;
    const std::string kind = kindOf(level);
    if (kind == "invite_friends") return offers(facebook);
    return kind != "login_to_facebook" || offers(facebook) || offers(gameCenter) || offers(googlePlay);
}

quarlo::QuestRecord recordOf(const QuestRow& row) {
    Json requirements = {{{"id", "completed_quests"}, {"quests", row.after}},
                         {{"id", "level"}, {"level", row.level}}};
    if (std::ranges::any_of(row.levels, needsOthers)) requirements.push_back({{"id", "connection"}});
    quarlo::QuestRecord record{.id = row.id,
                               .file = row.file,
                               .title = localized(row.title),
                               .icon = row.icon,
                               .priority = row.priority,
                               .externalIds = row.externalIds,
                               .automaticClaim = row.automaticClaim,
                               .requirement = {{"id", "group"}, {"requirements", requirements}}};
    for (const QuestLevelRow& level : row.levels) {
        record.levels.push_back({.description = localized(level.description),
                                 .noNotification = level.noNotification,
                                 .task = level.task});
        if (level.coins > 0 || level.gems > 0)
            record.levels.back().reward = {{"id", "generic"}, {"coins", level.coins}, {"gems", level.gems}};
    }
    return record;
}

}  // namespace

void addGameKinds(quarlo::AchievementService& service) {
    addFrameworkKinds(service);
    addCityTasks(service.tasks);
    addParadeTasks(service.tasks);
    addPlayerTasks(service.tasks);
    // A task's lesson is for whoever teaches.
    service.tasks.wrap = [](quarlo::TaskPointer task, quarlo::PartSettings& settings) {
        settings.allow("tutorial");
        return task;
    };
    service.requirements.add<LevelAchievementRequirement>("level");
    service.requirements.add<ConnectionRequirement>("connection");
    service.rewards.clear();
    service.rewards.add<GenericAchievementReward>("generic");
}

quarlo::QuestTable questTable(const QuestTables& tables) {
    quarlo::QuestTable table{.maxQuests = static_cast<std::size_t>(std::max(tables.maxQuests, 0)),
                             .checkQuestsTimer = tables.checkQuestsTimer,
                             .checkQuestsEvents = {CameOnline::name}};
    if (!quarlo::host().tutorial) table.completed = tables.completedAtStart;
    for (const QuestRow& row : tables.quests) {
        if (std::ranges::all_of(row.levels, canBeDone)) table.quests.push_back(recordOf(row));
    }
    return table;
}

}  // namespace vandrel
