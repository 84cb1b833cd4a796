#include "vandrel/ui/hud/book/leaderboard.h"

#include "pelk/base/letters.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/Scores.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Profile.h"

#include <algorithm>
#include <map>

namespace vandrel {
namespace {

constexpr std::size_t rows = 4;
constexpr std::size_t longestName = 10;
constexpr pelk::Color ownRow{1, 1, 1, 1};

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

std::vector<HighScore> getHighscores(int chapter) {
    std::vector<HighScore> ranking;
    for (const Scores::UserScore& score : playerScores().getAllScoresForLevel(chapter)) {
        if (score.user == credentials().getUserId()) {
            ranking.push_back({.name = quarlo::tr("YOU", "You"), .score = score.score, .isMe = true});
        } else if (const FriendRecord* who = friendManager().getFriend(score.user)) {
            ranking.push_back({.name = profileOf(*who).name, .score = score.score});
        }  // Others are friends no more.
    }
    return chooseHighScores(std::move(ranking));
}

void askForScores() {
    std::vector<std::string> users = {credentials().getUserId()};
    for (const auto& [user, record] : friendManager().getFriends()) users.push_back(user);
    gameClient().getScores(users);
}

void onScoresUpdated(const pelk::Json& answer) {
    const pelk::Json* users = pelk::findMember(answer, "list");
    if (!users || !users->is_object()) return;
    std::map<std::string, std::vector<Scores::ChapterScore>> scores;
    for (const auto& [user, chapters] : users->items()) {
        for (const pelk::Json& chapter : chapters) {
            const auto level = pelk::readInt(chapter, "level");
            const auto score = pelk::readNumber(chapter, "score");
            if (level && score) scores[user].push_back({*level, *score});
        }
    }
    playerScores().updateScores(scores);
}

void setHighscores(quarlo::Rig& page, int chapter) {
    const std::vector<HighScore> scores = getHighscores(chapter);
    for (std::size_t row = 0; row < rows; ++row) {
        const std::string tag = "LEADERBOARD_POSITION_" + std::to_string(row + 1);
        const bool isTaken = row < scores.size();
        page.setString(tag + "_NAME", isTaken ? shortName(scores[row].name, longestName) : "");
        page.setString(tag + "_POINTS", isTaken ? quarlo::textOf(scores[row].score) : "");
        page.setString(tag + "_NUMBER", isTaken ? quarlo::textOf(scores[row].rank) : "");
        const auto color = isTaken && scores[row].isMe ? std::optional(ownRow) : std::nullopt;
        for (const char* column : {"_NAME", "_POINTS", "_NUMBER"}) page.setSlotColor(tag + column, color);
    }
    if (scores.empty()) {
        page.setString("LEADERBOARD_POSITION_1_NAME", quarlo::tr("HIGHSCORES_NO_INFO", "No info yet"));
    }
}

}  // namespace vandrel
