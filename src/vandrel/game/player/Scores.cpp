#include "vandrel/game/player/Scores.h"

#include "vandrel/game/online/GameClient.h"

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

void Scores::report(int chapter, double score) {
    double& best = _unsent.try_emplace(std::to_string(chapter), score).first->second;
    best = std::max(best, score);
    sendUnsent();
}

void Scores::sendUnsent() const {
    if (!gameClient().isLoggedIn()) return;
    for (const auto& [chapter, score] : _unsent) {
        const auto number = pelk::asNumber(chapter, pelk::NumericText::accept);
        if (number) gameClient().setScore(static_cast<int>(*number), score);
    }
}

void Scores::hearUpdated(const pelk::Json& answer) {
    const auto sent = _unsent.find(std::to_string(pelk::readInt(answer, "level").value_or(0)));
    // An earlier answer must not cost a score that has got better since.
    if (sent != _unsent.end() && pelk::readNumber(answer, "score").value_or(0) >= sent->second)
        _unsent.erase(sent);
}

}  // namespace vandrel
