// Plays the first hour as somebody does who reads every word, and tells when the first stand, the first
// parade and the farewell come, and how much the helper has said until then. Arguments: a folder for pictures
// of all steps, and the size of the screen.
#include "game.h"

#include "first_hour/NewPlayer.h"
#include "vandrel/game/player/Wallet.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <string>

/// When this step of the quest began, or the first one after it that was seen: some are over at once.
static double beginOf(const std::map<std::string, double>& begin, const std::string& quest, int step) {
    double first = INFINITY;
    for (const auto& [place, time] : begin) {
        if (!place.starts_with(quest + " ") || std::stoi(place.substr(quest.size() + 1)) < step) continue;
        first = std::min(first, time);
    }
    return first;
}

int main(int count, char** arguments) {
    constexpr double patience = 900, smooth = 16;
    const std::string folder = count > 1 ? std::filesystem::absolute(arguments[1]).string() : "";
    const pelk::Size size = count > 3 ? pelk::Size{std::atof(arguments[2]), std::atof(arguments[3])} : screen;
    const TemporaryUserdata userdata("first_hour");
    GameRun game({.screen = size, .userdata = userdata.folder(), .isWatched = true});
    printOnlyFigures();

    NewPlayer player(game);
    std::map<std::string, double> begin;
    std::string place;
    double longestFrame = 0;
    while (!NewPlayer::place().empty()) {
        if (NewPlayer::place() != place) {
            place = NewPlayer::place();
            begin.try_emplace(place, game.elapsed());
            std::fprintf(stderr, "%7.1f s  %s  %.0f coins\n", game.elapsed(), place.c_str(),
                         vandrel::wallet().getCoins());
            if (!folder.empty()) {
                game.seconds(2.5);
                game.picture(folder + "/" + place + ".png");
            }
        }
        if (!player.act()) game.seconds(0.2);
        const double frame = game.takeLongestFrame();
        longestFrame = std::max(longestFrame, frame);
        if (frame > smooth) std::fprintf(stderr, "%.1f ms for a frame at %s\n", frame, place.c_str());
        if (game.elapsed() - begin.at(place) > patience) {
            std::fprintf(stderr, "The player is stuck at %s.\n", place.c_str());
            if (!folder.empty()) game.picture(folder + "/stuck.png");
            return 1;
        }
    }
    std::printf("first_hour_stand_s %.0f s\n", beginOf(begin, "ftue_1", 8));
    std::printf("first_hour_parade_s %.0f s\n", beginOf(begin, "ftue_3", 18));
    std::printf("first_hour_farewell_s %.0f s\n", game.elapsed());
    std::printf("first_hour_pages %d pages\n", player.getPagesRead());
    std::printf("first_hour_longest_frame_ms %.1f ms\n", longestFrame);
}
