#include "vandrel/ui/hud/book/lastPages.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/missions/ParadeMission.h"
#include "vandrel/game/map/missions/ParadeMissionController.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/ui/hud/book/magazinePage.h"

#include <algorithm>
#include <map>
#include <string>

namespace vandrel {
namespace {

using namespace quarlo;

struct Hint {
    LocalizedString what, how;
};

Hint hintOfRounds() {
    const std::ptrdiff_t left = countRoundsLeft();
    if (left <= 0)
        return {tr("BOOK_ALL_ROUNDS", "Every round is won"),
                tr("BOOK_ALL_ROUNDS_HOW", "The streets still love a parade.")};
    const auto count = static_cast<double>(left);
    return {format(formatPlural(count, tr("BOOK_LAST_ROUND", "One more round in town"),
                                tr("BOOK_LAST_ROUNDS", "${count} more rounds in town")),
                   {{"count", count}}),
            tr("BOOK_LAST_ROUNDS_HOW", "Bring fun to all marked houses.")};
}

std::string listed(const std::vector<int>& numbers, std::size_t most) {
    std::string list;
    for (std::size_t i = 0; i < std::min(numbers.size(), most); ++i)
        list += (i > 0 ? ", " : "") + std::to_string(numbers[i]);
    return numbers.size() > most ? list + "..." : list;
}

Hint hintOfStars() {
    constexpr std::size_t mostNumbers = 6;
    const MissingStars missing = findMissingStars();
    if (missing.count == 0)
        return {tr("BOOK_ALL_STARS", "All stars are yours"),
                tr("BOOK_ALL_STARS_HOW", "The sky has asked for them back.")};
    const auto count = static_cast<double>(missing.count),
               stories = static_cast<double>(missing.stories.size());
    return {format(formatPlural(count, tr("BOOK_LAST_STAR", "A star is still out there"),
                                tr("BOOK_LAST_STARS", "${count} stars are still out there")),
                   {{"count", count}}),
            format(formatPlural(stories, tr("BOOK_LAST_STARS_STORY", "Story ${stories} hides it."),
                                tr("BOOK_LAST_STARS_STORIES", "Stories ${stories} hide them.")),
                   {{"stories", listed(missing.stories, mostNumbers)}})};
}

}  // namespace

bool isBehindTheStories(int chapter) {
    return book().hasFinishedFTUELevels() && chapter > std::ssize(book().getChapterTable());
}

std::shared_ptr<Rig> makeLastLeftPage() {
    const auto page =
        makeMagazinePage("magazine_left", 1500,
                         {.file = "ui/magazine/magazine_last_left.json",
                          .strings = {{"ALL_TOLD", format(tr("BOOK_ALL_TOLD", "All ${count} stories told"),
                                                          {{"count", book().getChapterTable().size()}})},
                                      {"BOW", tr("BOOK_BOW", "Take a bow!")}}});
    page->setAttachment("picture", "general/empty", "ui/magazine/pages/last.jpg");
    return page;
}

std::shared_ptr<Rig> makeLastRightPage() {
    const Hint hints[] = {hintOfRounds(),
                          {tr("BOOK_LAST_FRIENDS", "All your friends' towns"),
                           tr("BOOK_LAST_FRIENDS_HOW", "Each is glad of a parade every day.")},
                          hintOfStars()};
    std::map<std::string, LocalizedString> texts = {
        {"AND_NOW", tr("BOOK_AND_NOW", "And now?")},
        {"STILL", tr("BOOK_STILL", "The town still wants to dance!")}};
    for (int row = 1; const Hint& hint : hints) {
        texts["WHAT_" + std::to_string(row)] = hint.what;
        texts["HOW_" + std::to_string(row++)] = hint.how;
    }
    return makeMagazinePage("magazine_right", 1000,
                            {.file = "ui/magazine/magazine_last_right.json", .strings = std::move(texts)});
}

std::ptrdiff_t countRoundsLeft() {
    const auto& round = paradeMissionController().getCurrentMission();
    return round ? std::ssize(tables().paradeMissions) + 1 - round->getIndex() : 0;
}

MissingStars findMissingStars() {
    MissingStars missing;
    for (int chapter = 1; const Chapter& each : book().getChapterTable()) {
        const std::ptrdiff_t stars = std::ssize(each.levels) - book().getChapterScore(chapter).value_or(0);
        if (stars > 0) missing.stories.push_back(chapter);
        missing.count += std::max<std::ptrdiff_t>(stars, 0);
        ++chapter;
    }
    return missing;
}

}  // namespace vandrel
