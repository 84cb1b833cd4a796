#include "pelk/Platform.h"

#include "pelk/base/guard.h"

#include <cassert>

namespace pelk {
namespace {

Platform* current = nullptr;

}  // namespace

Platform::Platform() : outside(desktopOutside()) {
    assert(!current);
    current = this;
}

Platform::~Platform() {
    // What still runs may look at services that die with this object.
    tasks.stopAll();
    timers.stopAll();
    moves.stopAll();
    current = nullptr;
}

void Platform::step(double seconds) {
    clock.advance(seconds);
    gameThread.run();
    tasks.step();
    timers.step(seconds);
    moves.step(seconds);
    mixer.pass(seconds);
    if (beforeDrawing) guarded([&] { beforeDrawing(seconds); });
    input.endFrame();
}

Platform& platform() {
    assert(current);
    return *current;
}

GameThread& gameThread() { return platform().gameThread; }
Clock& clock() { return platform().clock; }
FileWorker& pictureReader() { return platform().pictureReader; }
Moves& moves() { return platform().moves; }
Mixer& mixer() { return platform().mixer; }

TaskHandle start(Task task) { return platform().tasks.start(std::move(task)); }
TimerHandle performAfterDelay(double seconds, std::function<void()> onEnd) {
    return platform().timers.start(seconds, Repeat::once, std::move(onEnd));
}
TimerHandle every(double seconds, std::function<void()> onEnd) {
    return platform().timers.start(seconds, Repeat::forever, std::move(onEnd));
}

}  // namespace pelk
