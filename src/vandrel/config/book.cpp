#include "vandrel/config/book.h"

#include "vandrel/config/reading/TableFolder.h"

#include <string>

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

namespace {

constexpr std::size_t stars = 3;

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
        if (chapter.levels.size() != stars) row.refuse("levels", "need an entry for each of the three stars");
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

}  // namespace vandrel
