#include "vandrel/ui/hud/book/Spread.h"

#include "quarlo/base/strings.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/localization/durations.h"
#include "quarlo/log/Logger.h"
#include "quarlo/rig/SlotTextBox.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/ui/hud/book/bookSize.h"
#include "vandrel/ui/hud/book/leaderboard.h"
#include "vandrel/ui/hud/book/magazinePage.h"
#include "vandrel/ui/popups/newThings.h"

#include <algorithm>
#include <array>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constinit const Logger spreadLog(Book::kClassName);

const char* const DEFAULT_IMG = "ui/magazine/pages/00.jpg";
const char* const picture = "ui/ftue/magazine_ftue/magazine_ftue_bg_page_1_";

/// Right pages look alike for the chapters that their names list.
constexpr std::array RIGHT_PAGE_ANIMATIONS = {"page_01_11_14_17_19_21_28_30_33_34_40",
                                              "page_02",
                                              "page_03_13_18_20_37",
                                              "page_04_09_23_26_27",
                                              "page_05_08_15_22_25_32_35_36_39",
                                              "page_06_24",
                                              "page_07",
                                              "page_10_16_31_38",
                                              "page_12",
                                              "page_29"};

// The list of what one unlocks: its middle, from that of the magazine.
constexpr std::size_t mostUnlocks = 3;
constexpr pelk::Vec2 unlockPlace{600, -60};
constexpr pelk::Size unlockList{500, 80}, unlockSlot{190, 200};

std::string rightPageOf(int chapter) {
    if (!getBook().hasFinishedFTUELevels()) return "idle";
    const auto found = std::ranges::find_if(RIGHT_PAGE_ANIMATIONS, [&](const std::string& name) {
        return name.find("_" + pad(chapter, 2)) != std::string::npos;
    });
    return found == RIGHT_PAGE_ANIMATIONS.end() ? "idle" : *found;
}

std::string leftPageOf(const Chapter& chapter, int number) {
    if (getBook().hasFinishedFTUELevels()) return "page_" + pad(number, 2);
    if (chapter.animation == "idle") return "empty";
    return chapter.animation.empty() ? "no_illustration" : chapter.animation;
}

std::string pictureOf(const Chapter& chapter) {
    // Later chapters' pictures may still have to be downloaded.
    const bool isThere =
        !getBook().hasFinishedFTUELevels() || deckService().getTextureData(chapter.image).atlas;
    return isThere ? chapter.image : DEFAULT_IMG;
}

std::shared_ptr<Rig> makeLeftPage(const Chapter& chapter, int number) {
    const LocalizedString title = localized(chapter.title);
    std::map<std::string, LocalizedString> texts = {
        {"BIG_STORY_NAME", title},
        {"DESCRIPTION_4_LINES", getBook().hasFinishedFTUELevels() ? "" : localized(chapter.description)},
        {"STORY_NUMBER", format(tr("STORY_NUMBER", "Story ${number}"), {{"number", number}})}};
    for (std::size_t page = 1; page <= tables().book.chapters.size(); ++page) {
        texts["PAGE_" + pad(page, 2)] = "";
    }
    if (getBook().hasFinishedFTUELevels()) texts["PAGE_" + pad(number, 2)] = title;
    const auto page = makeMagazinePage("magazine_left", 1500,
                                       {.file = "ui/magazine/magazine_left.json",
                                        .animations = {{"idle", leftPageOf(chapter, number)}},
                                        .strings = std::move(texts)});
    page->setAttachment("magazine", picture, pictureOf(chapter));
    return page;
}

std::shared_ptr<Rig> makeRightPage(const Chapter& chapter, int number) {
    const Book::Rewards rewards = getBook().getRewardsForChapterIndex(number);
    const Chapter* next = getBook().getChapter(number + 1);
    std::map<std::string, LocalizedString> texts = {
        {"TOP_DESCRIPTION", localized(chapter.missionDescription)},
        {"YOUR_OBJECTIVE_TITLE", tr("YOUR_OBJECTIVE", "Your Objective")},
        {"YOUR_OBJECTIVE_DESCRIPTION_2_3_LINES", localized(chapter.missionObjective)},
        {"UPGRADE_TITLE", tr("BOOK_UPGRADE_TITLE", "Reward")},
        {"YOU_WILL_UNLOCK_TITLE", tr("BOOK_UNLOCK_TITLE", "You'll unlock")},
        {"COIN_REWARD_VALUE", rewards.coins},
        {"GEMS_REWARD_VALUE", rewards.gems},
        {"STAR_REWARD_TIME_LIST_3_LINES", tr("BOOK_STAR_REWARD_TIMES_COMING_SOON", "")},
        {"CHECKBOX_1_TEXT", ""},
        {"CHECKBOX_2_TEXT", ""},
        {"LEADERBOARD_TITLE", tr("BOOK_LEADERBOARD_TITLE", "Leaderboard")},
        {"NEXT_MISSION_NAME",
         next ? format(tr("NEXT_MISSION_NAME", "Next: ${name}"), {{"name", localized(next->title)}})
              : LocalizedString()}};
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
    static const Chapter none;
    const Chapter* found = getBook().getChapter(chapter);
    const Chapter& shown = found ? *found : none;
    _left = makeLeftPage(shown, chapter);
    _right = makeRightPage(shown, chapter);
    if (getBook().hasFinishedFTUELevels()) addStars(shown);
    if (!shown.noUnlockDisplay) addUnlocks();
    // Slots and text boxes come with the skeleton.
    _right->addStateCallback(Rig::StateType::show, [&page = *_right, chapter](SkeletonObject&) {
        if (getBook().getChapter(chapter)) setHighscores(page, chapter);
    });
    for (const PageAlignment& alignment : shown.alignments) {
        Rig& page = alignment.page == "left" ? *_left : *_right;
        page.addStateCallback(Rig::StateType::show,
                              [&page, alignment](SkeletonObject&) { align(page, alignment); });
    }
}

void Spread::showScores() {
    if (_right->getSkeleton() && getBook().getChapter(_chapter)) setHighscores(*_right, _chapter);
}

void Spread::addStars(const Chapter& chapter) {
    std::map<std::string, LocalizedString> texts;
    bool hasLongTexts = false;
    for (std::size_t i = 0; i < chapter.levels.size(); ++i) {
        const StarLevel& level = chapter.levels[i];
        texts["STAR_" + std::to_string(i + 1) + "_TEXT"] = starCondition(level);
        hasLongTexts = hasLongTexts || level.totalParadeTime || level.lostFlotillas;
    }
    const int stars = getBook().getChapterScore(_chapter).value_or(0);
    const auto rows = UIFactory().createUI<Rig>(
        {.id = "star_display",
         .depth = 50000,
         .method = UI_METHOD,
         .rig = rig({.file = "ui/magazine/magazine_right_stars.json",
                     .skin = "stars_" + std::to_string(stars) + (hasLongTexts ? "_far" : "_close"),
                     .animations = {{"idle", rightPageOf(_chapter)}},
                     .strings = std::move(texts)})});
    for (std::size_t i = 0; i < chapter.levels.size(); ++i) {
        const StarLevel& level = chapter.levels[i];
        const bool isAboutFloats = level.lostFlotillas && !level.timeLeft;
        const std::string hidden = (isAboutFloats ? "clock_" : "float_") + std::to_string(i + 1);
        rows->setAttachment(hidden, hidden, "");
    }
    _right->addElement(rows);
}

void Spread::addUnlocks() {
    std::vector<NewThing> things = newThings(_chapter + 1);
    std::erase_if(things, [](const NewThing& thing) { return !thing.isReward; });
    if (things.empty()) _right->setString("YOU_WILL_UNLOCK_TITLE", "");
    if (things.size() > mostUnlocks) {
        spreadLog.once(
            LogLevel::error,
            "There are more than 3 unlocks in this chapter, consider reducing unlocks because they "
            "dont fit");
        things.resize(mostUnlocks);
    }
    const NewThingLook look{.method = UI_METHOD,
                            .scale = 0.25,
                            .improvementScale = 0.6,
                            .bannerScale = 0.3,
                            .offset = {110, 20},
                            .bannerOffset = {50, -140}};
    UIDescription list{.id = "unlock_list",
                       .position = {unpacker().unpack(UI_METHOD, unlockPlace.x - unlockList.width / 2),
                                    unpacker().unpack(UI_METHOD, -unlockPlace.y - unlockList.height / 2)},
                       .size = unpacker().unpack(UI_METHOD, unlockList),
                       .depth = 1000,
                       .list = ListSettings{}};
    pelk::Vec2 place = unlockPlace + pelk::Vec2{(unlockSlot.width - unlockList.width) / 2,
                                                (unlockList.height - unlockSlot.height) / 2};
    for (const NewThing& thing : things) {
        const pelk::Size size = unpacker().unpack(UI_METHOD, unlockSlot);
        UIDescription icon = iconOf(thing, look);
        icon.size = size;
        list.children.push_back({.id = "unlock_slot", .size = size, .children = {std::move(icon)}});
        _unlocks.push_back({localized(thing.name), localized(thing.description), place});
        place.x += unlockSlot.width;
    }
    _right->addElement(UIFactory().createUI(list));
}

std::shared_ptr<pelk::Texture> readPictureAhead(int chapter) {
    const Chapter* found = getBook().getChapter(chapter);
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
