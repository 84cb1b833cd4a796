#include "vandrel/config/server/serverStory.h"

#include "vandrel/config/GameTables.h"
#include "vandrel/config/server/ServerRow.h"
#include "vandrel/config/server/customValues.h"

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

void mergeStar(ServerRow& row, StarLevel& star) {
    // -1 stands for "no such condition".
    const NumberRange orNone{.least = -1};
    StarLevel sent;
    row.number("time_left", sent.timeLeft, std::nullopt, orNone);
    row.number("lost_flotillas", sent.lostFlotillas, std::nullopt, orNone);
    row.number("total_parade_time", sent.totalParadeTime, std::nullopt, orNone);
    row.number("reward_coins", sent.rewardCoins, std::nullopt, orNone);
    row.number("reward_gems", sent.rewardGems, std::nullopt, orNone);
    if (!row.apply()) return;

    for (std::optional<double>* condition : {&sent.timeLeft, &sent.lostFlotillas, &sent.totalParadeTime}) {
        if (*condition < 0) condition->reset();
    }
    for (std::optional<double>* reward : {&sent.rewardCoins, &sent.rewardGems}) {
        if (*reward <= 0) reward->reset();
    }
    star = sent;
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
    if (!custom || !custom::getBool(pelk::findMember(*custom, "server_book_rewards"))) return;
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
        mergeStar(row, chapter->levels[star - 1]);
    });
}

}  // namespace vandrel
