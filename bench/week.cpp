// Four weeks of somebody who never pays: an hour at first, then a quarter of an hour now and then. Tells what
// they have after a while, how much of the first hour they could do nothing but wait, and how often they came
// back for nothing new. Arguments, in any order: `hasty` for somebody who drives and builds without much
// thought and looks in three times a day; `busy` for somebody careful who colours grey houses first and has
// time for two sittings a day; a number for other chances; a folder to keep the player's files of each of
// these times, where `game --userdata` goes on, and `sittings.csv`, a row for each sitting.
#include "playedGame.h"
#include "players/FreePlayer.h"
#include "players/Ledger.h"
#include "players/News.h"

#include "pelk/window/WindowEvents.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/base/Random.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/Persona.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace {

namespace fs = std::filesystem;

constexpr double minute = 60, hour = 60 * minute, day = 24 * hour;

/// What it costs to bring a building to its last level, each time by the dearest way.
double priceOfTheRest(const std::string& id) {
    const vandrel::StructureRecord* record = vandrel::tables().structures.find(id);
    double most = 0;
    for (const std::string& next : record->upgrades) {
        const vandrel::StructureRecord* upgrade = vandrel::tables().structures.find(next);
        if (upgrade) most = std::max(most, upgrade->price + priceOfTheRest(next));
    }
    return most;
}

/// What is left to wish for: the rest of the town, the mayor's clothes, and each decoration once.
double priceOfAllWishes() {
    double price = 0;
    for (const auto& structure : vandrel::city().getMapObjects()) price += priceOfTheRest(structure->getId());
    for (const auto& [part, tag] : vandrel::tables().designer.prices) {
        if (tag.currency == vandrel::Currency::coins && !vandrel::persona().isPartUnlocked(part))
            price += tag.price;
    }
    for (const vandrel::StructureRecord& record : vandrel::tables().structures) {
        const bool isDecoration = record.type == vandrel::StructureType::improvement;
        if (isDecoration && !vandrel::techTree().isUnlocked(record.id)) price += record.price;
    }
    return price;
}

struct Life {
    const char* name = "week";
    vandrel::Habits habits{};
    double pause = 105 * minute;  ///< from one sitting to the next
};
constexpr Life hastyLife{.name = "hasty_week",
                         .habits = {.hastyTries = 4,
                                    .missedPercent = 25,
                                    .handSeconds = 5,
                                    .taste = vandrel::Taste::price,
                                    .savesGems = false},
                         .pause = 6 * hour};
constexpr Life busyLife{.name = "busy_week", .habits = {.taste = vandrel::Taste::colour}, .pause = 12 * hour};

struct Options {
    Life life;
    std::optional<unsigned> seed;
    fs::path kept;
};

Options readOptions(int count, char** arguments) {
    Options options;
    for (const std::string& argument : std::vector<std::string>(arguments + 1, arguments + count)) {
        const bool isNumber = std::ranges::all_of(argument, [](unsigned char c) { return std::isdigit(c); });
        if (argument == "hasty") {
            options.life = hastyLife;
        } else if (argument == "busy") {
            options.life = busyLife;
        } else if (isNumber) {
            options.seed = static_cast<unsigned>(std::stoul(argument));
        } else {
            options.kept = fs::absolute(argument);
        }
    }
    return options;
}

void tell(const std::string& when, const vandrel::FreePlayer& somebody, const vandrel::Ledger& ledger) {
    vandrel::city().countStats();
    std::printf("%s_level %d level\n", when.c_str(), vandrel::playerLevel());
    std::printf("%s_coins %.0f coins\n", when.c_str(), vandrel::wallet().getCoins());
    std::printf("%s_wishes %.0f coins\n", when.c_str(), priceOfAllWishes());
    std::printf("%s_from_venues %.0f coins\n", when.c_str(), ledger.income().venues);
    std::printf("%s_from_parades %.0f coins\n", when.c_str(), ledger.income().parades);
    std::printf("%s_from_rewards %.0f coins\n", when.c_str(), ledger.income().rewards);
    std::printf("%s_gems %.0f gems\n", when.c_str(), vandrel::wallet().getPremium());
    std::printf("%s_buildings %d count\n", when.c_str(), vandrel::city().getUpgradedBuildingCount());
    std::printf("%s_parades %d count\n", when.c_str(), somebody.getParades());
    std::fflush(stdout);
    std::fprintf(stderr, "Before the next story: %s\n", vandrel::FreePlayer::hurdles().c_str());
    std::fprintf(stderr, "Minutes spent on");
    for (const auto& [what, seconds] : somebody.getSpent())
        std::fprintf(stderr, " %s: %.0f", what.c_str(), seconds / minute);
    std::fprintf(stderr, "\nBuildings that lack");
    for (const auto& [what, count] : vandrel::FreePlayer::brakes())
        std::fprintf(stderr, " %s: %d", what.c_str(), count);
    std::fprintf(stderr, "\n");
}

/// A row for each sitting, and what the sittings and days brought.
class Diary {
public:
    explicit Diary(const fs::path& folder) {
        if (folder.empty()) return;
        fs::create_directories(folder);
        _file.open(folder / "sittings.csv");
        _file << "hours;level;coins;gems;builders;stories;rounds;floats;buildings;clothes;decorations;"
                 "waited;runs;grey;next\n";
    }

    void write(const vandrel::FreePlayer& somebody) {
        const vandrel::News::Count news = _news.take();
        const double age = somebody.getAge();
        ++(age < 14 * day ? _early : _late);
        if (news.sum() == 0) ++(age < 14 * day ? _dullEarly : _dullLate);
        if (news.sum() > 0) _longest = std::max(_longest, age - std::exchange(_lastNews, age));
        if (!_file.is_open()) return;
        const vandrel::Crew::Builders builders = vandrel::crew().getBuilders();
        const auto isGrey = [](const auto& structure) { return structure->isGrayBuilding(); };
        _file << age / hour << ';' << vandrel::playerLevel() << ';' << vandrel::wallet().getCoins() << ';'
              << vandrel::wallet().getPremium() << ';' << builders.free << '/' << builders.total << ';'
              << news.stories << ';' << news.rounds << ';' << news.floats << ';' << news.buildings << ';'
              << news.clothes << ';' << news.decorations << ';'
              << (somebody.getWaited() - std::exchange(_waited, somebody.getWaited())) / minute << ';'
              << somebody.getParades() - std::exchange(_parades, somebody.getParades()) << ';'
              << std::ranges::count_if(vandrel::city().getMapObjects(), isGrey) << ';'
              << vandrel::FreePlayer::hurdles() << std::endl;
    }

    void tell(const char* life) const {
        std::printf("%s_dull_sittings %.0f %%\n", life, 100.0 * _dullEarly / std::max(_early, 1));
        std::printf("%s_dull_sittings_later %.0f %%\n", life, 100.0 * _dullLate / std::max(_late, 1));
        std::printf("%s_longest_without_news %.0f h\n", life, _longest / hour);
    }

private:
    std::ofstream _file;
    vandrel::News _news;
    int _early = 0, _late = 0, _dullEarly = 0, _dullLate = 0;  // sittings in the first two weeks, and later
    double _lastNews = 0, _longest = 0, _waited = 0;
    int _parades = 0;
};

/// The game saves when it pauses.
void keep(const PlayedGame& game, const fs::path& folder) {
    pelk::reportPause();
    fs::create_directories(folder);
    fs::copy(game.userdata(), folder, fs::copy_options::recursive | fs::copy_options::overwrite_existing);
    game.platform.device.onResume();
}

}  // namespace

int main(int count, char** arguments) {
    const Options options = readOptions(count, arguments);
    const Life& life = options.life;
    enterRunFolder();
    PlayedGame game("week");
    // Whatever would ask or tell is answered at once.
    vandrel::screens() = {};
    // Whoever walks and drives there costs most of the time, and no coin depends on them.
    vandrel::game().tables.misc.walkingPeeps = 0;
    vandrel::game().tables.misc.carDensity = 0;
    quarlo::audioService().enableSounds(false);
    quarlo::audioService().enableMusic(false);
    if (options.seed) quarlo::randomSource().seed(*options.seed);
    vandrel::FreePlayer somebody(game.platform, life.habits);
    const vandrel::Ledger ledger;
    const auto lookAfter = [&](const std::string& when) {
        tell(std::string(life.name) + "_" + when, somebody, ledger);
        if (!options.kept.empty()) keep(game, options.kept / when);
    };

    Diary diary(options.kept);
    somebody.sit(10 * minute);
    diary.write(somebody);
    lookAfter("10min");
    somebody.sit(50 * minute);
    diary.write(somebody);
    lookAfter("hour");
    std::printf("%s_hour_waiting_percent %.0f %%\n", life.name, somebody.getWaited() / hour * 100);

    constexpr double sitting = 15 * minute, night = 10 * hour;
    const auto liveUntil = [&](double age) {
        while (somebody.getAge() < age) {
            const bool isLate = day - std::fmod(somebody.getAge(), day) < night + sitting;
            somebody.leaveFor(isLate ? day - std::fmod(somebody.getAge(), day) : life.pause);
            if (somebody.getAge() >= age) return;
            somebody.sit(sitting);
            diary.write(somebody);
        }
    };
    liveUntil(5 * hour);
    lookAfter("5h");
    liveUntil(day);
    lookAfter("day");
    for (const int days : {3, 7, 14, 21, 28}) {
        liveUntil(days * day);
        lookAfter("day" + std::to_string(days));
    }
    diary.tell(life.name);
}
