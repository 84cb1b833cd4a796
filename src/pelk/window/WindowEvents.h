#pragma once

#include <string>

union SDL_Event;

namespace pelk {

/// Hands what the operating system reports to input, keyboard, device and renderer.
void report(const SDL_Event& event);
/// A key by its name: for commands, and for the text that is being edited.
void reportKey(const std::string& name, bool down);

/// The game is about to sleep or to end. What it saves now is on the disk when this returns: the system may
/// end a sleeping app without another word.
void reportPause();

/// The game has just woken up, and nobody had told it that it would sleep.
void reportSleep();

}  // namespace pelk
