#pragma once

#include "pelk/base/Json.h"

#include <map>
#include <string>
#include <vector>

namespace vandrel {

/// The city's score, and what the player and the friends have reached in the book's chapters, as the server
/// last told.
class Scores {
public:
    void addCityScore(double score) { _cityScore += score; }
    [[nodiscard]] double getCityScore() const { return _cityScore; }

    struct ChapterScore {
        int level = 0;
        double score = 0;
    };
    struct UserScore {
        std::string user;
        double score = 0;
    };
    void updateScores(const std::map<std::string, std::vector<ChapterScore>>& scoresByUser);
    /// The highest first.
    [[nodiscard]] std::vector<UserScore> getAllScoresForLevel(int level) const;

    /// The mission of a chapter is won. The server hears of it now, or else with the next login.
    void report(int chapter, double score);
    void sendUnsent() const;
    /// The server has it.
    void hearUpdated(const pelk::Json& answer);

    /// What is saved of it, as members of the player's record.
    template <class Self, class Visit>
    static void eachMember(Self& scores, const Visit& visit) {
        visit("cityScore", scores._cityScore);
        visit("unsentScores", scores._unsent);
    }

private:
    double _cityScore = 0;
    std::map<std::string, double> _unsent;                     ///< the best of each chapter, by its number
    std::map<std::string, std::map<int, double>> _ofChapters;  ///< by user; not saved
};

/// The current player's.
[[nodiscard]] Scores& playerScores();

}  // namespace vandrel
