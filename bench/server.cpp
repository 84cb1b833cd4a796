// What the game server costs the player of a large city. Started by server.mjs, which brings the server's
// address.
#include "frame.h"
#include "fullCity.h"
#include "game.h"

#include "pelk/Platform.h"
#include "pelk/window/Window.h"
#include "quarlo/startup/Framework.h"
#include "vandrel/game/AppLife.h"
#include "vandrel/game/online/ServerEvents.h"

#include <algorithm>
#include <cstdio>

namespace {

constexpr std::size_t stateSize = 3'000'000;
constexpr quarlo::FileOptions saveOptions{.checksum = true, .base64 = true};

/// Houses of a version that this one doesn't know, which the game keeps: as many as make the save that large.
void enlargeSave() {
    const char* const file = "user_data.json";
    using quarlo::PathType;
    pelk::Json state =
        pelk::parseJson(quarlo::fileHandler().readFile(file, PathType::documents, saveOptions).value())
            .value();
    const pelk::Json houses = state["gameController"]["mapobjects"];
    const std::size_t sizeOfAll = houses.dump().size() * 4 / 3;
    pelk::Json& more = state["islands"] = pelk::Json::array();
    for (std::size_t size = state.dump().size() * 4 / 3; size < stateSize; size += sizeOfAll) {
        more.push_back(houses);
    }
    (void)quarlo::fileHandler().writeFile(file, state.dump(), PathType::documents, saveOptions);
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        std::fputs("./measure server starts this program with the address of a game server.\n", stderr);
        return 2;
    }
    pelk::Platform platform;
    const auto step = [&] { platform.step(frameSeconds); };
    const pelk::Window window({.size = screen});
    quarlo::Framework framework;
    const auto opened = openGame();
    const TemporaryUserdata userdata("server");
    quarlo::config().game.documentsPath = userdata.folder();
    quarlo::config().game.server.url = arguments[1];

    vandrel::SyncController& sync = vandrel::getSyncController();
    int pushes = 0;
    vandrel::gameClient().on(vandrel::ServerEvents::STATE_PUSHED, [&](const auto&) { ++pushes; });
    const auto isOpen = [&] {
        return vandrel::cityLoader().isCityLoaded() && vandrel::gameController().isRunning();
    };
    vandrel::appLife().start(vandrel::AppLife::Ready::yes);
    playUntil(step, isOpen);
    fillCity(1000);
    sync.save();
    platform.fileWriter.finish();
    enlargeSave();
    vandrel::cityLoader().reload();
    playUntil(step, [&] { return isOpen() && pushes > 0; });

    // What the same city takes while nothing is sent; the rest is the server's.
    int frames = 0;
    const double usual = playUntil(step, [&] { return ++frames > 120; });
    double longest = 0;
    for (int i = 0; i < 10; ++i) {
        const int before = pushes;
        sync.save();
        longest = std::max(longest, playUntil(step, [&] { return pushes > before; }));
    }
    std::vector<double> logins;
    for (int i = 0; i < 9; ++i) {
        vandrel::gameClient().disconnect();
        vandrel::appLife().stop();
        logins.push_back(milliseconds([&] {
            vandrel::appLife().start();
            playUntil(step, isOpen);
        }));
    }
    const std::string save = quarlo::fileHandler()
                                 .readFile("user_data.json", quarlo::PathType::documents, {.checksum = true})
                                 .value();
    std::printf("server_state_mb %.1f MB\n", static_cast<double>(save.size()) / 1e6);
    std::printf("server_login_ms %.0f ms\n", medianOf(std::move(logins)));
    std::printf("server_longest_frame_while_sending_ms %.1f ms\n", longest);
    std::printf("server_longest_frame_otherwise_ms %.1f ms\n", usual);
    platform.fileWriter.finish();
}
