#include "boot/CommandLine.h"
#include "pelk/Platform.h"
#include "pelk/files/FolderLock.h"
#include "pelk/outside/DeskMemory.h"
#include "quarlo/config/Config.h"
#include "quarlo/device/System.h"
#include "quarlo/log/Logger.h"
#include "quarlo/startup/Framework.h"
#include "quarlo/tools/Locks.h"
#include "vandrel/game/TownDoor.h"
#include "vandrel/start/Start.h"
#include "vandrel/ui/samples.h"

#include <cstdio>
#include <exception>
#include <filesystem>
#include <functional>
#include <optional>
#include <stdexcept>

namespace {

namespace fs = std::filesystem;

/// The configured paths count from the script folder of the run folder, which the build lays beside the
/// program.
void enterRunFolder() {
    const fs::path scripts = fs::read_symlink("/proc/self/exe").parent_path().parent_path() / "run/script";
    if (fs::is_directory(scripts)) fs::current_path(scripts);
}

void makePathAbsolute(std::string& path) {
    if (!path.empty()) path = fs::absolute(path).string();
}

bool skipsFirstHour(const CommandLine& line) {
    return line.skipsTutorial || line.isUnlocked || !line.screen.empty();
}

/// What these options open stays open: the player's own town would lose its first hour. `--unlocked` has a
/// town to itself, which stays at level 40.
std::string trialTown(const CommandLine& line) {
    return fs::absolute(line.isUnlocked ? "../unlocked" : "../trial").lexically_normal();
}

quarlo::Host hostOf(const CommandLine& line) {
    quarlo::Host host;
    host.debug = line.debug;
    host.splash = line.splash || (!line.debug && line.screen.empty() && !line.window.isUnattended());
    host.unlocked = line.isUnlocked;
    host.tutorial = !skipsFirstHour(line);
    host.seed = line.seed;
    host.serverUrl = line.server;
    host.packUrl = line.packs;
    if (line.size) {
        host.simulated.screenWidth = line.size->width;
        host.simulated.screenHeight = line.size->height;
    }
    return host;
}

void useUserdata(const std::string& folder) {
    if (folder.empty()) return;
    quarlo::Environment& environment = quarlo::config().environments["development"];
    environment.documentsPath = folder;
    environment.cachePath = folder + "/cache";
    environment.resourcesPath = folder + "/resources";
}

std::string userdataFolder() {
    const auto& environment = quarlo::config().environments.at(quarlo::Config::pickEnvironment());
    return fs::absolute(environment.documentsPath).lexically_normal();
}

void recordServices() {
    quarlo::Logger logger("pelk.Outside");
    logger.setLevel(quarlo::LogLevel::info);  // whoever asks for the services wants to read this
    pelk::platform().outside = pelk::desktopOutside([logger](const std::string& call) { logger.info(call); },
                                                    userdataFolder() + "/services.json");
}

/// Two games in one folder would overwrite each other's city.
pelk::FolderLock lockUserdata() {
    const std::string folder = userdataFolder();
    std::optional<pelk::FolderLock> lock = pelk::FolderLock::take(folder);
    if (!lock) {
        throw std::runtime_error("another one is running with the city in " + folder +
                                 ", or nothing can be written there. --userdata takes another folder.");
    }
    return std::move(*lock);
}

/// Opens the screen and leaves the player alone with it: the day's prize would cover it.
std::function<void()> openerOf(const vandrel::Sample* sample) {
    if (!sample) return nullptr;
    return [sample, alone = quarlo::Hold()]() mutable {
        alone = vandrel::townDoor().hold();
        sample->open();
    };
}

/// false when it could not do what was asked.
bool play(CommandLine line) {
    for (auto& shot : line.window.screenshots) makePathAbsolute(shot.file);
    makePathAbsolute(line.window.touches);
    makePathAbsolute(line.userdata);
    enterRunFolder();
    if (line.userdata.empty() && skipsFirstHour(line)) line.userdata = trialTown(line);

    pelk::Platform platform;
    std::optional<pelk::Window> window;  // outlives all that is drawn in it
    quarlo::Framework framework(hostOf(line));
    quarlo::config().setupLocalConfiguration();
    useUserdata(line.userdata);
    const pelk::FolderLock lock = lockUserdata();
    if (line.services) recordServices();
    line.window.size = quarlo::system().getScreenSize();
    window.emplace(line.window);
    vandrel::Start game(openerOf(vandrel::findSample(line.screen)));
    return window->run();
}

}  // namespace

int main(int count, char** arguments) {
    std::optional<CommandLine> line = readCommandLine({arguments + 1, arguments + count});
    if (!line) return 2;
    if (line->help) {
        std::fputs(helpText().c_str(), stdout);
        return 0;
    }
    try {
        return play(std::move(*line)) ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "The game cannot run: %s\n", error.what());
        return 1;
    }
}
