#include "two_games/PlayerProcess.h"

#include "pelk/Platform.h"
#include "pelk/window/Window.h"
#include "quarlo/log/Logging.h"
#include "quarlo/startup/Framework.h"
#include "quarlo/startup/LocalConfig.h"
#include "vandrel/game/CityLoader.h"
#include "vandrel/game/Credentials.h"
#include "vandrel/game/SyncController.h"
#include "vandrel/game/friends/Inbox.h"
#include "vandrel/game/friends/Outbox.h"
#include "vandrel/game/friends/Visits.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/GuestBuilding.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/online/ServerListener.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/floatTrade.h"
#include "vandrel/start/Start.h"
#include "vandrel/ui/base/WindowController.h"

#include <poll.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <memory>
#include <optional>
#include <sstream>
#include <string>
#include <utility>
#include <vector>

namespace {

namespace fs = std::filesystem;
using namespace vandrel;

constexpr double frameSeconds = 1.0 / 60;
constexpr int millisecondsPerFrame = 2;

class WishedGame {
public:
    WishedGame(int line, const PlayerProcess::Options& options) : _line(line) {
        // The configured paths count from there.
        const fs::path program = fs::read_symlink("/proc/self/exe");
        fs::current_path(program.parent_path().parent_path().parent_path() / "run/script");
        _window.emplace(pelk::WindowOptions{.size = {1136, 640}});
        _framework.emplace();
        quarlo::logging().setOutput(
            [log = std::make_shared<std::ofstream>(options.userdata / "log", std::ios::app)](
                const auto& text) { *log << text << std::endl; });
        quarlo::localConfig().init();
        quarlo::host().serverUrl = options.server;
        quarlo::Environment& environment = quarlo::config().environments["development"];
        environment.documentsPath = options.userdata;
        environment.cachePath = options.userdata / "cache";
        environment.resourcesPath = options.userdata / "resources";
        _game.emplace([this] { tell("open"); });
    }

    [[noreturn]] void play() {
        while (true) {
            pollfd line{_line, POLLIN, 0};
            if (::poll(&line, 1, millisecondsPerFrame) > 0) hear();
            _platform.step(frameSeconds);
            if (_game->isOpen()) playOn();
        }
    }

private:
    void hear() {
        char buffer[256];
        const ssize_t count = ::read(_line, buffer, sizeof buffer);
        if (count <= 0) ::_exit(0);
        std::istringstream wishes(std::string(buffer, static_cast<std::size_t>(count)));
        for (std::string wish, friendId; wishes >> wish;) {
            if (wish == "tire") tire();
            if (wish == "settle") pelk::start(settle());
            if (wish == "visit" && wishes >> friendId) pelk::start(visit(friendId));
        }
    }

    void tell(const char* news) const {
        // By the parade to houses of the friend, which bear only so much fun.
        double given = 0;
        for (const auto& [house, room] : _room) given += std::min(house->getAddedFun(), room);
        const pelk::Json told = {{"news", news},
                                 {"id", credentials().getUserId()},
                                 {"coins", wallet().getCoins()},
                                 {"gems", wallet().getPremium()},
                                 {"given", given}};
        const std::string text = told.dump() + "\n";
        (void)!::write(_line, text.data(), text.size());
    }

    [[nodiscard]] static std::vector<std::shared_ptr<Building>> houses() {
        std::vector<std::shared_ptr<Building>> found;
        for (const auto& structure : city().getMapObjects()) {
            if (auto house = std::dynamic_pointer_cast<Building>(structure))
                found.push_back(std::move(house));
        }
        return found;
    }

    /// Notes come only while nothing covers the city, and somebody who plays saves often.
    void playOn() {
        if (parade().flotilla()) return;
        popupStack().pop();
        if (_isSettling) return;
        constexpr int framesToNextSave = 120;
        if (++_frames % framesToNextSave == 0) syncController().save();
    }

    [[nodiscard]] static bool isHome() {
        return cityLoader().isCityLoaded() && !isGuesting() && gameClient().isLoggedIn();
    }

    /// Nobody in this town has more fun than its decorations give, and the next parade can begin.
    static void tire() {
        for (const auto& house : houses()) {
            house->setFun({0, house->getFun().maximum});
            house->addFun(0);
        }
        player().fillStamina();
        tidyLineUp();
        (void)giveFloat("bikers_1");
    }

    /// Until all that was on its way has come, and disk and server have the city.
    pelk::Task settle() {
        while (!isHome() || !outbox().isEmpty()) co_await pelk::nextFrame();
        _isSettling = true;
        bool isReadUp = false, isSent = false;
        ServerListener notes;
        notes.on(ServerEvents::NOTIFICATIONS,
                 [&](const pelk::Json& answer) { isReadUp = answer["list"].empty(); });
        for (int frame = 0; !isReadUp; ++frame) {
            constexpr int framesToAnswer = 60;
            if (frame % framesToAnswer == 0) inbox().fetch();
            co_await pelk::nextFrame();
        }
        syncController().afterSending([&] { isSent = true; });
        for (int frame = 0; !isSent; ++frame) {
            // A save that follows too soon would take the place of one that the server is about to confirm.
            constexpr int framesToAnswer = 1000;
            if (frame % framesToAnswer == 0) syncController().save();
            co_await pelk::nextFrame();
        }
        _isSettling = false;
        tell("settled");
    }

    pelk::Task visit(std::string friendId) {
        while (guestId() != friendId || !cityLoader().isCityLoaded()) {
            if (isHome()) visits().visitFriend(friendId);
            co_await pelk::nextFrame();
        }
        tell("there");
        for (const auto& house : houses()) {
            if (const auto guest = std::dynamic_pointer_cast<GuestBuilding>(house))
                _room.emplace_back(guest, guest->getFun().maximum - guest->getFun().current);
        }
        parade().place();
        parade().start({4, 178}, 1);
        while (parade().flotilla()) co_await pelk::nextFrame();
        tell("paraded");
        _room.clear();
        visits().returnHome();
        while (!cityLoader().isCityLoaded()) co_await pelk::nextFrame();
        tell("home");
    }

    int _line;
    int _frames = 0;
    bool _isSettling = false;
    std::vector<std::pair<std::shared_ptr<GuestBuilding>, double>> _room;
    pelk::Platform _platform;
    std::optional<pelk::Window> _window;
    std::optional<quarlo::Framework> _framework;
    std::optional<Start> _game;
};

}  // namespace

void playOnWishes(int line, const PlayerProcess::Options& options) {
    fs::create_directories(options.userdata);
    WishedGame(line, options).play();
}
