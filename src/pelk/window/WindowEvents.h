#pragma once

union SDL_Event;

namespace pelk {

/// Hands what the operating system reports to input, keyboard, device and renderer.
void report(const SDL_Event& event);

}  // namespace pelk
