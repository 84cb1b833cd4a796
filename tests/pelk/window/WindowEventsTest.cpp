#include "pelk/window/WindowEvents.h"

#include "pelk/Platform.h"
#include "support/Stage.h"

#include <gtest/gtest.h>

#include <SDL.h>

#include <csignal>
#include <functional>
#include <iterator>
#include <sstream>

using namespace pelk;

namespace {

SDL_Event mouseMove(int x, int y) {
    SDL_Event event{.type = SDL_MOUSEMOTION};
    event.motion.x = x;
    event.motion.y = y;
    return event;
}

SDL_Event mouseButton(Uint32 type, Uint8 button) {
    SDL_Event event{.type = type};
    event.button.button = button;
    return event;
}

SDL_Event finger(Uint32 type, float x, float y) {
    SDL_Event event{.type = type};
    event.tfinger.fingerId = 3;
    event.tfinger.x = x;
    event.tfinger.y = y;
    return event;
}

SDL_Event key(Uint32 type, SDL_Keycode code) {
    SDL_Event event{.type = type};
    event.key.keysym.sym = code;
    return event;
}

SDL_Event app(Uint32 type) { return {.type = type}; }

SDL_Event window(Uint8 what) {
    SDL_Event event{.type = SDL_WINDOWEVENT};
    event.window.event = what;
    return event;
}

bool isPhone = false;

}  // namespace

/// Takes the place of SDL's own: no phone runs these tests.
extern "C" SDL_bool SDL_HasScreenKeyboardSupport() { return isPhone ? SDL_TRUE : SDL_FALSE; }

TEST(WindowEvents, OnAPhoneLettersComeWhileATextFieldIsOpen) {
    Stage stage;
    Keyboard& keyboard = stage.platform.keyboard;
    const auto type = [&] { keyboard.start({}, {}); };
    struct Step {
        const char* name;
        std::function<void()> happen;
        bool isShown;
    };
    const Step steps[] = {
        {"nothing is typed", [] {}, false},
        {"a tap on a field", type, true},
        {"a tap on the next one", type, true},
        {"the player puts the keyboard away", [] { SDL_StopTextInput(); }, false},
        {"a tap on the field again", type, true},
        {"the field closes", [&] { keyboard.stop(); }, false},
    };
    isPhone = true;
    SDL_StopTextInput();
    const Step* step = std::begin(steps);
    step->happen();
    (void)stage.window.run([&] {
        EXPECT_EQ(SDL_IsTextInputActive() == SDL_TRUE, step->isShown) << step->name;
        EXPECT_EQ(keyboard.isOpen(), step->isShown) << step->name;
        ++step == std::end(steps) ? stage.window.quit() : step->happen();
    });
    isPhone = false;
    SDL_StartTextInput();
}

TEST(WindowEvents, TheGamePausesBeforeItsWindowOrItsTerminalCloses) {
    Stage stage;
    int pauses = 0;
    stage.platform.device.onPause = [&] {
        ++pauses;
        (void)std::raise(SIGPIPE);  // nobody reads the log any more
    };
    SDL_Event closed{.type = SDL_QUIT};
    SDL_PushEvent(&closed);
    EXPECT_TRUE(stage.window.run());
    EXPECT_EQ(pauses, 1);
    (void)std::raise(SIGHUP);
    EXPECT_TRUE(stage.window.run());
    EXPECT_EQ(pauses, 2);
}

TEST(WindowEvents, ReachTheGameAsItKnowsThem) {
    struct Case {
        const char* name;
        bool isPhone;
        std::vector<SDL_Event> events;
        const char* heard;
    };
    const Case cases[] = {
        {"a click",
         false,
         {mouseMove(3, 4), mouseButton(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT),
          mouseButton(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT)},
         "at 3,4 pressed lifted "},
        {"other buttons do nothing", false, {mouseButton(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT)}, ""},
        {"fingers come as parts of the window",
         true,
         {finger(SDL_FINGERDOWN, 0.5f, 0.25f), finger(SDL_FINGERMOTION, 1, 1), finger(SDL_FINGERUP, 1, 1)},
         "finger3:0 100,25 finger3:1 200,100 finger3:2 200,100 "},
        {"fingers on a desktop also come as a mouse", false, {finger(SDL_FINGERDOWN, 0.5f, 0.5f)}, ""},
        {"a held key repeats",
         false,
         {key(SDL_KEYDOWN, SDLK_z), key(SDL_KEYDOWN, SDLK_z), key(SDL_KEYUP, SDLK_z)},
         "+z -z "},
        {"named keys", false, {key(SDL_KEYDOWN, SDLK_TAB), key(SDL_KEYDOWN, SDLK_AC_BACK)}, "+tab +back "},
        {"another window comes to the front",
         false,
         {window(SDL_WINDOWEVENT_FOCUS_GAINED), window(SDL_WINDOWEVENT_FOCUS_LOST)},
         "lost "},
        {"the phone's life",
         true,
         {app(SDL_APP_WILLENTERBACKGROUND), app(SDL_APP_DIDENTERFOREGROUND), app(SDL_APP_LOWMEMORY)},
         "pause resume memory "},
    };
    for (const Case& c : cases) {
        Platform platform;
        platform.device.screen = {200, 100};
        platform.input.setHasPointer(!c.isPhone);
        std::ostringstream heard;
        platform.input.onPointerMove = [&](Vec2 p) { heard << "at " << p.x << ',' << p.y << ' '; };
        platform.input.onPointerButton = [&](bool down) { heard << (down ? "pressed " : "lifted "); };
        platform.input.onTouch = [&](const TouchEvent& touch) {
            heard << "finger" << touch.finger << ':' << static_cast<int>(touch.phase) << ' '
                  << touch.position.x << ',' << touch.position.y << ' ';
        };
        platform.input.onFingersLost = [&] { heard << "lost "; };
        platform.input.onKey = [&](const std::string& name, bool down) {
            heard << (down ? '+' : '-') << name << ' ';
        };
        platform.device.onPause = [&] { heard << "pause "; };
        platform.device.onResume = [&] { heard << "resume "; };
        platform.device.onMemoryWarning = [&] { heard << "memory "; };
        for (const SDL_Event& event : c.events) report(event);
        EXPECT_EQ(heard.str(), c.heard) << c.name;
    }
}
