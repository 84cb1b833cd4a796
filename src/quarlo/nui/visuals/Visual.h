#pragma once

#include "pelk/scene/Layer.h"
#include "quarlo/touches/Touch.h"

#include <memory>

namespace quarlo::nui {

class Panel;

/// What a panel shows in its own rectangle, besides its children. The panel calls all this; a visual of one's
/// own overrides what it needs.
class Visual {
public:
    static constexpr const char* kClassName = "quarlo.nui.visuals.Visual";

    Visual() = default;
    virtual ~Visual() = default;
    Visual(const Visual&) = delete;
    Visual& operator=(const Visual&) = delete;

    virtual void show(const std::shared_ptr<pelk::Layer>& /*layer*/) {}
    virtual void hide(const std::shared_ptr<pelk::Layer>& /*layer*/) {}
    virtual void update(double /*seconds*/) {}
    /// `place` is where the visual's middle belongs, from the panel's.
    virtual void updateLayout(Panel& /*panel*/, pelk::Vec2 /*place*/) {}
    /// nullptr when nothing cuts it off any more.
    virtual void updateClipping(const std::shared_ptr<pelk::ScissorRect>& /*rect*/) {}
    virtual void lock(bool /*locked*/) {}

    /// Asked before the panel's own callbacks, which hear nothing of what is taken here.
    virtual bool onTouchEnter(const std::shared_ptr<Touch>& /*touch*/) { return false; }
    virtual bool onTouchMove(const std::shared_ptr<Touch>& /*touch*/) { return false; }
    virtual bool onTouchCancel(const std::shared_ptr<Touch>& /*touch*/) { return false; }
    virtual bool onTouchRelease(const std::shared_ptr<Touch>& /*touch*/) { return false; }
};

}  // namespace quarlo::nui
