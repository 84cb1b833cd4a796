/*
 * Moves a content node beneath a fixed panel by finger, glide or request. Touches record a short
 * history of steps; when the finger goes, the history becomes a velocity, which `update` spends
 * frame by frame while it also pulls the content back inside its bounds. The panel under the
 * finger gets the same touch through a weak pointer until the scroll takes it away. Locations are
 * centres, and y grows upwards.
 */
#include "quarlo/nui/panels/Scroll.h"

#include "quarlo/nui/Extent.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

namespace quarlo::nui {
namespace {

/// Below so many pixels a frame nobody sees it glide.
constexpr double slowest = 0.1;

/// Adds a step that took so long. A finger that turns begins anew.
void addStep(double& sum, double step, double seconds) {
    if (sum * step < 0) sum = 0;
    sum += step * seconds;
}

}  // namespace

Scroll::Scroll(Body body, const std::string& scaler, const Settings& settings)
    : Panel(std::move(body)), _settings(settings), _anchor(settings.anchor) {
    _settings.movecancel *= factorOf(scaler);
    // Children hang on this node through `childrenParent`, so moving it moves them while the
    // scroll's own node stays where it is.
    _content.setParent(&getNode());
}

pelk::Vec2 Scroll::filtered(pelk::Vec2 value, pelk::Vec2 otherwise) const {
    return {has(_settings.direction, Direction::Horizontal) ? value.x : otherwise.x,
            has(_settings.direction, Direction::Vertical) ? value.y : otherwise.y};
}

// Where the content may be

pelk::Rect Scroll::getBounds() const {
    constexpr double far = std::numeric_limits<double>::max();
    pelk::Vec2 corner{far, -far};  // the content's upper left one
    for (const Child& child : getChildren()) {
        corner = {std::min(corner.x, child->getLoc().x - child->getSize().width / 2),
                  std::max(corner.y, child->getLoc().y + child->getSize().height / 2)};
    }
    const pelk::Size view = getSize(), given = getOwnSize(), content = getContentSize();
    pelk::Rect bounds;  // none: what fits rests where its layout puts it
    if (content.width > given.width) {
        // At xMax the left edges of content and view meet, at xMin the right ones. A view 400 wide
        // and a content 1000 wide with its corner at -500 give 300 and -300.
        bounds.xMax = -view.width / 2 - corner.x;
        bounds.xMin = bounds.xMax + view.width - content.width;
    }
    if (content.height > given.height) {
        bounds.yMin = view.height / 2 - corner.y;
        bounds.yMax = bounds.yMin + content.height - view.height;
    }
    return bounds;
}

Scroll& Scroll::scrollTo(pelk::Vec2 point, double seconds) {
    const pelk::Rect bounds = getBounds();
    const pelk::Size view = getSize();
    // With xMax 300 and a view 400 wide, x 500 gives 300 - 500 + 200 = 0, while x 0 gives 500,
    // which the clamp cuts to 300. An axis that may not scroll keeps its offset.
    const pelk::Vec2 target =
        filtered({std::clamp(bounds.xMax - point.x + view.width / 2, bounds.xMin, bounds.xMax),
                  std::clamp(bounds.yMin + point.y - view.height / 2, bounds.yMin, bounds.yMax)},
                 getOffset());
    _seeking.stop();
    if (target == getOffset()) return *this;
    if (seconds > 0) {
        _seeking = _content.seekLoc(target, seconds);
    } else {
        _content.setLoc(target);
    }
    return *this;
}

// The glide

void Scroll::update(double seconds) {
    if (!_anchor) {
        if (_scrolling) {
            _timeAccumulator += seconds;
        } else {
            _timeAccumulator = 0;
            adjustVelocity();
            adjustOutOfBounds(seconds);
        }
    }
    Panel::update(seconds);
}

void Scroll::adjustVelocity() {
    if (std::abs(_velocity.x) < slowest && std::abs(_velocity.y) < slowest) return;
    // Drag comes first, so a velocity of 10 at the default drag moves the content by 9, then by
    // 8.1, nearly 90 in all.
    _velocity = _velocity * _settings.drag;
    _content.addLoc(_velocity);
}

void Scroll::adjustOutOfBounds(double seconds) {
    const pelk::Rect bounds = getBounds();
    const pelk::Vec2 offset = getOffset();
    const pelk::Vec2 nearest{std::clamp(offset.x, bounds.xMin, bounds.xMax),
                             std::clamp(offset.y, bounds.yMin, bounds.yMax)};
    if (nearest != offset) _content.addLoc((nearest - offset) * (_settings.bounceback * seconds));
}

/// What the finger's last steps come to in a frame.
pelk::Vec2 Scroll::calculateVelocity() const {
    pelk::Vec2 sum;
    double last = _timeAccumulator;
    for (const Sample& sample : _samples) {
        if (sample.time < _timeAccumulator - _settings.scrollsampletime) break;
        addStep(sum.x, sample.step.x, last - sample.time);
        addStep(sum.y, sample.step.y, last - sample.time);
        last = sample.time;
    }
    // Each step was weighted by the seconds up to the next one, at most scrollsampletime in all.
    // With the defaults, steps of 6 that fill 0.1 s sum to 0.6, and times 10 that makes 6 a frame.
    return sum * static_cast<double>(_settings.scrollsamplecount);
}

// The finger

/// The search ends here: the scroll itself asks its content.
Panel* Scroll::findTouchable(const Touch& touch) { return canTouch(touch) ? this : nullptr; }

bool Scroll::onTouchEnter(const std::shared_ptr<Touch>& touch) {
    _seeking.stop();
    _last = positionOf(*touch);
    _scrolling = true;
    _fullTouchOffset = {};
    Panel* found = findTouchableChild(*touch);
    // The local pointer keeps the panel alive through the callbacks, even if one of them drops it
    // from the content.
    const Child selected = found ? found->shared_from_this() : nullptr;
    _scrollSelected = selected;
    callTouchCallbacks(Touch::Type::down, touch);
    if (selected) selected->onTouchEnter(touch);
    return true;
}

bool Scroll::onTouchMove(const std::shared_ptr<Touch>& touch) {
    if (_anchor) return false;
    const pelk::Vec2 position = positionOf(*touch);
    const pelk::Vec2 step = filtered(position - std::exchange(_last, position), {});
    if (_samples.size() > _settings.scrollsamplecount) _samples.pop_back();
    _samples.push_front({step, _timeAccumulator});
    _content.addLoc(step);
    _fullTouchOffset = _fullTouchOffset + step;

    callTouchCallbacks(Touch::Type::move, touch);
    const Child selected = _scrollSelected.lock();
    if (!selected) return true;
    selected->onTouchMove(touch);
    // Steps were summed with their signs, so 8 out and 8 back count as none, and a direction that
    // may not scroll adds nothing.
    const double way = std::max(std::abs(_fullTouchOffset.x), std::abs(_fullTouchOffset.y));
    if (way > _settings.movecancel && !_settings.noscrollcancel) {
        // Emptied first, so that neither later moves nor the release reach a panel that has had
        // its cancel.
        _scrollSelected.reset();
        selected->onTouchCancel(touch);
    }
    return true;
}

void Scroll::letGo() {
    // Must come before the samples are cleared and before `update` sets the time back to zero. A
    // finger that rested longer than scrollsampletime leaves no speed.
    _velocity = calculateVelocity();
    _scrolling = false;
    _samples.clear();
}

bool Scroll::onTouchCancel(const std::shared_ptr<Touch>& touch) {
    letGo();
    callTouchCallbacks(Touch::Type::cancel, touch);
    if (const Child selected = std::exchange(_scrollSelected, {}).lock()) selected->onTouchCancel(touch);
    return true;
}

bool Scroll::onTouchRelease(const std::shared_ptr<Touch>& touch) {
    letGo();
    callTouchCallbacks(Touch::Type::up, touch);
    const Child selected = std::exchange(_scrollSelected, {}).lock();
    if (!selected) return true;
    // The lock is asked after the callbacks, so one that locks the scroll turns the panel's
    // release into a cancel.
    if (!isLocked() && selected->isReleasedBy(*touch)) {
        selected->onTouchRelease(touch);
    } else {
        selected->onTouchCancel(touch);
    }
    return true;
}

}  // namespace quarlo::nui
