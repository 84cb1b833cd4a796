#pragma once

#include "pelk/base/Json.h"
#include "quarlo/ui/elements/Rig.h"

#include <cstddef>
#include <string>
#include <vector>

namespace vandrel {

/// A row of a chapter's leaderboard.
struct HighScore {
    std::string name;
    double score = 0;
    bool isMe = false;
    int rank = 0;

    friend bool operator==(const HighScore&, const HighScore&) = default;
};

/// The best four of a ranking, whose highest comes first. The player gets the last row when they rank lower.
[[nodiscard]] std::vector<HighScore> chooseHighScores(std::vector<HighScore> ranking);
/// Scores of the player and the friends, as far as the server has told them.
[[nodiscard]] std::vector<HighScore> getHighscores(int chapter);
/// Asks the server for the player's own scores and those of all friends; `onScoresUpdated` takes the answer.
void askForScores();
void onScoresUpdated(const pelk::Json& answer);
/// Writes the best scores on the right page of the chapter.
void setHighscores(quarlo::Rig& page, int chapter);

/// Cuts a name that is longer than so many bytes, and says so with "...". Letters stay whole.
[[nodiscard]] std::string shortName(const std::string& name, std::size_t bytes);

}  // namespace vandrel
