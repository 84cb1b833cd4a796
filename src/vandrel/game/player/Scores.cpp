#include "vandrel/game/player/Scores.h"

#include <algorithm>
#include <functional>

namespace vandrel {

void Scores::updateScores(const std::map<std::string, std::vector<ChapterScore>>& scoresByUser) {
    for (const auto& [user, scores] : scoresByUser) {
        std::map<int, double>& known = _ofChapters[user];
        known.clear();
        for (const ChapterScore& score : scores) known[score.level] = score.score;
    }
}

std::vector<Scores::UserScore> Scores::getAllScoresForLevel(int level) const {
    std::vector<UserScore> ranking;
    for (const auto& [user, scores] : _ofChapters) {
        if (const auto found = scores.find(level); found != scores.end()) {
            ranking.push_back({user, found->second});
        }
    }
    std::ranges::stable_sort(ranking, std::ranges::greater(), &UserScore::score);
    return ranking;
}

}  // namespace vandrel
