#include "vandrel/config/storyTables.h"

#include "vandrel/config/TableFolder.h"

#include <string>
#include <utility>

namespace vandrel {
namespace {

constexpr std::size_t kStars = 3;

void readTexts(TableRow& row, const std::string& key, Chapter& chapter) {
    row.requireText("title", key + "_TITLE", chapter.title);
    chapter.description = {key + "_DESCRIPTION", ""};
    if (row.has("description")) row.requireText("description", chapter.description.key, chapter.description);
    row.requireText("mission_description", key + "_MISSION_DESCRIPTION", chapter.missionDescription);
    row.requireText("mission_objective", key + "_MISSION_OBJECTIVE", chapter.missionObjective);
}

void readStars(TableRow& row, Chapter& chapter) {
    row.readRows("levels", [&](TableRow& entry) {
        StarLevel& star = chapter.levels.emplace_back();
        entry.read("time_left", star.timeLeft);
        entry.read("lost_flotillas", star.lostFlotillas);
        entry.read("total_parade_time", star.totalParadeTime);
        entry.read("reward_coins", star.rewardCoins);
        entry.read("reward_gems", star.rewardGems);
    });
    if (chapter.levels.size() != kStars) row.refuse("levels", "need an entry for each of the three stars");
}

void readPage(TableRow& row, Chapter& chapter) {
    row.read("image", chapter.image);
    row.read("image_right", chapter.imageRight);
    row.read("animation", chapter.animation);
    row.read("no_unlock_display", chapter.noUnlockDisplay);
    row.readRows("alignments", [&](TableRow& entry) {
        PageAlignment& alignment = chapter.alignments.emplace_back();
        entry.require("page", alignment.page);
        entry.require("label", alignment.label);
        entry.read("horizontal", alignment.horizontal);
        entry.read("vertical", alignment.vertical);
    });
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
        readStars(row, chapter);
        row.read("permanent_trigger", chapter.permanentTriggers);
        (void)row.finish();
    });
    tables.readRows("book/tutorial_chapters.json", [&](TableRow& row) {
        Chapter& chapter = book.ftueChapters.emplace_back();
        chapter.id = row.id();
        readTexts(row, "FTUE_CHAPTER_" + std::to_string(book.ftueChapters.size()), chapter);
        readPage(row, chapter);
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
        row.readPart("reward", [&](TableRow& part) {
            part.read("coins", mission.coins);
            part.read("gems", mission.gems);
        });
        row.read("min_level", mission.minLevel);
        const bool isGood = row.finish();

        tables.readSettings("parade_missions/" + mission.missionFile, [&](TableRow& plan) {
            plan.require("buildings", mission.buildings);
            plan.read("protesters", mission.protesters);
        });
        if (isGood && !mission.buildings.empty()) missions.push_back(std::move(mission));
    });
    return missions;
}

}  // namespace vandrel
