#pragma once

#include "quarlo/nui/visuals/Visual.h"
#include "quarlo/rig/RigObject.h"

#include <memory>
#include <optional>
#include <string>

namespace quarlo::nui {

/// A skeleton of the extended runtime. Its slots answer touches before the panel does.
class Rig : public Visual {
public:
    static constexpr const char* kClassName = "quarlo.nui.visuals.Rig";

    /// Scales the skeleton by the panel's method; the settings stay as they are.
    Rig(const RigSettings& settings, const std::string& scaler);
    /// One that is playing "hide" plays it to the end, without its panel.
    ~Rig() override;

    [[nodiscard]] RigObject& getRig() { return *_rig; }

    /// For touches on a slot's attachment; the one it shows now when no name is given.
    Rig& onTouch(const std::string& slot, const std::string& attachment, Touch::Type phase,
                 RigObject::TouchCallback callback);
    Rig& clearTouch(const std::string& slot, const std::string& attachment = {},
                    std::optional<Touch::Type> phase = {});

    void show(const std::shared_ptr<pelk::Layer>& layer) override;
    void hide(const std::shared_ptr<pelk::Layer>& layer) override;
    void update(double seconds) override { _rig->update(seconds); }
    void updateLayout(Panel& panel, pelk::Vec2 place) override;
    void updateClipping(const std::shared_ptr<pelk::ScissorRect>& rect) override {
        _rig->setScissorRect(rect);
    }
    void lock(bool locked) override { _rig->lock(locked); }
    bool onTouchEnter(const std::shared_ptr<Touch>& touch) override { return _rig->onTouchEnter(touch); }
    bool onTouchMove(const std::shared_ptr<Touch>& touch) override { return _rig->onTouchMove(touch); }
    bool onTouchCancel(const std::shared_ptr<Touch>& touch) override { return _rig->onTouchCancel(touch); }
    bool onTouchRelease(const std::shared_ptr<Touch>& touch) override { return _rig->onTouchRelease(touch); }

private:
    std::shared_ptr<RigObject> _rig;
    pelk::Vec2 _hiddenAt;  // in the layer
};

}  // namespace quarlo::nui
