#pragma once

#include "pelk/base/Json.h"
#include "vandrel/config/reading/Catalogue.h"
#include "vandrel/config/reading/GameText.h"

#include <map>
#include <string>
#include <vector>

namespace vandrel {

class TableFolder;

struct QuestRow {
    std::string id;
    GameText title, description;
    std::string icon;
    double priority = 0;  ///< higher ones are given first
    int level = 0;        ///< player level from which it is given
    std::vector<std::string> after;
    pelk::Json task;  ///< its kind and what that needs
    int coins = 0, gems = 0;
    std::map<std::string, std::string> externalIds;  ///< in the networks' lists of achievements
};

struct QuestTables {
    int maxQuests = 0;  ///< given at once
    std::vector<std::string> completedAtStart;
    Catalogue<QuestRow> quests;

    // The quests of the tutorial that open something once they are completed.
    std::string ftueId;                   ///< the last one
    std::string constructionTimerFtueId;  ///< upgrades take their full time
    std::string highscoresEnabledId;      ///< friends' scores in the book
    std::string storeUnlockFtueId;        ///< gems in the shop, credits and leaderboards
    std::string chatOpenedFtueId;         ///< the chat square
};

[[nodiscard]] QuestTables loadQuests(TableFolder& tables);

}  // namespace vandrel
