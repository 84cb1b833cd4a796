#pragma once

#include <string>

union SDL_Event;

namespace pelk {

/// Hands what the operating system reports to input, keyboard, device and renderer.
void report(const SDL_Event& event);
/// A key by its name: for commands, and for the text that is being edited.
void reportKey(const std::string& name, bool down);

}  // namespace pelk
