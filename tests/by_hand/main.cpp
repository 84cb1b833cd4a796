// Plays the whole game one command at a time: between two of them no time passes, so that whoever plays can
// look at each picture as long as they like.
#include "first_hour/GameRun.h"
#include "first_hour/NewPlayer.h"
#include "pelk/window/TouchScript.h"
#include "vandrel/game/player/Wallet.h"

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <iostream>
#include <optional>
#include <sstream>
#include <string>
#include <utility>

#include <unistd.h>

namespace {

constexpr const char* help =
    "by_hand USERDATA PICTURES [WIDTHxHEIGHT [SERVER]]\n"
    "\n"
    "Reads commands, a line each, and answers each when it has happened:\n"
    "  wait 2.5           lets seconds pass\n"
    "  picture            what the player sees now, as PICTURES/N.png\n"
    "  film 6 0.5         so many pictures, half a second apart\n"
    "  kill               ends the game without a word and starts it again\n"
    "  sleep 8            puts the phone away for so many hours; a SERVER's clock stays behind\n"
    "  tap 568 320        and all else that --touches of the game takes, without the second before it\n";

class Session {
public:
    Session(GameRun::Options options, std::filesystem::path pictures, std::FILE* answers)
        : _options(std::move(options)), _pictures(std::move(pictures)), _answers(answers) {
        _game.emplace(_options);
        _begin = _game->platform.clock.wallTime();
    }

    void obey(const std::string& line) {
        std::istringstream words(line);
        std::string what;
        double number = 0, pause = 0;
        words >> what;
        if (what == "wait" && words >> number) {
            _game->seconds(number);
        } else if (what == "picture") {
            takePicture();
        } else if (what == "film" && words >> number >> pause) {
            for (; number > 0; --number) {
                takePicture();
                _game->seconds(pause);
            }
        } else if (what == "kill") {
            restart();
        } else if (what == "sleep" && words >> number) {
            _game->sleep(number * 3600);
        } else {
            // A finger's parts follow each other as fast as in a swipe.
            const bool isPart = what == "down" || what == "move" || what == "up";
            touch(line, isPart ? 0.02 : 0.6);
        }
        std::fprintf(_answers, "%.1f s  %.0f coins  %.0f gems  %s\n",
                     _game->platform.clock.wallTime() - _begin, vandrel::wallet().getCoins(),
                     vandrel::wallet().getPremium(), NewPlayer::place().c_str());
        std::fflush(_answers);
    }

private:
    void restart() {
        _options.calendar = _game->platform.clock.wallTime();
        _game.reset();
        _game.emplace(_options);
    }

    void touch(const std::string& step, double seconds) {
        pelk::TouchScript script("0 " + step);
        for (double now = 0; now < seconds; now += 1.0 / 60) {
            script.play(now);
            _game->frame();
            // The mayor's portrait is drawn once, right after the clothes were saved.
            _game->platform.renderer.drawFrame(_options.screen);
        }
    }

    void takePicture() {
        const std::filesystem::path file = _pictures / (std::to_string(++_taken) + ".png");
        _game->picture(file);
        std::fprintf(_answers, "%s\n", file.c_str());
    }

    GameRun::Options _options;
    std::filesystem::path _pictures;
    std::FILE* _answers;
    std::optional<GameRun> _game;
    double _begin;
    int _taken = 0;
};

}  // namespace

int main(int count, char** arguments) {
    GameRun::Options options;
    if (count > 3 &&
        std::sscanf(arguments[3], "%lfx%lf", &options.screen.width, &options.screen.height) != 2) {
        count = 0;
    }
    if (count < 3) {
        std::fputs(help, stderr);
        return 2;
    }
    options.userdata = std::filesystem::absolute(arguments[1]);
    if (count > 4) options.server = arguments[4];
    options.calendar =
        std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
    // The game's log has to go elsewhere.
    std::FILE* const answers = fdopen(dup(STDOUT_FILENO), "w");
    dup2(STDERR_FILENO, STDOUT_FILENO);

    Session session(options, std::filesystem::absolute(arguments[2]), answers);
    for (std::string line; std::getline(std::cin, line);) session.obey(line);
}
