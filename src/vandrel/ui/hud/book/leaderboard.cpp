#include "vandrel/ui/hud/book/leaderboard.h"

#include "pelk/base/letters.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/people/Profile.h"

#include <algorithm>
#include <map>

namespace vandrel {
namespace {

constexpr std::size_t rows = 4;
constexpr std::size_t longestName = 10;
constexpr pelk::Color ownRow{0.88F, 0.19F, 0.31F, 1};  // that of the titles, which stands out on paper

}  // namespace

std::string shortName(const std::string& name, std::size_t bytes) {
    return name.size() <= bytes ? name : pelk::firstLetters(name, bytes - 3) + "...";
}

std::vector<HighScore> chooseHighScores(std::vector<HighScore> ranking) {
    for (std::size_t i = 0; i < ranking.size(); ++i) ranking[i].rank = static_cast<int>(i) + 1;
    if (ranking.size() <= rows) return ranking;
    const auto me = std::ranges::find(ranking, true, &HighScore::isMe);
    if (me != ranking.end() && me->rank > static_cast<int>(rows)) ranking[rows - 1] = *me;
    ranking.resize(rows);
    return ranking;
}

std::vector<HighScore> getHighScores(int chapter) {
    std::vector<HighScore> ranking;
    for (const Player::UserScore& score : player().getAllScoresForLevel(chapter)) {
        // The player's own score is kept in the book. Unknown ones are of people who are friends no more.
        const FriendRecord* who = player().getFriendManager().getFriend(score.user);
        if (who) ranking.push_back({.name = profileOf(*who).name, .score = score.score});
    }
    if (const auto best = book().getBestScore(chapter)) {
        const auto place =
            std::ranges::find_if(ranking, [&](const HighScore& other) { return other.score < *best; });
        ranking.insert(place,
                       {.name = quarlo::tr("YOU", "You"), .score = static_cast<double>(*best), .isMe = true});
    }
    return chooseHighScores(std::move(ranking));
}

void askForScores() {
    std::vector<std::string> friends;
    for (const auto& [user, record] : player().getFriendManager().getFriends()) friends.push_back(user);
    if (!friends.empty()) gameClient().getScores(friends);
}

void hearScores(const pelk::Json& answer) {
    const pelk::Json* users = pelk::findMember(answer, "list");
    if (!users || !users->is_object()) return;
    std::map<std::string, std::vector<Player::ChapterScore>> scores;
    for (const auto& [user, chapters] : users->items()) {
        for (const pelk::Json& chapter : chapters) {
            const auto level = pelk::readInt(chapter, "level");
            const auto score = pelk::readNumber(chapter, "score");
            if (level && score) scores[user].push_back({*level, *score});
        }
    }
    player().updateScores(scores);
}

void showHighScores(quarlo::Rig& page, int chapter) {
    const std::vector<HighScore> scores = getHighScores(chapter);
    for (std::size_t row = 0; row < rows; ++row) {
        const std::string tag = "LEADERBOARD_POSITION_" + std::to_string(row + 1);
        const bool isTaken = row < scores.size();
        page.setString(tag + "_NAME", isTaken ? shortName(scores[row].name, longestName) : "");
        page.setString(tag + "_POINTS", isTaken ? quarlo::commaValue(scores[row].score) : "");
        page.setString(tag + "_NUMBER", isTaken ? quarlo::textOf(scores[row].rank) : "");
        const auto color = isTaken && scores[row].isMe ? std::optional(ownRow) : std::nullopt;
        for (const char* column : {"_NAME", "_POINTS", "_NUMBER"}) page.setSlotColor(tag + column, color);
    }
    if (scores.empty()) {
        page.setString("LEADERBOARD_POSITION_1_NAME", quarlo::tr("HIGHSCORES_NO_INFO", "No info yet"));
    }
}

}  // namespace vandrel
