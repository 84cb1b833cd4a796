#pragma once

#include "pelk/base/GameThread.h"
#include "pelk/device/Device.h"
#include "pelk/files/FileWorker.h"
#include "pelk/input/Input.h"
#include "pelk/net/Http.h"
#include "pelk/outside/Outside.h"
#include "pelk/scene/Renderer.h"
#include "pelk/sound/Mixer.h"
#include "pelk/time/Clock.h"
#include "pelk/time/Move.h"
#include "pelk/time/Task.h"
#include "pelk/time/Timer.h"

namespace pelk {

/// Everything that runs the frames. One exists at a time: made by main, and afresh by every test that needs
/// one.
class Platform {
public:
    Platform();
    ~Platform();

    Device device;
    Clock clock;
    GameThread gameThread;
    FileWorker fileWriter{gameThread};
    /// Unpacks pictures; a save never waits for them.
    FileWorker pictureReader{gameThread, 2};
    /// Unpacks downloaded packs, which takes long.
    FileWorker packReader{gameThread};
    Input input;
    Keyboard keyboard;
    Scheduler tasks;
    Timers timers;
    Moves moves;
    Http http{gameThread};
    Mixer mixer{gameThread};
    Renderer renderer;
    Outside outside;

    /// One frame without drawing: what workers left, tasks, timers, moves. Input is reported before it.
    void step(double seconds);

    /// The last of a frame before it is drawn: for what follows all that moves.
    std::function<void(double seconds)> beforeDrawing;
};

/// The platform that exists. Its parts know nothing of it: what one needs of another it asks for by the
/// accessor in that one's header, as in `clock().elapsed()`.
[[nodiscard]] Platform& platform();

}  // namespace pelk
