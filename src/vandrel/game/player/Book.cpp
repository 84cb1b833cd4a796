#include "vandrel/game/player/Book.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/base/EventOf.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/LevelUps.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>

namespace vandrel {
namespace {

using pelk::Json;

constexpr int mostStars = 3;
/// However the run went.
constexpr int starsOfAWonChapter = 1;

bool passes(const StarLevel& level, const WonRun& run) {
    if (level.lostFlotillas && run.lostFloats > *level.lostFlotillas) return false;
    if (level.timeLeft && run.timeLeft && *run.timeLeft < *level.timeLeft) return false;
    return !level.totalParadeTime || !run.timeRan || *run.timeRan <= *level.totalParadeTime;
}

int& starsAt(std::vector<int>& byChapter, int chapter, int missing) {
    const auto place = static_cast<std::size_t>(chapter);
    if (byChapter.size() < place) byChapter.resize(place, missing);
    return byChapter[place - 1];
}

/// For a chapter that had `before` stars and has `stars` now.
Book::Rewards rewardsBetween(const std::vector<StarLevel>& levels, int before, int stars) {
    Book::Rewards rewards;
    for (int star = before; star < std::min(stars, static_cast<int>(levels.size())); ++star) {
        const StarLevel& level = levels[static_cast<std::size_t>(star)];
        rewards.coins += std::max(level.rewardCoins.value_or(0), 0.0);
        rewards.gems += std::max(level.rewardGems.value_or(0), 0.0);
    }
    return rewards;
}

/// A value that can't be read must not move those behind it to another chapter.
std::vector<int> readStars(const quarlo::SavedRecord& record) {
    std::vector<int> stars;
    for (const quarlo::SavedRecord& value : record.list("chapterResults")) {
        stars.push_back(std::clamp(pelk::asInt(value.json()).value_or(starsOfAWonChapter), 0, mostStars));
    }
    return stars;
}

Json savedText(const Book::PageText& text) {
    Json record = {{"side", text.side}, {"label", text.label}, {"text", text.text}};
    if (!text.textKey.empty()) record["text_key"] = text.textKey;
    if (text.moving) record["moving"] = true;
    return record;
}

Book::PageText readText(const quarlo::SavedRecord& record) {
    Book::PageText text;
    record.read("side", text.side);
    record.read("label", text.label);
    record.read("text", text.text);
    record.read("text_key", text.textKey);
    record.read("moving", text.moving);
    return text;
}

Json savedAnimation(const Book::PageAnimation& animation) {
    Json record = {
        {"side", animation.side}, {"start_anim", animation.startAnimation}, {"loop", animation.loop}};
    if (!animation.finishAnimation.empty()) record["finish_anim"] = animation.finishAnimation;
    if (animation.moving) record["moving"] = true;
    return record;
}

Book::PageAnimation readAnimation(const quarlo::SavedRecord& record) {
    Book::PageAnimation animation;
    record.read("side", animation.side);
    record.read("start_anim", animation.startAnimation);
    record.read("loop", animation.loop);
    record.read("finish_anim", animation.finishAnimation);
    record.read("moving", animation.moving);
    return animation;
}

template <class Part>
Json savedList(const std::vector<Part>& parts, Json (*save)(const Part&)) {
    Json list = Json::array();
    for (const Part& part : parts) list.push_back(save(part));
    return list;
}

template <class Part>
void readList(const quarlo::SavedRecord& record, const char* key, Part (*read)(const quarlo::SavedRecord&),
              std::vector<Part>& parts) {
    if (!record.has(key)) return;
    parts.clear();
    for (const quarlo::SavedRecord& part : record.list(key)) parts.push_back(read(part));
}

}  // namespace

ChapterStars rateRun(const std::vector<StarLevel>& levels, int stars, const WonRun& run) {
    int reached = stars;
    while (reached < std::ssize(levels) && passes(levels[static_cast<std::size_t>(reached)], run)) ++reached;
    const Book::Rewards rewards = rewardsBetween(levels, stars, reached);
    return {.stars = reached, .coins = rewards.coins, .gems = rewards.gems};
}

// The tutorial begins with a list of things to do.
Book::Book()
    : _texts{{.side = "right",
              .label = "CHECKBOX_1_TEXT",
              .text = "Build a stand and a tree",
              .textKey = "FTUE_BOOK_MISSION1"},
             {.side = "right",
              .label = "CHECKBOX_2_TEXT",
              .text = "Upgrade your first Building",
              .textKey = "FTUE_BOOK_MISSION2"}},
      _animations{{.side = "right", .startAnimation = "ftue_checkbox_0"}} {}

// Chapters

bool Book::hasFinishedFTUELevels(std::optional<int> ftueIndex) const {
    return ftueIndex.value_or(_currentFTUEChapter) > std::ssize(tables().book.ftueChapters);
}

const std::vector<Chapter>& Book::getChapterTable(std::optional<int> ftueIndex) const {
    return hasFinishedFTUELevels(ftueIndex) ? tables().book.chapters : tables().book.ftueChapters;
}

int Book::getCurrentChapterIndex(std::optional<int> ftueIndex) const {
    return hasFinishedFTUELevels(ftueIndex) ? _currentChapter : ftueIndex.value_or(_currentFTUEChapter);
}

int Book::getCurrentHighestChapterIndex(std::optional<int> ftueIndex) const {
    return hasFinishedFTUELevels(ftueIndex) ? getBookLevel() : ftueIndex.value_or(_currentFTUEChapter);
}

int Book::getBookLevel() const { return playerLevel(); }

const Chapter* Book::getChapter(int number) const {
    const std::vector<Chapter>& chapters = getChapterTable();
    if (number < 1 || number > std::ssize(chapters)) return nullptr;
    return &chapters[static_cast<std::size_t>(number) - 1];
}

bool Book::setDesiredChapter(int chapter) {
    if (chapter == _desiredChapter || chapter < 1 || chapter > getCurrentChapterIndex()) return false;
    _oldChapter = std::exchange(_desiredChapter, chapter);
    return true;
}

void Book::clampCurrentChapter() {
    if (hasFinishedFTUELevels()) _desiredChapter = std::min(_desiredChapter, _currentChapter);
}

void Book::advanceChapter() {
    _missionDone = false;
    const bool isTutorial = !hasFinishedFTUELevels();
    if (!isTutorial && _currentChapter >= std::ssize(tables().book.chapters)) return;
    _oldChapter = _desiredChapter;
    if (isTutorial) return advanceFTUELevel();
    _desiredChapter = ++_currentChapter;
}

void Book::advanceFTUELevel(std::optional<int> chapter) {
    _currentFTUEChapter = chapter.value_or(_currentFTUEChapter + 1);
    _desiredChapter = getCurrentChapterIndex();
}

// Stars

void Book::onMissionComplete(int chapter, const WonRun& run) {
    updateChapterScore(chapter, run);
    if (chapter == playerLevel()) {
        _missionDone = true;
        levelUps().advanceLevel();
    } else {
        levelUps().queueParadeFinishedPopup(run.score, chapter);
    }
    quarlo::events().fire(EventOf<Book, EVENTS::FinishChapter>{*this});
}

void Book::updateChapterScore(int chapter, const WonRun& run) {
    const Chapter* played = hasFinishedFTUELevels() ? getChapter(chapter) : nullptr;
    if (!played) return;
    int& stars = starsAt(_stars, chapter, starsOfAWonChapter);
    _lastStars = std::max(stars, starsOfAWonChapter);
    const ChapterStars result = rateRun(played->levels, _lastStars, run);
    stars = result.stars;
    if (result.coins > 0) wallet().addCoins(result.coins);
    if (result.gems > 0) wallet().addPremium(result.gems);
}

std::optional<int> Book::getChapterScore(int chapter) const {
    if (chapter < 1 || chapter > std::ssize(_stars)) return std::nullopt;
    return _stars[static_cast<std::size_t>(chapter) - 1];
}

Book::Rewards Book::getRewardsForChapterIndex(int chapter) const {
    const Chapter* found = hasFinishedFTUELevels() ? getChapter(chapter) : nullptr;
    return found ? rewardsBetween(found->levels, 0, mostStars) : Rewards{};
}

Book::Rewards Book::getLastRewards(int chapter) const {
    const Chapter* won = hasFinishedFTUELevels() ? getChapter(chapter) : nullptr;
    return won ? rewardsBetween(won->levels, _lastStars, getChapterScore(chapter).value_or(0)) : Rewards{};
}

// The record

void Book::setup() {
    const int level = playerLevel();
    const int tutorialChapters = static_cast<int>(tables().book.ftueChapters.size());
    // The first level is won after the tutorial's chapters.
    _currentFTUEChapter = std::max(_currentFTUEChapter, level > 1 ? tutorialChapters + 1 : 1);
    if (hasFinishedFTUELevels()) {
        const int last = std::max(static_cast<int>(tables().book.chapters.size()), 1);
        // Any other pair could never go on: only the mission of the level's own chapter raises the level.
        _missionDone = _missionDone && level > 1;
        _currentChapter = std::clamp(_missionDone ? level - 1 : level, 1, last);
        for (int chapter = 1; chapter <= _currentChapter; ++chapter) {
            const bool isOpen = chapter == _currentChapter && !_missionDone;
            int& stars = starsAt(_stars, chapter, isOpen ? 0 : starsOfAWonChapter);
            if (!isOpen) stars = std::max(stars, starsOfAWonChapter);
        }
    }
    _desiredChapter = getCurrentChapterIndex();
}

Json Book::serialize() const {
    return {{"currentFTUEChapterIdx", _currentFTUEChapter},
            {"currentChapterIdx", _currentChapter},
            {"oldChapterIdx", _oldChapter},
            {"missionDone", _missionDone},
            {"lastTexts", savedList(_texts, savedText)},
            {"lastAnimations", savedList(_animations, savedAnimation)},
            {"chapterResults", _stars}};
}

void Book::deserialize(const quarlo::SavedRecord& record) {
    record.read("currentFTUEChapterIdx", _currentFTUEChapter);
    record.read("currentChapterIdx", _currentChapter);
    record.read("oldChapterIdx", _oldChapter);
    record.read("missionDone", _missionDone);
    readList(record, "lastTexts", readText, _texts);
    readList(record, "lastAnimations", readAnimation, _animations);
    _stars = readStars(record);
}

}  // namespace vandrel
