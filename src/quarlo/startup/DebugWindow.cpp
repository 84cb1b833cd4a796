#include "quarlo/startup/DebugWindow.h"

#include "pelk/Platform.h"
#include "pelk/scene/Painter.h"
#include "quarlo/config/Config.h"
#include "quarlo/device/Host.h"
#include "quarlo/device/System.h"
#include "quarlo/system/FontFactory.h"
#include "quarlo/system/RenderService.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <cmath>
#include <cstdio>

namespace quarlo {
namespace {

constexpr double megabyte = 1048576;
constexpr double fontSize = 20;
constexpr double textSize = 15;

/// 0 where the system doesn't tell.
double usedHeap() {
#ifdef __GLIBC__
    return static_cast<double>(mallinfo2().uordblks);
#else
    return 0;
#endif
}

}  // namespace

DebugWindow::DebugWindow() {
    if (!host().debug) return;

    const pelk::Size screen = system().getScreenSize();
    _text.setFont(fontFactory().getFont(config().fonts["quarlo"], fontSize));
    _text.setTextSize(textSize);
    _text.setRect(pelk::Rect::centered({screen.width / 2, screen.height / 2}));
    _text.setAlignment(pelk::HAlign::left, pelk::VAlign::center);
    _text.setYFlip(true);
    _text.setLoc(-screen.width / 4, 0);
    _text.setPriority(1);

    _backdrop.setDeck(std::make_shared<pelk::CallbackDeck>(_text.getRect(), [this](pelk::Painter& painter) {
        const auto letters = _text.getBounds();
        if (!letters) return;
        // Wider than the text, whose lines change their length all the time.
        const auto [left, bottom, right, top] = *letters;
        painter.fillRect({left, bottom, left + 10 * (right - left), top}, {0.25f, 0, 0, 0.25f});
    }));
    _backdrop.setParent(&_text);
    for (pelk::Prop* prop : {&_backdrop, static_cast<pelk::Prop*>(&_text)}) {
        renderService().getSystemLayer()->insert(*prop);
    }

    updateScreenOutput(1);
    _frameCounter = GameLoop([this](double) { ++_frames; });
    _refresh = GameLoop(1, [this](double seconds) { updateScreenOutput(seconds); }, GameLoop::Catch::whole);
}

void DebugWindow::updateScreenOutput(double seconds) {
    const pelk::Platform& platform = pelk::platform();
    const pelk::FrameStatistics& drawn = platform.renderer.statistics();
    const double textures = static_cast<double>(drawn.textureBytes) / megabyte;
    const double heap = usedHeap() / megabyte;

    char text[256];
    std::snprintf(text, sizeof text,
                  "[Fps: %.0f] [Draw Calls: %d]\n"
                  "Total: %.3f MB: [Texture: %.3f] [Heap: %.3f]\n"
                  "Quads: %d\n"
                  "Elapsed Time: %.0f sec\n",
                  _frames / seconds, drawn.drawCalls, textures + heap, textures, heap, drawn.quads,
                  std::floor(platform.clock.elapsed()));
    _text.setString(text + _custom);
    _frames = 0;
}

}  // namespace quarlo
