#pragma once

#include "quarlo/nui/panels/Panel.h"

#include <cstddef>
#include <deque>
#include <memory>

namespace quarlo::nui {

/// Its content follows the finger, glides on when that is lifted, and comes back from beyond its ends. As a
/// rule it clips, has a size, and holds one panel. A finger that goes far takes its touch back from the panel
/// on which it landed.
class Scroll : public Panel {
public:
    static constexpr const char* kClassName = "quarlo.nui.panels.Scroll";
    static constexpr std::size_t SAMPLES = 10;
    static constexpr double SAMPLE_TIME_THRESHOLD = 0.1, DRAG = 0.9, BOUNCEBACK = 10, MOVE_CANCEL = 10;

    struct Settings {
        Direction direction = Direction::Horizontal;
        /// What is left of the glide's speed after each frame.
        double drag = DRAG;
        /// Moves of the finger that tell its speed, and how old they may be, in seconds.
        std::size_t scrollsamplecount = SAMPLES;
        double scrollsampletime = SAMPLE_TIME_THRESHOLD;
        /// How fast the content comes back: this part of the way a second.
        double bounceback = BOUNCEBACK;
        /// So far the finger may go from where it landed before its panel loses the touch.
        double movecancel = MOVE_CANCEL;
        /// The panel keeps the touch: a scroll in a scroll moves along with it.
        bool noscrollcancel = false;
        bool anchor = false;
    };
    Scroll(Body body, const std::string& scaler, const Settings& settings);

    /// Brings a point of the content, counted from its upper left corner with y downwards, to the middle, as
    /// far as the ends allow.
    Scroll& scrollTo(pelk::Vec2 point, double seconds = 0);
    /// Pins the content. Taps still reach it.
    Scroll& setAnchor(bool anchor) {
        _anchor = anchor;
        return *this;
    }
    [[nodiscard]] bool isAnchored() const { return _anchor; }
    /// How far the content was moved from where its layout puts it.
    [[nodiscard]] pelk::Vec2 getOffset() const { return _content.getLoc(); }

    void update(double seconds) override;
    bool onTouchEnter(const std::shared_ptr<Touch>& touch) override;
    bool onTouchMove(const std::shared_ptr<Touch>& touch) override;
    bool onTouchCancel(const std::shared_ptr<Touch>& touch) override;
    bool onTouchRelease(const std::shared_ptr<Touch>& touch) override;

private:
    struct Sample {
        pelk::Vec2 step;
        double time;
    };

    [[nodiscard]] pelk::Node& childrenParent() override { return _content; }
    [[nodiscard]] Panel* findTouchable(const Touch& touch) override;
    /// The offsets between which the content may rest.
    [[nodiscard]] pelk::Rect getBounds() const;
    [[nodiscard]] pelk::Vec2 filtered(pelk::Vec2 value, pelk::Vec2 otherwise) const;
    [[nodiscard]] pelk::Vec2 calculateVelocity() const;
    void adjustVelocity();
    void adjustOutOfBounds(double seconds);
    void letGo();

    Settings _settings;
    bool _anchor;
    pelk::Node _content;
    pelk::Move _seeking;

    bool _scrolling = false;      // a finger is down
    double _timeAccumulator = 0;  // since it came down
    std::deque<Sample> _samples;  // the newest first
    pelk::Vec2 _velocity;         // a frame
    pelk::Vec2 _last;             // where the finger was
    pelk::Vec2 _fullTouchOffset;  // how far the touch has moved the content
    std::weak_ptr<Panel> _scrollSelected;
};

}  // namespace quarlo::nui
