#pragma once

#include <functional>

namespace pelk {

/// A second graphics context that shares its textures with the window's. With it another thread sends large
/// pictures to the device, which takes milliseconds, while the game goes on drawing. Some devices have none.
namespace sideContext {

/// Makes a context beside the one that is current here.
void make();
/// Waits for the work that uses it.
void end();
/// Runs `work` with it on the calling thread, and waits until the device has done all of it. false, and
/// nothing is done, where there is none.
[[nodiscard]] bool use(const std::function<void()>& work);

}  // namespace sideContext
}  // namespace pelk
