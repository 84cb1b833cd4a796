#include "vandrel/config/server/serverStory.h"

#include "vandrel/config/GameTables.h"
#include "vandrel/config/server/ConfigHelper.h"
#include "vandrel/config/server/ServerRow.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;

std::map<std::string, std::string> readTexts(const Json& configuration, std::string_view section) {
    std::map<std::string, std::string> texts;
    const Json* sent = pelk::findMember(configuration, section);
    if (!sent || !sent->is_object()) return texts;
    for (const auto& [id, text] : sent->items()) {
        if (text.is_string()) texts[id] = text.get<std::string>();
    }
    return texts;
}

/// What can't be read counts as missing: the star asks for less, or pays less.
StarLevel readStar(const Json& row) {
    const auto read = [&row](std::string_view field, auto isGood) {
        const Json* sent = pelk::findMember(row, field);
        const auto number = sent ? pelk::asNumber(*sent, pelk::NumericText::accept) : std::nullopt;
        return number && isGood(*number) && *number <= NumberRange().most ? number : std::nullopt;
    };
    // -1 stands for "no such condition".
    const auto isCondition = [](double number) { return number >= 0; };
    const auto isReward = [](double number) { return number > 0; };
    return {.timeLeft = read("time_left", isCondition),
            .lostFlotillas = read("lost_flotillas", isCondition),
            .totalParadeTime = read("total_parade_time", isCondition),
            .rewardCoins = read("reward_coins", isReward),
            .rewardGems = read("reward_gems", isReward)};
}

}  // namespace

void mergeMissionIcons(const Json& configuration, GameTables& tables) {
    for (const auto& [id, icon] : readTexts(configuration, "quest_icons")) {
        if (QuestRow* quest = tables.quests.quests.find(id)) quest->icon = icon;
    }
    tables.paradeMissionIcons = readTexts(configuration, "parade_mission_icons");
}

void mergeBookMissions(const Json& configuration, GameTables& tables) {
    forEachRow(configuration, "mission_config", [&](ServerRow& row) {
        BookMissionRecord sent;
        row.text("mission_id", sent.missionId);
        row.number("min_version", sent.minVersion, 0);
        row.text("data", sent.data);
        if (!row.apply()) return;
        if (!readBookMission(sent.data)) return row.refuse("data", "is no mission");

        const auto known = std::ranges::find_if(tables.bookMissions, [&](const BookMissionRecord& record) {
            return record.missionId == sent.missionId && record.minVersion == sent.minVersion;
        });
        if (known != tables.bookMissions.end()) {
            known->data = std::move(sent.data);
        } else {
            tables.bookMissions.push_back(std::move(sent));
        }
    });
}

void mergeBookRewards(const Json& configuration, GameTables& tables) {
    const Json* custom = pelk::findMember(configuration, "custom");
    if (!custom || !ConfigHelper::getBool(pelk::findMember(*custom, "server_book_rewards"))) return;
    forEachRow(configuration, "book_rewards_v2", [&](ServerRow& row) {
        const std::string id = pelk::readText(row.fields(), "chapter").value_or("");
        const auto chapter = std::ranges::find(tables.book.chapters, id, &Chapter::id);
        if (chapter == tables.book.chapters.end()) return;
        // A chapter has three stars, whatever its table says of them.
        constexpr int stars = 3;
        int star = 0;
        row.number("level_id", star, 0, {.least = 1, .most = stars});
        if (!row.apply() || star == 0) return;
        if (chapter->levels.size() < stars) chapter->levels.resize(stars);
        chapter->levels[star - 1] = readStar(row.fields());
    });
}

}  // namespace vandrel
