#pragma once

#include "pelk/base/Json.h"
#include "vandrel/config/reading/Catalogue.h"
#include "vandrel/config/reading/GameText.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

class TableFolder;

/// A task and what it pays.
struct QuestLevelRow {
    GameText description;
    pelk::Json task;  ///< its kind and what that needs
    int coins = 0, gems = 0;
    bool noNotification = false;  ///< no banner when it is done
};

struct QuestRow {
    std::string id;
    std::string file;  ///< the table that it stands in
    GameText title;
    std::string icon;
    double priority = 0;  ///< higher ones are given first
    int level = 0;        ///< player level from which it is given
    std::vector<std::string> after;
    std::map<std::string, std::string> externalIds;  ///< in the networks' lists of achievements
    bool automaticClaim = false;
    std::vector<QuestLevelRow> levels;  ///< one after the other, at least one
};

/// What is explained once; its id is the name of the event that starts it.
struct ExplanationRow {
    std::string id;
    pelk::Json task;
    bool duringParade = false, notWhileGuesting = false;
    /// It is about something that stands in the town, and waits until the player sees that.
    bool aboutTown = false;
    std::string target;   ///< what there must be on the streets by then; empty asks for nothing
    std::string trigger;  ///< a permanent trigger that the player must have; empty asks for none
};

struct QuestTables {
    int maxQuests = 3;                       ///< given at once
    std::optional<double> checkQuestsTimer;  ///< seconds after which free places are filled again
    std::vector<std::string> completedAtStart;
    Catalogue<QuestRow> quests;
    Catalogue<ExplanationRow> explanations;

    // The quests of the tutorial that open something once they are completed.
    std::string ftueId;                   ///< the last one
    std::string constructionTimerFtueId;  ///< upgrades take their full time
    std::string highscoresEnabledId;      ///< friends' scores in the book
    std::string storeUnlockFtueId;        ///< gems in the shop, credits and leaderboards
    std::string chatOpenedFtueId;         ///< the chat square
};

[[nodiscard]] QuestTables loadQuests(TableFolder& tables);

}  // namespace vandrel
