// What the market costs while it opens, changes its shelf and glides.
#include "allocations.h"
#include "fullCity.h"
#include "game.h"

#include "pelk/scene/Painter.h"
#include "pelk/window/Window.h"
#include "quarlo/achievements/AchievementService.h"
#include "quarlo/rig/SkeletonFiles.h"
#include "quarlo/startup/Framework.h"
#include "quarlo/touches/TouchInputService.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/ui/CityScreens.h"
#include "vandrel/ui/UIController.h"

#include <algorithm>
#include <cstdio>

namespace {

using quarlo::Touch;

constexpr double frameSeconds = 1.0 / 60;
constexpr pelk::Vec2 hammer{58, 580}, closeButton{35, 604}, cards{900, 480};
constexpr struct {
    const char* name;
    pelk::Vec2 place;
} tabs[] = {{"decorations", {505, 340}},
            {"stands", {380, 345}},
            {"greenhouse", {630, 345}},
            {"currency", {755, 345}}};

/// Somebody before the HUD. The rasteriser's work is left out: it is up to the graphics device.
struct Visitor {
    pelk::Platform& platform;
    quarlo::LayerList layers;
    pelk::Painter painter{};

    void frame() {
        platform.step(frameSeconds);
        painter.begin(screen);
        for (const auto& layer : layers) painter.drawLayer(*layer);
    }
    void touch(Touch::Type phase, pelk::Vec2 place) {
        quarlo::touchInputService().onTouch({.phase = phase, .finger = 0, .position = place});
    }
    /// The work of the longest frame from the tap until all has come to rest.
    double tap(pelk::Vec2 place) {
        double longest = 0;
        for (const Touch::Type phase : {Touch::Type::down, Touch::Type::up}) {
            longest = std::max(longest, workMilliseconds([&] {
                                   touch(phase, place);
                                   frame();
                               }));
        }
        for (int i = 0; i < 60; ++i) longest = std::max(longest, workMilliseconds([&] { frame(); }));
        return longest;
    }
    /// Throws the cards and tells of each frame until they rest.
    template <class Frame>
    void fling(double way, Frame measured) {
        constexpr int steps = 8;
        touch(Touch::Type::down, cards);
        for (int i = 1; i <= steps; ++i) {
            touch(Touch::Type::move, {cards.x - way * i / steps, cards.y});
            measured([&] { frame(); });
        }
        touch(Touch::Type::up, {cards.x - way, cards.y});
        for (int i = 0; i < 90; ++i) measured([&] { frame(); });
    }
};

}  // namespace

int main() {
    pelk::Platform platform;
    const pelk::Window window({.size = screen});
    quarlo::Framework framework;
    const auto game = openGame();
    // As the game does while it loads.
    quarlo::skeletonFiles().readAhead(game->tables.assets.skeletonFolders);
    platform.pictureReader.finish();
    // The server sells these.
    for (const char* texture : {"coins_purse", "coins_sack", "coins_vault", "coins_purse", "coins_sack"}) {
        game->tables.shops.packs.push_back({.id = texture,
                                            .type = vandrel::PackType::coins,
                                            .texture = texture,
                                            .price = 10,
                                            .amount = 5000,
                                            .enabled = true});
    }
    quarlo::AchievementService quests;
    vandrel::UIController ui;
    ui.showHud();
    ui.getHudController().show();
    const vandrel::CityScreens screens(ui.getHudController().getLayer());
    for (const auto& [name, value] : vandrel::Player::FINAL_PERMANENT_TRIGGERS())
        vandrel::getPlayer().setPermanentTrigger(name, value);
    quarlo::renderService().setLayers(ui.getLayers());
    quarlo::renderService().hideLoadingScreen();
    quarlo::touchInputService().addTouchReceiver(ui);
    game->gameController.startUpdates();

    Visitor visitor{platform, ui.getLayers()};
    for (int i = 0; i < 60; ++i) visitor.frame();
    const double first = visitor.tap(hammer);
    std::printf("market_first_open_longest_frame_ms %.1f ms\n", first);
    for (const auto& tab : tabs) {
        if (&tab == &tabs[0]) continue;
        std::printf("market_%s_first_longest_frame_ms %.1f ms\n", tab.name, visitor.tap(tab.place));
    }
    visitor.tap(closeButton);

    for (const auto& tab : tabs) {
        std::vector<double> openings, changes;
        for (int i = 0; i < 9; ++i) {
            openings.push_back(visitor.tap(hammer));
            const auto& other = tabs[&tab == &tabs[0] ? 1 : 0];
            visitor.tap(other.place);
            changes.push_back(visitor.tap(tab.place));
            visitor.tap(closeButton);
        }
        if (&tab == &tabs[0]) std::printf("market_open_longest_frame_ms %.2f ms\n", medianOf(openings));
        std::printf("market_%s_longest_frame_ms %.2f ms\n", tab.name, medianOf(changes));
    }

    // All cards have been seen once.
    visitor.tap(hammer);
    const auto look = [](const auto& frame) { frame(); };
    for (int i = 0; i < 12; ++i) visitor.fling(700, look);
    for (int i = 0; i < 12; ++i) visitor.fling(-700, look);
    double longest = 0;
    std::size_t asked = 0, frames = 0;
    for (const double way : {700.0, 700.0, 700.0, -700.0, -700.0, -700.0}) {
        visitor.fling(way, [&](const auto& frame) {
            const std::size_t before = allocations;
            longest = std::max(longest, milliseconds(frame));
            asked += allocations - before;
            ++frames;
        });
    }
    std::printf("market_glide_longest_frame_ms %.2f ms\n", longest);
    std::printf("market_glide_allocations %zu count\n", asked);
    // The bar above counts coins and stamina once a second, whatever the cards do.
    const std::size_t before = allocations;
    for (std::size_t i = 0; i < frames; ++i) visitor.frame();
    std::printf("market_still_allocations %zu count\n", allocations - before);
    game->gameController.stopUpdates();
}
