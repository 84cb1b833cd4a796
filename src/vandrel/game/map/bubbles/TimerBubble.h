#pragma once

#include "pelk/text/TextBox.h"
#include "vandrel/game/map/bubbles/ProgressOverlay.h"

#include <string>

namespace vandrel {

/// A bar with the time that is left. Its owner sets both, and ends it.
class TimerBubble : public ProgressOverlay {
public:
    /// At 0 the bar is hidden.
    void setProgress(double progress) override;
    void setTime(const std::string& text) { _time.setString(text); }
    [[nodiscard]] const std::string& getTime() const { return _time.getString(); }

    void show();
    void hide();
    void setPriority(double priority) override;
    void destroy() override;

protected:
    TimerBubble(std::shared_ptr<pelk::Layer> layer, GameObject& owner, const Look& look, double timeHeight);

private:
    void refresh();

    pelk::TextBox _time;
    bool _isShown = false;
};

/// Over a structure that is being built or upgraded.
class ConstructionTimerBubble : public TimerBubble {
public:
    static constexpr const char* ID = "construction_timer_bubble";

    ConstructionTimerBubble(std::shared_ptr<pelk::Layer> layer, GameObject& structure);
};

/// Over roadworks, until they are gone.
class RoadworksTimerBubble : public TimerBubble {
public:
    static constexpr const char* ID = "roadworks_timer_bubble";

    RoadworksTimerBubble(std::shared_ptr<pelk::Layer> layer, GameObject& roadworks);
};

}  // namespace vandrel
