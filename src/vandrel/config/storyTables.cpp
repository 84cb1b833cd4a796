#include "vandrel/config/storyTables.h"

#include "vandrel/config/TableFolder.h"

#include <string>
#include <utility>

namespace vandrel {

static void readFields(TableRow& row, StarLevel& star) {
    row.read({{"time_left", star.timeLeft},
              {"lost_flotillas", star.lostFlotillas},
              {"total_parade_time", star.totalParadeTime},
              {"reward_coins", star.rewardCoins},
              {"reward_gems", star.rewardGems}});
}

static void readFields(TableRow& row, PageAlignment& alignment) {
    row.require({{"page", alignment.page}, {"label", alignment.label}});
    row.read({{"horizontal", alignment.horizontal}, {"vertical", alignment.vertical}});
}

static void readFields(TableRow& row, QuestRow& quest) {
    int icon = 0;
    row.require({{"title", quest.title}, {"icon", icon}, {"task", quest.task}});
    row.requireText("description", quest.title.key + "_DESC", quest.description);
    row.read({{"priority", quest.priority},
              {"level", quest.level},
              {"after", quest.after},
              {"coins", quest.coins},
              {"gems", quest.gems},
              {"external_ids", quest.externalIds}});
    quest.icon = "ui/icons/quests/quest_" + std::string(icon < 10 ? "0" : "") + std::to_string(icon) + ".png";
}

static void readFields(TableRow& row, QuestTables& tables) {
    row.require({{"max_quests", tables.maxQuests},
                 {"ftueId", tables.ftueId},
                 {"constructionTimerFtueId", tables.constructionTimerFtueId},
                 {"highscoresEnabledId", tables.highscoresEnabledId},
                 {"storeUnlockFtueId", tables.storeUnlockFtueId},
                 {"chatOpenedFtueId", tables.chatOpenedFtueId},
                 {"quests", tables.quests}});
    row.read("completed_at_start", tables.completedAtStart);
}

namespace {

constexpr std::size_t kStars = 3;

void readTexts(TableRow& row, const std::string& key, Chapter& chapter) {
    row.requireText("title", key + "_TITLE", chapter.title);
    chapter.description = {key + "_DESCRIPTION", ""};
    if (row.has("description")) row.requireText("description", chapter.description.key, chapter.description);
    row.requireText("mission_description", key + "_MISSION_DESCRIPTION", chapter.missionDescription);
    row.requireText("mission_objective", key + "_MISSION_OBJECTIVE", chapter.missionObjective);
}

std::string pagePicture(std::size_t number) {
    return "ui/magazine/pages/" + std::string(number < 10 ? "0" : "") + std::to_string(number) + ".png";
}

}  // namespace

BookTables loadBook(TableFolder& tables) {
    BookTables book;
    // A chapter's place is its player level, so a bad one keeps it.
    tables.readRows("book/chapters.json", [&](TableRow& row) {
        const std::size_t number = book.chapters.size() + 1;
        Chapter& chapter = book.chapters.emplace_back();
        chapter.id = row.id();
        chapter.mission = "book_mission_" + std::to_string(number);
        chapter.image = pagePicture(number);
        readTexts(row, "CHAPTER_" + std::to_string(number), chapter);
        row.read({{"levels", chapter.levels}, {"permanent_trigger", chapter.permanentTriggers}});
        if (chapter.levels.size() != kStars)
            row.refuse("levels", "need an entry for each of the three stars");
        (void)row.finish();
    });
    tables.readRows("book/tutorial_chapters.json", [&](TableRow& row) {
        Chapter& chapter = book.ftueChapters.emplace_back();
        chapter.id = row.id();
        readTexts(row, "FTUE_CHAPTER_" + std::to_string(book.ftueChapters.size()), chapter);
        row.read({{"image", chapter.image},
                  {"image_right", chapter.imageRight},
                  {"animation", chapter.animation},
                  {"no_unlock_display", chapter.noUnlockDisplay},
                  {"alignments", chapter.alignments}});
        (void)row.finish();
    });
    return book;
}

std::vector<BookMissionRecord> loadBookMissions(TableFolder& tables) {
    std::vector<BookMissionRecord> missions;
    for (const std::string& file : tables.filesIn("book/missions")) {
        const Json mission = tables.read("book/missions/" + file);
        missions.push_back({.missionId = file.substr(0, file.find('.')), .data = mission.dump()});
    }
    return missions;
}

std::vector<ParadeMissionRecord> loadParadeMissions(TableFolder& tables) {
    std::vector<ParadeMissionRecord> missions;
    tables.readRows("parade_missions.json", [&](TableRow& row) {
        ParadeMissionRecord mission{.missionFile = row.id() + ".json"};
        row.read({{"coins", mission.coins}, {"gems", mission.gems}, {"min_level", mission.minLevel}});
        const bool isGood = row.finish();

        const std::string file = "parade_missions/" + mission.missionFile;
        const Json places = tables.read(file);
        TableRow plan(places, file, "", tables.report());
        plan.require("buildings", mission.buildings);
        plan.read("protesters", mission.protesters);
        if (plan.finish() && isGood) missions.push_back(std::move(mission));
    });
    return missions;
}

QuestTables loadQuests(TableFolder& tables) { return tables.readSettings<QuestTables>("quests.json"); }

}  // namespace vandrel
