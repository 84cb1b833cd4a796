#include "vandrel/ui/hud/book/Spread.h"

#include "quarlo/base/strings.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/localization/durations.h"
#include "quarlo/rig/SlotTextBox.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/ui/base/IconLoader.h"
#include "vandrel/ui/base/framedPicture.h"
#include "vandrel/ui/hud/book/bookSize.h"
#include "vandrel/ui/hud/book/lastPages.h"
#include "vandrel/ui/hud/book/leaderboard.h"
#include "vandrel/ui/hud/book/magazinePage.h"
#include "vandrel/ui/hud/book/storyMission.h"
#include "vandrel/ui/popups/newThings.h"

#include <algorithm>
#include <array>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

const char* const defaultPicture = "ui/magazine/pages/00.jpg";
const char* const picture = "ui/ftue/magazine_ftue/magazine_ftue_bg_page_1_";

/// Right pages look alike for the chapters that their names list.
constexpr std::array rightPages = {"page_01_11_14_17_19_21_28_30_33_34_40",
                                   "page_02",
                                   "page_03_13_18_20_37",
                                   "page_04_09_23_26_27",
                                   "page_05_08_15_22_25_32_35_36_39",
                                   "page_06_24",
                                   "page_07",
                                   "page_10_16_31_38",
                                   "page_12",
                                   "page_29"};

// The shelf of the right page: what one needs first from the left, what one unlocks from the right.
constexpr std::size_t mostUnlocks = 3;
constexpr double shelfLeft = 138, shelfRight = 812, shelfHeight = -134;
constexpr double needStep = 160, unlockStep = 172;
constexpr pelk::Rect iconPlace{-80, -70, 80, 66};

std::string rightPageOf(int chapter) {
    if (!book().hasFinishedFTUELevels()) return "idle";
    const auto found = std::ranges::find_if(rightPages, [&](const std::string& name) {
        return name.find("_" + pad(chapter, 2)) != std::string::npos;
    });
    return found == rightPages.end() ? "idle" : *found;
}

std::string leftPageOf(const Chapter& chapter, int number) {
    if (book().hasFinishedFTUELevels()) return "page_" + pad(number, 2);
    if (chapter.animation == "idle") return "empty";
    return chapter.animation.empty() ? "no_illustration" : chapter.animation;
}

std::string pictureOf(const Chapter& chapter) {
    // Later chapters' pictures may still have to be downloaded.
    const bool isThere = !book().hasFinishedFTUELevels() || deckService().getTextureData(chapter.image).frame;
    return isThere ? chapter.image : defaultPicture;
}

std::shared_ptr<Rig> makeLeftPage(const Chapter& chapter, int number) {
    const LocalizedString title = localized(chapter.title);
    // The stories are counted from the first one after the tutorial.
    const LocalizedString numbered = book().hasFinishedFTUELevels()
                                         ? tr("STORY_NUMBER", "Story ${number}")
                                         : tr("WARM_UP_NUMBER", "Warm-up ${number}");
    std::map<std::string, LocalizedString> texts = {
        {"BIG_STORY_NAME", title},
        {"DESCRIPTION_4_LINES", book().hasFinishedFTUELevels() ? "" : localized(chapter.description)},
        {"STORY_NUMBER", format(numbered, {{"number", number}})}};
    for (std::size_t page = 1; page <= tables().book.chapters.size(); ++page) {
        texts["PAGE_" + pad(page, 2)] = "";
    }
    if (book().hasFinishedFTUELevels()) texts["PAGE_" + pad(number, 2)] = title;
    const auto page = makeMagazinePage("magazine_left", 1500,
                                       {.file = "ui/magazine/magazine_left.json",
                                        .animations = {{"idle", leftPageOf(chapter, number)}},
                                        .strings = std::move(texts)});
    page->setAttachment("magazine", picture, pictureOf(chapter));
    return page;
}

LocalizedString counted(std::size_t count, const LocalizedString& one, const LocalizedString& more) {
    return format(formatPlural(static_cast<double>(count), one, more), {{"count", count}});
}

/// Names the next story, and the houses that it needs, so that builders can begin the day before.
LocalizedString describeNext(const Chapter* next) {
    if (!next) return {};
    const LocalizedString name =
        format(tr("NEXT_MISSION_NAME", "Next: ${name}"), {{"name", localized(next->title)}});
    const std::size_t houses = countMissingHouses(next);
    if (houses == 0) return name;
    const LocalizedString need = counted(houses, tr("BOOK_NEEDS_HOUSE", "Needs a grey house upgraded"),
                                         tr("BOOK_NEEDS_HOUSES", "Needs ${count} grey houses upgraded"));
    const bool endsSentence = name.get().find_last_of(".!?") == name.get().size() - 1;
    return name.get() + (endsSentence ? " " : ". ") + need.get();
}

std::shared_ptr<Rig> makeRightPage(const Chapter& chapter, int number) {
    const Book::Rewards rewards = book().getRewardsForChapterIndex(number);
    std::map<std::string, LocalizedString> texts = {
        {"TOP_DESCRIPTION", localized(chapter.missionDescription)},
        {"YOUR_OBJECTIVE_TITLE", tr("YOUR_OBJECTIVE", "Your Objective")},
        {"YOUR_OBJECTIVE_DESCRIPTION_2_3_LINES", localized(chapter.missionObjective)},
        {"NEEDS_TITLE", ""},
        {"UPGRADE_TITLE", tr("BOOK_UPGRADE_TITLE", "Reward")},
        {"YOU_WILL_UNLOCK_TITLE", tr("BOOK_UNLOCK_TITLE", "You'll unlock")},
        {"COIN_REWARD_VALUE", commaValue(rewards.coins)},
        {"GEMS_REWARD_VALUE", commaValue(rewards.gems)},
        {"STAR_REWARD_TIME_LIST_3_LINES", ""},
        {"CHECKBOX_1_TEXT", ""},
        {"CHECKBOX_2_TEXT", ""},
        {"LEADERBOARD_TITLE", tr("BOOK_LEADERBOARD_TITLE", "Leaderboard")},
        {"NEXT_MISSION_NAME", describeNext(book().getChapter(number + 1))}};
    for (const char* star : {"1", "2", "3"}) texts[std::string("STAR_") + star + "_TEXT"] = "";
    const auto page = makeMagazinePage("magazine_right", 1000,
                                       {.file = "ui/magazine/magazine_right.json",
                                        .skin = "default",
                                        .animations = {{"idle", rightPageOf(number)}},
                                        .strings = std::move(texts)});
    page->setAttachment("ftue_image", "ui/ftue/magazine_ftue/magazine_ftue_illustration_2_",
                        chapter.imageRight);
    return page;
}

/// The last page tells what the town has in store when all stories are told.
LocalizedString whatComesAfter() {
    std::string list;
    const auto add = [&list](std::ptrdiff_t count, const LocalizedString& one, const LocalizedString& more) {
        if (count > 0) list += counted(static_cast<std::size_t>(count), one, more).get() + ", ";
    };
    add(countRoundsLeft(), tr("BOOK_ROUND_LEFT", "a round"), tr("BOOK_ROUNDS_LEFT", "${count} rounds"));
    add(findMissingStars().count, tr("BOOK_STAR_LEFT", "a star"), tr("BOOK_STARS_LEFT", "${count} stars"));
    return format(tr("BOOK_AFTER_THE_LAST_STORY", "Then: ${list}friends' towns"), {{"list", list}});
}

/// The tables count the ways in which a text box aligns its text from 1.
template <class Way>
Way wayOf(std::optional<int> code, Way now) {
    return code ? static_cast<Way>(std::clamp(*code, 1, 3) - 1) : now;
}

void align(const Rig& page, const PageAlignment& alignment) {
    SlotTextBox* box = page.getTextBox(alignment.label);
    if (!box) return;
    box->setAlignment(wayOf(alignment.horizontal, box->getHorizontalAlignment()),
                      wayOf(alignment.vertical, box->getVerticalAlignment()));
}

}  // namespace

Spread::Spread(int chapter) : _chapter(chapter), _picture(readPictureAhead(chapter)) {
    if (isBehindTheStories(chapter)) {
        _left = makeLastLeftPage();
        _right = makeLastRightPage();
        return;
    }
    static const Chapter none;
    const Chapter* found = book().getChapter(chapter);
    const Chapter& shown = found ? *found : none;
    _left = makeLeftPage(shown, chapter);
    _right = makeRightPage(shown, chapter);
    std::size_t needs = 0;
    if (book().hasFinishedFTUELevels()) {
        addStars(shown);
        needs = addNeeds(shown);
    }
    if (!shown.noUnlockDisplay) addUnlocks(needs);
    showScores();
    // Text boxes come with the skeleton.
    for (const PageAlignment& alignment : shown.alignments) {
        Rig& page = alignment.page == "left" ? *_left : *_right;
        page.addStateCallback(Rig::State::show,
                              [&page, alignment](SkeletonObject&) { align(page, alignment); });
    }
}

void Spread::showPicture() {
    const Chapter* shown = book().getChapter(_chapter);
    if (!shown) return;
    _picture = readPictureAhead(_chapter);
    _left->setAttachment("magazine", picture, pictureOf(*shown));
}

void Spread::showScores() {
    if (book().getChapter(_chapter)) showHighScores(*_right, _chapter);
}

void Spread::addStars(const Chapter& chapter) {
    std::map<std::string, LocalizedString> texts;
    bool hasLongTexts = false;
    for (std::size_t i = 0; i < chapter.levels.size(); ++i) {
        const StarLevel& level = chapter.levels[i];
        texts["STAR_" + std::to_string(i + 1) + "_TEXT"] = starCondition(level);
        texts["LEFT_" + std::to_string(i + 1)] = level.timeLeft ? tr("BOOK_TIME_LEFT", "left") : "";
        hasLongTexts = hasLongTexts || level.totalParadeTime || level.lostFlotillas;
    }
    const int stars = book().getChapterScore(_chapter).value_or(0);
    const bool hasNext = book().getChapter(_chapter + 1) != nullptr;
    texts["NEXT_STORY"] = hasNext ? format(tr("STORY_NUMBER", "Story ${number}"), {{"number", _chapter + 1}})
                                  : LocalizedString();
    const auto rows = UIFactory().createUI<Rig>(
        {.id = "star_display",
         .depth = 50000,
         .method = bookMethod,
         .rig = rig({.file = "ui/magazine/magazine_right_stars.json",
                     .skin = "stars_" + std::to_string(stars) + (hasLongTexts ? "_far" : "_close"),
                     .animations = {{"idle", rightPageOf(_chapter)}},
                     .strings = std::move(texts)})});
    for (std::size_t i = 0; i < chapter.levels.size(); ++i) {
        const std::string hidden =
            (chapter.levels[i].lostFlotillas ? "clock_" : "float_") + std::to_string(i + 1);
        rows->setAttachment(hidden, hidden, "");
    }
    if (!hasNext) rows->setAttachment("page", "page", "");
    _right->addElement(rows);
}

std::size_t Spread::addNeeds(const Chapter& chapter) {
    const std::vector<Need> needs = needsOf(chapter);
    if (needs.empty()) return 0;
    _right->setString("NEEDS_TITLE", tr("BOOK_NEEDS_TITLE", "First you need"));
    double x = shelfLeft;
    for (const Need& need : needs) {
        const auto tile = UIFactory().createUI<Rig>(
            {.depth = 300,
             .method = bookMethod,
             .rig = rig({.file = "ui/magazine/magazine_need.json",
                         .skin = need.missing > 0 ? "missing" : "done",
                         .strings = {{"COUNT", need.missing > 0 ? LocalizedString(need.missing) : ""}}})});
        if (!need.floatId.empty()) {
            const auto icon = framedPicture(IconLoader::getFlotillaIcon(need.floatId, {.method = bookMethod}),
                                            bookMethod, {-62, -44, 62, 66});
            tile->setAttachment("need", "need", std::shared_ptr<SlotGuest>(icon));
        }
        tile->setPosition({unpacker().unpack(bookMethod, x), unpacker().unpack(bookMethod, -shelfHeight)});
        _right->addElement(tile);
        x += needStep;
    }
    return needs.size();
}

void Spread::addUnlocks(std::size_t needs) {
    std::vector<NewThing> things = newThings(_chapter + 1, bookMethod);
    if (things.empty()) hideShelf(*_right, "YOU_WILL_UNLOCK_TITLE");
    if (!book().getChapter(_chapter + 1)) _right->setString("YOU_WILL_UNLOCK_TITLE", whatComesAfter());
    if (things.empty()) return;
    // Early levels bring more than has room; the popup of a new level shows one more.
    things.resize(std::min(things.size(), needs > 1 ? mostUnlocks - 1 : mostUnlocks));
    double x = shelfRight - unlockStep * static_cast<double>(things.size() - 1);
    for (NewThing& thing : things) {
        const auto icon = framedPicture(thing.icon, bookMethod, iconPlace);
        icon->setPosition({unpacker().unpack(bookMethod, x), unpacker().unpack(bookMethod, -shelfHeight)});
        _right->addElement(icon);
        _unlocks.push_back({localized(thing.name), localized(thing.description), {x, shelfHeight}});
        x += unlockStep;
    }
}

std::shared_ptr<pelk::Texture> readPictureAhead(int chapter) {
    const Chapter* found = book().getChapter(chapter);
    if (!found || found->image.empty()) return nullptr;
    return deckService().getTextureData(found->image, Keep::whileUsed, Decode::later).texture;
}

LocalizedString starCondition(const StarLevel& level) {
    if (level.timeLeft) return simpleTime(*level.timeLeft, LargestUnit::minutes);
    if (!level.lostFlotillas) return tr("NOT_AVAILABLE", "N/A");
    if (*level.lostFlotillas <= 0) return tr("BOOK_REQUIREMENT_FULL_NO_FLOATS_LOST", "No floats lost");
    return format(tr("BOOK_REQUIREMENT_FLOATS_LOST_COUNT", "${flotillasLost} ${float} lost"),
                  {{"flotillasLost", *level.lostFlotillas},
                   {"float", formatPlural(*level.lostFlotillas, tr("BOOK_REQUIREMENT_FLOAT", "float"),
                                          tr("BOOK_REQUIREMENT_FLOATS", "floats"))}});
}

}  // namespace vandrel
