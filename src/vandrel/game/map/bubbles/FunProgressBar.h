#pragma once

#include "vandrel/game/map/FunCircle.h"
#include "vandrel/game/map/bubbles/ZoomFade.h"

#include <memory>

namespace vandrel {

/// The fun of a building that can grow: a heart balloon tied to its roof. Fun rises in the glass, and the
/// balloon grows with it. It shows where fun has just come in, and to who comes near; a glow gives the ground
/// some of its colours back. Its building places it, and ends it.
class FunProgressBar : public quarlo::GameObject, public std::enable_shared_from_this<FunProgressBar> {
public:
    static constexpr const char* ID = "fun_progress_bar";
    static constexpr double NEWS_SECONDS = 3;  ///< for which it shows from afar after a gain
    static constexpr double BURST_SECONDS = 0.2;

    FunProgressBar(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
                   int verticalSize);

    /// From now on it follows the camera.
    void show();
    /// From 0 to 1. An empty one can't be seen; a full one bursts, and the upgrade's sign takes its place.
    void setProgress(double progress);
    /// Fun has just come in: the balloon swells for a moment, and shows from afar for a while.
    void pump();
    /// It leans aside while another sign stands on the roof.
    void makeRoomForSign(bool hasSign);
    void setPriority(double priority) override;
    void update(double seconds) override;
    void destroy() override;

protected:
    [[nodiscard]] pelk::Node& layerParent() override { return _balloon; }

private:
    pelk::Node _balloon;  ///< where its string is tied: it grows from there
    std::shared_ptr<pelk::ScissorRect> _filled = std::make_shared<pelk::ScissorRect>();
    FunCircle _glow;
    double _glowing = 0;
    ZoomFade _fade;
    double _progress = 0;
    double _news = 0;   ///< seconds for which a gain still shows
    double _burst = 0;  ///< from 0 to 1
};

}  // namespace vandrel
