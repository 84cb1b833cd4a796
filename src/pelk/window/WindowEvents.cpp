/*
 * Turns SDL's events into calls on the platform's input, keyboard, device and renderer. `report`
 * chooses by event type; keys go on through `reportKey`, fingers through `reportFinger`, and the
 * game's own listeners are reached through `call`, which skips those that are not set. Nothing is
 * kept here: the state lives in the objects behind `platform()`.
 */
#include "pelk/window/WindowEvents.h"

#include "pelk/Platform.h"
#include "pelk/base/guard.h"

#include <SDL.h>

#include <algorithm>
#include <cctype>

namespace pelk {
namespace {

std::string nameOf(SDL_Keycode code) {
    if (code == SDLK_AC_BACK) return "back";
    // SDL writes "Keypad Enter" where `reportKey` compares with "keypad enter", hence the lower
    // case.
    std::string name = SDL_GetKeyName(code);
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    return name;
}

void reportFinger(const SDL_TouchFingerEvent& event) {
    Input& input = platform().input;
    if (input.hasPointer()) return;  // the mouse events that SDL makes of them serve the desktop
    const TouchPhase phase = event.type == SDL_FINGERDOWN ? TouchPhase::down
                             : event.type == SDL_FINGERUP ? TouchPhase::up
                                                          : TouchPhase::move;
    // SDL gives the place of a finger as a fraction of the window: 0.5 on a screen 1136 wide
    // becomes 568.
    const Size screen = platform().device.screen;
    input.touch(
        {phase, static_cast<int>(event.fingerId), {event.x * screen.width, event.y * screen.height}, 1});
}

void call(const std::function<void()>& listener) {
    if (listener) guarded(listener);
}

}  // namespace

void reportPause() {
    // The listener goes first, so that `finish` also covers the files that it hands over.
    call(platform().device.onPause);
    platform().fileWriter.finish();
}

void reportSleep() {
    reportPause();
    call(platform().device.onResume);
}

void reportKey(const std::string& name, bool down) {
    Keyboard& keyboard = platform().keyboard;
    // Only presses are held back. The release of a letter still goes on to input, so a key that
    // was pressed before the keyboard opened is reported as released, too.
    if (down && keyboard.isOpen()) {
        if (name == "backspace") keyboard.erased();
        if (name == "return" || name == "keypad enter") keyboard.returned();
        // Letters that are typed into a text are no commands.
        if (name.size() == 1) return;
    }
    if (down && name == "back") call(platform().device.onBackButton);
    platform().input.key(name, down);
}

void report(const SDL_Event& event) {
    Platform& to = platform();
    switch (event.type) {
        case SDL_MOUSEMOTION:
            to.input.pointerMoved({static_cast<double>(event.motion.x), static_cast<double>(event.motion.y)});
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                to.input.pointerButton(event.type == SDL_MOUSEBUTTONDOWN);
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            reportFinger(event.tfinger);
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            reportKey(nameOf(event.key.keysym.sym), event.type == SDL_KEYDOWN);
            break;
        case SDL_TEXTINPUT:
            to.keyboard.typed(event.text.text);
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) to.input.fingersLost();
            break;
        case SDL_APP_WILLENTERBACKGROUND:
            reportPause();
            break;
        case SDL_APP_DIDENTERFOREGROUND:
            // The pause was reported on the way to the background, so only the resume is due;
            // `reportSleep` would pause a second time.
            call(to.device.onResume);
            break;
        case SDL_APP_LOWMEMORY:
            call(to.device.onMemoryWarning);
            break;
        case SDL_RENDER_DEVICE_RESET:
            to.renderer.contextRestored();
            break;
        default:
            break;
    }
}

}  // namespace pelk
