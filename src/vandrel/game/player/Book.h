#pragma once

#include "quarlo/events/Event.h"
#include "quarlo/serialization/Saved.h"
#include "vandrel/config/book.h"

#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

/// What a won run has to show for the stars of its chapter.
struct WonRun {
    std::optional<double> timeLeft;  ///< seconds on the clock
    std::optional<double> timeRan;   ///< seconds on the move
    int lostFloats = 0;              ///< to protesters
    int score = 0;
};

/// The stars of a chapter, and what the new ones pay.
struct ChapterStars {
    int stars = 0;
    double coins = 0, gems = 0;
};
/// Each star is won only together with those before it. Those that the chapter has already pay nothing, and
/// stay.
[[nodiscard]] ChapterStars rateRun(const std::vector<StarLevel>& levels, int stars, const WonRun& run);

/// The pages turn to the next chapter.
struct AdvancedChapter {
    static constexpr const char* name = "advance_chapter";
    int playerLevel;
    [[nodiscard]] quarlo::EventArgument argument() const { return static_cast<double>(playerLevel); }
};

/// The story of the game, told in a magazine: how far the player has come, and the stars of each chapter. A
/// few chapters of the tutorial come first. Then each belongs to the player level of its number; winning its
/// mission raises the level, and the next chapter can be opened.
class Book : public quarlo::Saved {
public:
    static constexpr const char* kClassName = "vandrel.game.player.Book";
    struct EVENTS {
        static constexpr const char* CloseBook = "close_book";
        static constexpr const char* CoverOpened = "cover_opened";
        static constexpr const char* FinishChapter = "finish_chapter";
        static constexpr const char* OpenBook = "open_book";
        static constexpr const char* PageFlipped = "page_flipped";
        static constexpr const char* StartOpenBook = "start_open_book";
    };

    Book();

    // Chapters count from 1: those of the tutorial until it has finished them, then the main ones.

    // With the number of a tutorial chapter, the first three answer for the time when the tutorial was there.

    [[nodiscard]] bool hasFinishedFTUELevels(std::optional<int> ftueIndex = {}) const;
    [[nodiscard]] const std::vector<Chapter>& getChapterTable(std::optional<int> ftueIndex = {}) const;
    /// The newest chapter that can be opened.
    [[nodiscard]] int getCurrentChapterIndex(std::optional<int> ftueIndex = {}) const;
    /// The newest one that is won or can be played: after a win it is ahead of the one that can be opened.
    [[nodiscard]] int getCurrentHighestChapterIndex(std::optional<int> ftueIndex = {}) const;
    /// nullptr when the table has none of that number.
    [[nodiscard]] const Chapter* getChapter(int number) const;
    /// The player's, to which the newest main chapter belongs.
    [[nodiscard]] int getBookLevel() const;
    /// The newest main chapter, also during the tutorial.
    [[nodiscard]] int getCurrentChapterIdx() const { return _currentChapter; }
    /// The chapter on the pages.
    [[nodiscard]] int getDesiredChapter() const { return _desiredChapter; }
    /// The chapter that was on the pages before.
    [[nodiscard]] int getOldChapter() const { return _oldChapter; }
    /// false when the chapter is still closed, or on the pages already.
    bool setDesiredChapter(int chapter);
    /// No main chapter that is still closed stays on the pages.
    void clampCurrentChapter();

    /// The newest chapter is won, and the next one not yet opened.
    [[nodiscard]] bool isMissionDone() const { return _missionDone; }
    /// Opens the next chapter, if there is one.
    void advanceChapter();

    // Stars.

    /// The mission of a chapter is won: pays for new stars and queues the popup that tells of them.
    void onMissionComplete(int chapter, const WonRun& run);
    /// Nothing for a chapter that was never won.
    [[nodiscard]] std::optional<int> getChapterScore(int chapter) const;
    /// The stars that the chapter which was won last had before.
    [[nodiscard]] int getLastChapterScore() const { return _lastStars; }
    struct Rewards {
        double coins = 0, gems = 0;
    };
    /// What all stars of a main chapter pay together; nothing during the tutorial.
    [[nodiscard]] Rewards getRewardsForChapterIndex(int chapter) const;
    /// What the main chapter that was won last has paid: only the stars that it didn't have before.
    [[nodiscard]] Rewards getLastRewards(int chapter) const;

    // The tutorial leads through its chapters, and writes on their pages.

    void forceSetMissionDone(bool done) { _missionDone = done; }
    /// Goes to the tutorial's next chapter, or to the one given. Beyond the last one the tutorial's are
    /// finished.
    void advanceFTUELevel(std::optional<int> chapter = {});

    struct PageText {
        std::string side;  ///< "left" or "right"
        std::string label;
        std::string text;
        std::string textKey{};  ///< of the localisation; empty shows the text as it is
        bool moving = false;    ///< on the page that is being turned
    };
    struct PageAnimation {
        std::string side;
        std::string startAnimation;
        bool loop = true;
        std::string finishAnimation{};  ///< loops after the first
        bool moving = false;
    };
    /// Kept, so that the pages look the same when the book is opened again.
    void setTexts(std::vector<PageText> texts) { _texts = std::move(texts); }
    [[nodiscard]] const std::vector<PageText>& getTexts() const { return _texts; }
    void setAnimations(std::vector<PageAnimation> animations) { _animations = std::move(animations); }
    [[nodiscard]] const std::vector<PageAnimation>& getAnimations() const { return _animations; }

    /// After a load, once the player is there: the newest chapter follows the level.
    void setup();

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    void updateChapterScore(int chapter, const WonRun& run);

    int _currentFTUEChapter = 1, _currentChapter = 1;
    int _desiredChapter = 1, _oldChapter = 1;
    bool _missionDone = false;
    std::vector<int> _stars;  // of the main chapters, from the first on
    int _lastStars = 1;
    std::vector<PageText> _texts;
    std::vector<PageAnimation> _animations;
};

/// The current player's. Never kept across a load.
[[nodiscard]] Book& getBook();

}  // namespace vandrel
