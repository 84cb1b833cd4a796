#include "two_games/PlayerProcess.h"

#include "pelk/Platform.h"
#include "pelk/window/Window.h"
#include "quarlo/log/Logging.h"
#include "quarlo/startup/Framework.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/touches/TouchInputService.h"
#include "quarlo/ui/elements/ElementRegistry.h"
#include "quarlo/ui/elements/Rig.h"
#include "support/runFolder.h"
#include "vandrel/game/friends/Inbox.h"
#include "vandrel/game/friends/Outbox.h"
#include "vandrel/game/friends/Visits.h"
#include "vandrel/game/friends/movingIn.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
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
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/game/save/CityLoader.h"
#include "vandrel/game/save/SyncController.h"
#include "vandrel/start/Start.h"
#include "vandrel/ui/base/WindowController.h"

#include <poll.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <functional>
#include <memory>
#include <optional>
#include <ranges>
#include <sstream>
#include <string>
#include <utility>
#include <vector>

namespace {

namespace fs = std::filesystem;
using namespace vandrel;
using quarlo::UIElement;

constexpr double frameSeconds = 1.0 / 60;
constexpr int millisecondsPerFrame = 2;

// What a player finds on the screen, in its pixels.

/// Calls it with each text that can be seen and its place, the uppermost first, until it says true.
void readScreen(const std::function<bool(const std::string& text, pelk::Vec2 place)>& read) {
    const quarlo::LayerList& layers = quarlo::renderService().getLayers();
    const pelk::Size screen = quarlo::renderService().getWindowSize();
    for (const auto& layer : std::views::reverse(layers)) {
        for (const pelk::Prop* prop : std::views::reverse(layer->getProps())) {
            const auto* box = dynamic_cast<const pelk::TextBox*>(prop);
            const auto bounds = box && box->isShown() ? box->getBounds() : std::nullopt;
            if (!bounds) continue;
            const pelk::Vec2 middle =
                box->modelToWorld({(bounds->xMin + bounds->xMax) / 2, (bounds->yMin + bounds->yMax) / 2});
            const pelk::Vec2 place = layer->worldToWnd(middle);
            const bool isInSight = place.x > 0 && place.y > 0 && place.x < screen.width &&
                                   place.y < screen.height && box->inside(middle, 20);
            if (isInSight && read(box->getString(), place)) return;
        }
    }
}

std::string allWords() {
    std::string all;
    readScreen([&](const std::string& text, pelk::Vec2) {
        all += text + " | ";
        return false;
    });
    return all;
}

std::optional<pelk::Vec2> findWords(const std::string& words) {
    std::optional<pelk::Vec2> found;
    readScreen([&](const std::string& text, pelk::Vec2 place) {
        if (text.find(words) != text.npos) found = place;
        return found.has_value();
    });
    return found;
}

/// In a list each row may have the same words: those that are nearest to others.
std::optional<pelk::Vec2> findBeside(const std::string& words, const std::string& others) {
    const auto row = findWords(others);
    std::optional<pelk::Vec2> nearest;
    readScreen([&](const std::string& text, pelk::Vec2 place) {
        const bool isIt = row && text.find(words) != text.npos;
        if (isIt && (!nearest || std::abs(place.y - row->y) < std::abs(nearest->y - row->y))) nearest = place;
        return false;
    });
    return nearest;
}

std::optional<pelk::Vec2> findSlot(const UIElement* element, const std::string& slot) {
    if (!element || !element->isShowing()) return {};
    const auto* rig = dynamic_cast<const quarlo::Rig*>(element);
    const pelk::Prop* prop = rig ? rig->getPropBySlot(slot) : nullptr;
    if (prop && prop->isShown()) return element->getLayer()->worldToWnd(prop->getWorldLoc());
    for (const auto& child : element->getElements()) {
        if (const auto place = findSlot(child.get(), slot)) return place;
    }
    return {};
}

std::optional<pelk::Vec2> findInFront(const std::string& slot) {
    for (const auto* window : {getPopupController().getShown(), getWindowController().getShown()}) {
        if (window) return findSlot(dynamic_cast<const UIElement*>(window), slot);
    }
    return {};
}

/// The strip of friends shows pictures, so a friend is known by the record behind it.
std::optional<pelk::Vec2> findFace(const std::string& name) {
    const auto closing = quarlo::elementRegistry().find("friend_list_cancel");
    const auto strip = closing ? closing->getParent() : nullptr;
    if (!strip) return {};
    for (const auto& [userId, record] : friendManager().getFriends()) {
        if (profileOf(record).name != name) continue;
        const std::function<std::optional<pelk::Vec2>(const UIElement&)> search =
            [&](const UIElement& element) -> std::optional<pelk::Vec2> {
            if (element.getId() == userId) return findSlot(&element, "user_mood_bg");
            for (const auto& child : element.getElements()) {
                if (const auto place = search(*child)) return place;
            }
            return {};
        };
        if (const auto place = search(*strip)) return place;
    }
    return {};
}

std::optional<pelk::Vec2> findHome() {
    const auto home = findFreeHome();
    if (!home) return {};
    const auto& map = getMapController().getMap();
    return map.getObjectLayer()->worldToWnd(map.getGeometry().getWorldPosFromCell(home->getCellPos()));
}

std::optional<pelk::Vec2> find(const std::string& wish, const std::string& what) {
    if (wish == "type")
        return pelk::platform().keyboard.isOpen() ? std::optional(pelk::Vec2()) : std::nullopt;
    if (wish == "home") return findHome();
    if (wish == "face") return findFace(what);
    if (wish == "look") return pelk::Vec2();
    if (wish == "place" && !getStructureBuyer().isBuying()) return {};
    if (wish == "drag" || wish == "place") {
        const pelk::Size screen = quarlo::renderService().getWindowSize();
        return pelk::Vec2{screen.width / 2, screen.height / 2};
    }
    if (wish == "scroll") return findWords(what.substr(0, what.find(" to ")));
    if (wish != "press") {
        const std::string between = " beside ";
        const std::size_t end = what.find(between);
        return end == what.npos ? findWords(what)
                                : findBeside(what.substr(0, end), what.substr(end + between.size()));
    }
    const std::size_t blank = what.find(' ');
    const std::string element = what.substr(0, blank), slot = what.substr(blank + 1);
    return element == "front" ? findInFront(slot)
                              : findSlot(quarlo::elementRegistry().find(element).get(), slot);
}

class WishedGame {
public:
    WishedGame(int line, const PlayerProcess::Options& options)
        : _line(line), _usesHands(!options.name.empty()) {
        enterRunFolder();
        _window.emplace(pelk::WindowOptions{.size = options.screen});
        _framework.emplace(quarlo::Host{
            .simulated = {.screenWidth = options.screen.width, .screenHeight = options.screen.height}});
        quarlo::logging().setOutput(
            [log = std::make_shared<std::ofstream>(options.userdata / "log", std::ios::app)](
                const auto& text) { *log << text << std::endl; });
        quarlo::config().setupLocalConfiguration();
        quarlo::host().serverUrl = options.server;
        quarlo::Environment& environment = quarlo::config().environments["development"];
        environment.documentsPath = options.userdata;
        environment.cachePath = options.userdata / "cache";
        environment.resourcesPath = options.userdata / "resources";
        _game.emplace([this, name = options.name] {
            if (!name.empty()) persona().setSocialInfo("fb", {.uid = name, .uname = name});
            tell("open");
        });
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
        for (std::string line; std::getline(wishes, line);) {
            std::istringstream words(line);
            std::string wish, rest;
            std::getline(words >> wish >> std::ws, rest);
            if (wish == "tire") {
                tire();
            } else if (wish == "settle") {
                pelk::start(settle());
            } else if (wish == "visit") {
                pelk::start(visit(rest));
            } else if (wish == "parade") {
                pelk::start(lead());
            } else if (wish == "leave") {
                visits().returnHome();
            } else {
                pelk::start(act(wish, rest));
            }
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
        send(told);
    }

    void send(const pelk::Json& told) const {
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
        if (!_usesHands) getPopupController().pop();
        if (_isSettling) return;
        constexpr int framesToNextSave = 120;
        if (++_frames % framesToNextSave == 0) getSyncController().save();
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
        lineUp();
    }

    static void lineUp() {
        getPlayer().fillStamina();
        tidyLineUp();
        (void)giftFlotilla("bikers_1");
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
        getSyncController().afterSending([&] { isSent = true; });
        for (int frame = 0; !isSent; ++frame) {
            // A save that follows too soon would take the place of one that the server is about to confirm.
            constexpr int framesToAnswer = 1000;
            if (frame % framesToAnswer == 0) getSyncController().save();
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
        beginParade();
        while (parade().flotilla()) co_await pelk::nextFrame();
        endParade();
        visits().returnHome();
        while (!cityLoader().isCityLoaded()) co_await pelk::nextFrame();
        tell("home");
    }

    void beginParade() {
        for (const auto& house : houses()) {
            if (const auto guest = std::dynamic_pointer_cast<GuestBuilding>(house))
                _room.emplace_back(guest, guest->getFun().maximum - guest->getFun().current);
        }
        parade().place();
        parade().start({4, 178}, 1);
    }

    void endParade() {
        tell("paraded");
        _room.clear();
    }

    pelk::Task lead() {
        lineUp();
        beginParade();
        while (parade().flotilla()) co_await pelk::nextFrame();
        constexpr int framesOfItsResult = 120;
        for (int frame = 0; frame < framesOfItsResult; ++frame) {
            getPopupController().pop();
            co_await pelk::nextFrame();
        }
        endParade();
    }

    /// In widening circles, until it fits.
    static pelk::Task carryToSite(pelk::Vec2 middle) {
        constexpr int steps = 400;
        constexpr double turn = 0.2;
        const double widest = middle.y * 0.9;
        pelk::Vec2 finger = middle;
        quarlo::touchInputService().onTouch({pelk::TouchPhase::down, 0, finger});
        for (int step = 1; step <= steps && !getStructureBuyer().canBuild(); ++step) {
            co_await pelk::nextFrame();
            finger =
                middle + pelk::Vec2{std::cos(step * turn), std::sin(step * turn)} * (widest * step / steps);
            quarlo::touchInputService().onTouch({pelk::TouchPhase::move, 0, finger});
        }
        co_await pelk::nextFrame();
        quarlo::touchInputService().onTouch({pelk::TouchPhase::up, 0, finger});
    }

    /// Until the words are well in sight, or the list ends.
    static pelk::Task scrollTo(std::string words, double column) {
        constexpr int mostPulls = 12, steps = 10, still = 20;
        const double height = quarlo::renderService().getWindowSize().height;
        for (int pull = 0; pull < mostPulls; ++pull) {
            const auto found = findWords(words);
            if (found && found->y < height * 0.6) co_return;
            pelk::Vec2 finger{column, height / 2};
            quarlo::touchInputService().onTouch({pelk::TouchPhase::down, 0, finger});
            for (int step = 0; step < steps + still; ++step) {
                co_await pelk::nextFrame();
                if (step < steps) finger.y -= height / 4 / steps;
                quarlo::touchInputService().onTouch({pelk::TouchPhase::move, 0, finger});
            }
            quarlo::touchInputService().onTouch({pelk::TouchPhase::up, 0, finger});
            for (int frame = 0; frame < still; ++frame) co_await pelk::nextFrame();
        }
    }

    pelk::Task act(std::string wish, std::string what) {
        constexpr int patience = 90 * 60, unhurried = 30;
        std::optional<pelk::Vec2> place;
        for (int frame = 0; frame < patience && !(place = find(wish, what)); ++frame)
            co_await pelk::nextFrame();
        for (int frame = 0; frame < unhurried; ++frame) co_await pelk::nextFrame();
        if (place && wish != "read") place = find(wish, what);  // it may have moved
        if (place && wish == "type") _platform.keyboard.typed(what);
        if (place && wish == "place") co_await carryToSite(*place);
        if (place && wish == "scroll") co_await scrollTo(what.substr(what.find(" to ") + 4), place->x);
        const bool isTouch =
            wish == "tap" || wish == "press" || wish == "face" || wish == "home" || wish == "drag";
        if (place && isTouch) {
            constexpr int steps = 10;
            pelk::Vec2 way;
            if (wish == "drag") std::istringstream(what) >> way.x >> way.y;
            quarlo::touchInputService().onTouch({pelk::TouchPhase::down, 0, *place});
            for (int step = 1; step <= steps; ++step) {
                co_await pelk::nextFrame();
                const pelk::Vec2 finger = *place + way * (1.0 * step / steps);
                if (wish == "drag") quarlo::touchInputService().onTouch({pelk::TouchPhase::move, 0, finger});
            }
            quarlo::touchInputService().onTouch({pelk::TouchPhase::up, 0, *place + way});
        }
        for (int frame = 0; frame < unhurried; ++frame) co_await pelk::nextFrame();
        while (gameClient().isLoggedIn() && !outbox().isEmpty()) co_await pelk::nextFrame();
        const pelk::Json told = {{"news", "done"}, {"found", place.has_value()}, {"screen", allWords()}};
        send(told);
    }

    int _line;
    bool _usesHands;  ///< closes windows, too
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
