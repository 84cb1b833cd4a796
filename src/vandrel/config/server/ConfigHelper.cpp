#include "vandrel/config/server/ConfigHelper.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "vandrel/config/GameTables.h"
#include "vandrel/config/reading/tableValues.h"
#include "vandrel/config/server/ServerRow.h"
#include "vandrel/config/server/serverCatalogue.h"
#include "vandrel/config/server/serverDesigner.h"
#include "vandrel/config/server/serverGoods.h"
#include "vandrel/config/server/serverSettings.h"
#include "vandrel/config/server/serverStory.h"

#include <algorithm>
#include <map>
#include <utility>

namespace vandrel {
namespace {

constinit const quarlo::Logger configHelperLog(ConfigHelper::kClassName);

void mergeTexts(const Json& configuration) {
    const Json* sent = pelk::findMember(configuration, "localizations");
    if (!sent || !sent->is_object()) return;
    std::map<std::string, quarlo::LanguageTable> languages;
    for (const auto& [language, texts] : sent->items()) {
        if (!texts.is_object()) continue;
        for (const auto& [key, text] : texts.items()) {
            if (text.is_string()) languages[language][key] = text.get<std::string>();
        }
    }
    quarlo::localization().loadLocalization(languages);
}

void mergeQuizzes(const Json& configuration, SocialTables& social) {
    Catalogue<QuizTopic> topics;
    forEachRow(configuration, "quizzes", [&](ServerRow& row) {
        QuizTopic topic{.id = row.id()};
        row.text("question", topic.question);
        row.text("answer1", topic.answers[0]);
        row.text("answer2", topic.answers[1]);
        row.text("answer3", topic.answers[2]);
        if (row.apply() && !topic.question.english.empty()) (void)topics.add(std::move(topic));
    });
    if (topics.size() > 0) social.friendQuiz = std::move(topics);
}

void mergeShelves(const Json& configuration, GameTables& tables) {
    const Json* shelves = pelk::findMember(configuration, "shop");
    if (!shelves || !shelves->is_object()) return;
    ServerRow row(*shelves, "shop");
    auto sold = tables.shops.shop;
    for (const auto& [tab, ids] : shelves->items()) row.ids(tab, sold[tab], tables.structures);
    if (!row.apply()) return;
    // What has no look can't be placed.
    for (auto& [tab, ids] : sold) {
        std::erase_if(ids, [&](const auto& id) { return tables.structures.find(id)->variations.empty(); });
    }
    tables.shops.shop = std::move(sold);
}

/// A list that begins with level 1, from numbers by their level. A level without one has that of the level
/// before it.
void mergeByLevel(const Json& configuration, std::string_view section, double first,
                  std::vector<double>& byLevel) {
    const Json* sent = pelk::findMember(configuration, section);
    if (!sent || !sent->is_object()) return;
    constexpr double highest = 1000;
    std::map<int, double> numbers;
    for (const auto& [key, value] : sent->items()) {
        const auto level = pelk::asNumber(Json(key), pelk::NumericText::accept);
        const auto number = pelk::asNumber(value, pelk::NumericText::accept);
        if (!level || *level < 1 || *level > highest || !number || *number < 0 || *number > 1e9) {
            return configHelperLog.error("The server's configuration,", section, key, "can't be",
                                         value.dump());
        }
        numbers[static_cast<int>(*level)] = *number;
    }
    if (numbers.empty()) return;

    byLevel = {first};
    for (const auto& [level, number] : numbers) {
        byLevel.resize(static_cast<std::size_t>(level), byLevel.back());
        byLevel.back() = number;
    }
}

void mergeDailyRewards(const Json& configuration, std::vector<DailyReward>& rewards) {
    std::map<int, DailyReward> sent;
    forEachRow(configuration, "daily_rewards", [&](ServerRow& row) {
        int day = 0;
        DailyReward reward;
        row.number("day", day, 0);
        if (pelk::readText(row.fields(), "currency") == "gems") reward.currency = Currency::gems;
        row.number("amount", reward.amount, 0);
        if (row.apply() && day > 0) sent[day] = reward;
    });
    for (const auto& [day, reward] : sent) {
        const auto place = static_cast<std::size_t>(day - 1);
        if (place > rewards.size()) return;  // nobody gets past a day without a reward
        if (place == rewards.size()) rewards.emplace_back();
        rewards[place] = reward;
    }
}

}  // namespace

void ConfigHelper::mergeIntoConfig(const Json& configuration, GameTables& tables) {
    if (!configuration.is_object()) return configHelperLog.error("The server's configuration is no object");
    mergeTexts(configuration);  // first, for names that come next may be translated
    mergeStructures(configuration, tables);
    mergeFloats(configuration, tables);
    mergeQuizzes(configuration, tables.social);
    mergeShelves(configuration, tables);
    mergeByLevel(configuration, "buildersbylevel", 0, tables.player.buildersByLevel);
    mergeByLevel(configuration, "buildersprice", 0, tables.player.buildersPrice);
    mergeByLevel(configuration, "floatsbylevel", 3, tables.player.extraFloatsByLevel);
    mergeGoods(configuration, tables.shops);
    mergeCustomKeys(configuration, tables);
    mergeMissionIcons(configuration, tables);
    mergeClothes(configuration, tables.designer);
    mergeDailyRewards(configuration, tables.shops.dailyRewards);
    mergeBookMissions(configuration, tables);
    mergeBookRewards(configuration, tables);
}

// Readings

std::optional<std::string> ConfigHelper::get(const Json* entry) {
    return entry ? pelk::readText(*entry, "value") : std::nullopt;
}

std::optional<double> ConfigHelper::getNumber(const Json* entry) {
    const std::optional<std::string> text = get(entry);
    return text ? pelk::asNumber(Json(*text), pelk::NumericText::accept) : std::nullopt;
}

bool ConfigHelper::getBool(const Json* entry) { return get(entry) == "true"; }

std::vector<double> ConfigHelper::getTable(const Json* entry) { return numbersIn(get(entry).value_or("")); }

std::vector<double> ConfigHelper::numbersIn(std::string_view text) {
    constexpr std::string_view digits = "0123456789.";
    std::vector<double> numbers;
    for (std::size_t begin = text.find_first_of(digits); begin != std::string_view::npos;) {
        const std::size_t end = std::min(text.find_first_not_of(digits, begin), text.size());
        const Json run = std::string(text.substr(begin, end - begin));
        if (const auto number = pelk::asNumber(run, pelk::NumericText::accept)) numbers.push_back(*number);
        begin = text.find_first_of(digits, end);
    }
    return numbers;
}

}  // namespace vandrel
