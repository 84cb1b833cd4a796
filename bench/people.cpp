// What it costs to dress the player's figure, and to draw its picture anew.
#include "closeScreens.h"
#include "playedGame.h"

#include "quarlo/events/Events.h"
#include "quarlo/touches/TouchInputService.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/ui/avatar/CharacterDesignerPopup.h"
#include "vandrel/ui/base/Screen.h"
#include "vandrel/ui/base/popupPlace.h"

#include <algorithm>
#include <cstdio>

namespace {

using Phase = pelk::TouchPhase;

/// The longest frame of what is done meanwhile.
class Longest {
public:
    explicit Longest(Frame& frame) : _frame(frame) {}

    void frames(int count) {
        for (int i = 0; i < count; ++i)
            _longest = std::max(_longest, workMilliseconds([this] { _frame.whole(); }));
    }
    void touch(Phase phase, pelk::Vec2 place) {
        const quarlo::UIPosition position = vandrel::popupPlace(place.x, place.y);
        const pelk::Vec2 pixel{position.x.resolve(0, 0), position.y.resolve(0, 0)};
        _longest = std::max(
            _longest, workMilliseconds([&] {
                quarlo::touchInputService().onTouch({.phase = phase, .finger = 0, .position = pixel});
                _frame.whole();
            }));
    }
    void tap(pelk::Vec2 place) {
        touch(Phase::down, place);
        touch(Phase::up, place);
        frames(3);
    }
    void flickUp(pelk::Vec2 place) {
        touch(Phase::down, place);
        for (int i = 1; i <= 8; ++i) touch(Phase::move, place + pelk::Vec2{0, 30.0 * i});
        touch(Phase::up, place + pelk::Vec2{0, 240});
        frames(20);
    }
    [[nodiscard]] double get() const { return _longest; }

private:
    Frame& _frame;
    double _longest = 0;
};

bool openDesigner(Frame& frame) {
    bool isReady = false;
    quarlo::events().listen({vandrel::GameEvents::OpenedCharacterDesigner}, [&](const quarlo::Event&) {
        isReady = true;
        return quarlo::Events::Then::stop;
    });
    vandrel::Screen::open<vandrel::CharacterDesignerPopup>();
    // The pictures are read beside the game, which takes its time.
    int frames = 0;
    playUntil([&] { frame.whole(); }, [&] { return isReady || ++frames > 600; });
    return isReady;
}

double longestWhileDressing(Frame& frame) {
    Longest longest(frame);
    constexpr pelk::Vec2 groups[] = {{-614, 152}, {-480, 152}, {-346, 152}};
    for (const pelk::Vec2 group : groups) {
        longest.tap(group);
        for (int tab = 0; tab < 4; ++tab) {
            longest.tap({-480, 38.0 - 74 * tab});
            for (int row = 0; row < 2; ++row) {
                for (int column = 0; column < 4; ++column) longest.tap({187.0 + 138 * column, 194.0});
                longest.flickUp({394, -60});
            }
            longest.tap({156 + 68 * 3, -248});
        }
    }
    return longest.get();
}

}  // namespace

int main() {
    enterRunFolder();
    PlayedGame game("people");
    Frame frame(game.platform);
    vandrel::getPlayer().setPermanentTrigger(vandrel::PermanentTriggers::SHOW_BOOK_BTN);
    for (int i = 0; i < 300; ++i) frame.whole();
    closeScreens();

    for (const char* time : {"first_", ""}) {
        bool isReady = false;
        const double opening = workMilliseconds([&] { isReady = openDesigner(frame); });
        if (!isReady) return std::fprintf(stderr, "The clothes never came.\n"), 1;
        std::printf("people_designer_%sopen_ms %.1f ms\n", time, opening);
        std::printf("people_clothes_%slongest_frame_ms %.1f ms\n", time, longestWhileDressing(frame));
        closeScreens();
        quarlo::events().fire(vandrel::GameEvents::ClosedCharacterDesigner);
        Longest redrawing(frame);
        redrawing.frames(60);
        std::printf("people_picture_%slongest_frame_ms %.1f ms\n", time, redrawing.get());
    }
}
