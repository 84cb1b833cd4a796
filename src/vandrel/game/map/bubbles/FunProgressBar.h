#pragma once

#include "vandrel/game/map/FunCircle.h"
#include "vandrel/game/map/bubbles/ProgressOverlay.h"
#include "vandrel/game/map/bubbles/ZoomFade.h"

namespace vandrel {

/// The small meter over a building that gathers fun, with a glow that gives the ground some of its colours
/// back. Its building places it, and ends it.
class FunProgressBar : public ProgressOverlay {
public:
    static constexpr const char* ID = "fun_progress_bar";

    FunProgressBar(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
                   int verticalSize);

    /// From now on it fades with the zoom.
    void show();
    /// An empty or full one can't be seen: the upgrade's bubble takes the place of a full one.
    void setProgress(double progress) override;
    void setPriority(double priority) override;
    void update(double seconds) override;
    void destroy() override;

private:
    FunCircle _glow;
    ZoomFade _fade;
};

}  // namespace vandrel
