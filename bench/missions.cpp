// Plays the missions of the book as a player does, from the magazine's "Start!" to the next story, and tells
// the stars and the seconds that were left. Arguments: the first chapter, the last one, a folder for
// pictures.
#include "closeScreens.h"
#include "game.h"
#include "players/stories.h"

#include "missions/Driver.h"
#include "missions/lineUp.h"
#include "pelk/Platform.h"
#include "pelk/window/Window.h"
#include "quarlo/startup/Framework.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/map/manipulators/StructureUpgrader.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/start/Start.h"
#include "vandrel/ui/hud/book/BookScreen.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>

namespace {

using namespace vandrel;

constexpr double frameSeconds = 1.0 / 60;
constexpr pelk::Vec2 bookStart{994, 524}, bookNext{1052, 235}, magazine{548, 560};
constexpr pelk::Vec2 floatsStart{663, 600}, placeStart{747, 590}, great{788, 472}, yay{584, 402},
    hint{925, 580};

class Hands {
public:
    Hands(pelk::Platform& platform, std::string folder) : _platform(platform), _folder(std::move(folder)) {}

    void wait(double seconds) {
        for (int i = 0; i < seconds / frameSeconds; ++i) _platform.step(frameSeconds);
    }
    void tap(pelk::Vec2 place) {
        _platform.input.touch({pelk::TouchPhase::down, 0, place});
        wait(0.1);
        _platform.input.touch({pelk::TouchPhase::up, 0, place});
        wait(0.1);
    }
    /// Along the streets of a direction.
    void swipe(int direction) {
        const pelk::Vec2 from{screen.width / 2, screen.height / 2};
        const pelk::Vec2 way{direction <= 2 ? 100.0 : -100.0,
                             direction == 1 || direction == 4 ? -70.0 : 70.0};
        _platform.input.touch({pelk::TouchPhase::down, 0, from});
        _platform.step(frameSeconds);
        _platform.input.touch({pelk::TouchPhase::move, 0, from + way});
        _platform.step(frameSeconds);
        _platform.input.touch({pelk::TouchPhase::up, 0, from + way});
        _platform.step(frameSeconds);
    }
    void shoot(const std::string& name) {
        if (_folder.empty()) return;
        // Pictures come a few frames after they are first needed.
        for (int i = 0; i < 3; ++i) {
            _platform.step(frameSeconds);
            _platform.renderer.drawFrame(screen);
        }
        (void)pelk::writePng(_platform.renderer.readWindow(screen), _folder + "/" + name + ".png");
    }

private:
    pelk::Platform& _platform;
    std::string _folder;
};

/// As if the player had come so far.
void reachLevel(int level) {
    getBook().advanceFTUELevel(static_cast<int>(tables().book.ftueChapters.size()) + 1);
    getPlayer().verifyStepEightPermanentTriggers();
    // Explanations would wait for a tap.
    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_SHOW_DYNAMIC_FTUE_CASES, false);
    pelk::Json record = getPlayer().serialize();
    record["level"] = level;
    getPlayer().deserialize(quarlo::SavedRecord(record));
    getBook().setup();
}

void build(const BookMission& mission) {
    for (const auto& missing : missingBuildings(mission)) {
        for (const std::string& id : tables().structures.find(missing->getId())->upgrades) {
            if (tables().structures.find(id)->minLevel > playerLevel()) continue;
            UpgradeData upgrade;
            upgrade.upgrade = id;
            crew().reserveBuilder();
            getStructureUpgrader().finishUpgrade(upgrade, missing, Opening::atOnce);
            break;
        }
    }
}

struct Played {
    int stars = 0;
    double left = 0, ran = 0;
    std::string how;
};

Played play(Hands& hands, int chapter, std::size_t patience) {
    const std::string name = (chapter < 10 ? "0" : "") + std::to_string(chapter) + "_";
    const auto mission = missionOf(chapter);
    if (!mission) return {};
    getPlayer().fillStamina();
    lineUpFor(*mission, playerLevel(), sectionInventory().getUnlockedFloatCount());
    sectionInventory().update(1e6);
    if (!bookScreen().isShowing()) bookScreen().open(BookScreen::Cover::none);
    hands.wait(1);
    if (!checkMeetsCityRequirements(*mission)) {
        hands.tap(bookStart);
        hands.wait(3);
        hands.shoot(name + "a_missing");
        hands.tap(hint);
        build(*mission);
        hands.wait(2);
        closeScreens();  // new houses ask who shall live there
        bookScreen().open(BookScreen::Cover::none);
        hands.wait(1);
    }
    hands.shoot(name + "a_book");
    hands.tap(bookStart);
    hands.wait(1.5);
    hands.shoot(name + "b_floats");
    hands.tap(floatsStart);
    hands.wait(2);
    hands.shoot(name + "c_place");
    if (!parade().flotilla()) return {.how = "no parade was placed"};
    hands.tap(placeStart);
    if (!parade().isRunning()) return {.how = "it did not start"};
    // Where the player may choose, it is the start of the last parade.
    const BookMission::Start start{parade().flotilla()->getPosition(), parade().flotilla()->getDirection()};
    Driver driver(*mission, start, patience);

    Played played;
    double next = 0;
    char part = 'd';
    while (parade().flotilla()) {
        Flotilla& flotilla = *parade().flotilla();
        played.left = flotilla.getTime();
        played.ran = flotilla.getTimeRan();
        if (played.ran >= next && part < 'p') {
            hands.shoot(name + part + "_run");
            next += mission->time.value_or(60) / 8;
            ++part;
            if (!parade().flotilla()) break;
        }
        const auto direction = driver.direct();
        if (!driver.knowsTheWay()) played.how = "lost the way";
        if (direction && *direction != flotilla.getNextDirection()) {
            hands.swipe(*direction);
        } else {
            hands.wait(frameSeconds);
        }
        if (const auto cause = flotilla.getDeathCause()) played.how = Flotilla::textOf(*cause);
    }
    hands.wait(3);
    hands.shoot(name + "q_result");
    played.stars = getBook().getChapterScore(chapter).value_or(0);
    hands.tap(great);
    hands.wait(3);
    hands.shoot(name + "r_level");
    if (played.stars > 0) hands.tap(yay);
    hands.wait(2);
    hands.shoot(name + "s_city");
    hands.tap(magazine);
    hands.wait(4.5);
    hands.shoot(name + "t_won");
    hands.tap(bookNext);
    hands.wait(1.5);
    return played;
}

}  // namespace

int main(int count, char** arguments) {
    const int first = count > 1 ? std::atoi(arguments[1]) : 1;
    const int last = count > 2 ? std::atoi(arguments[2]) : 40;
    const std::string pictures = count > 3 ? std::filesystem::absolute(arguments[3]) : "";
    if (!pictures.empty()) std::filesystem::create_directories(pictures);
    enterRunFolder();
    const TemporaryUserdata userdata("missions");
    pelk::Platform platform;
    const pelk::Window window({.size = screen});
    quarlo::Host host = hostOf(screen);
    host.seed = 7;
    const quarlo::Framework framework(host);
    printOnlyFigures();
    userdata.use();
    Start game;
    while (!game.isOpen()) {
        stayOffline();
        platform.step(frameSeconds);
    }
    screens().showMessage = [](const Message&) {};  // without a server one would lie over the magazine
    Hands hands(platform, pictures);
    reachLevel(first);
    hands.wait(2);
    for (int chapter = first; chapter <= last; ++chapter) {
        Played played;
        // Protesters walk as they like, so a parade may be lost.
        for (const std::size_t patience : {20, 60, 0, 20, 60}) {
            played = play(hands, chapter, patience);
            if (played.stars > 0) break;
            std::fprintf(stderr, "Story %d is lost: %s\n", chapter, played.how.c_str());
        }
        std::printf("mission_%02d_stars %d count\n", chapter, played.stars);
        std::printf("mission_%02d_left %.1f s\n", chapter, played.left);
        std::fflush(stdout);
        if (played.stars == 0) return 1;
    }
    platform.fileWriter.finish();
}
