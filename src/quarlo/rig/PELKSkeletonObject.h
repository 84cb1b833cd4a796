#pragma once

#include "pelk/skeleton/SkeletonProp.h"
#include "quarlo/rig/SkeletonObject.h"

#include <memory>
#include <optional>
#include <string>

namespace quarlo {

/// The skeletons of the city: drawn as one prop, with the pictures of one atlas. Until the atlas has been
/// downloaded a placeholder is shown.
class PELKSkeletonObject : public SkeletonObject {
public:
    static constexpr const char* kClassName = "quarlo.rig.PELKSkeletonObject";

    PELKSkeletonObject(std::shared_ptr<pelk::Layer> layer, RigDescription description,
                       RigCallbacks callbacks);

    /// What was asked for, also while the placeholder plays its own.
    [[nodiscard]] std::string getCurrentAnimation() const override { return _animation; }
    [[nodiscard]] double getAnimationLength() const override;
    void setStartTime(double seconds) override { _prop.setStartTime(seconds); }
    /// It follows the clock by itself.
    void update(double /*seconds*/) override {}
    void forceUpdate() override { _prop.forceUpdate(); }

    [[nodiscard]] pelk::Prop& getMainProp() override { return _prop; }
    void setPriority(double priority, double /*step*/ = 2) override { _prop.setPriority(priority); }
    void setScissorRect(std::shared_ptr<pelk::ScissorRect> rect) override {
        _prop.setScissorRect(std::move(rect));
    }
    void setFlip(bool x, bool y) override { _prop.setFlip(x, y); }
    void setToBindPose() override { _prop.setToBindPose(); }
    void setSkin(const std::string& name) override;
    using SkeletonObject::setShader;
    void setShader(std::shared_ptr<pelk::Shader> shader) override { _prop.setShader(std::move(shader)); }
    void setTextureUnits(std::vector<std::shared_ptr<pelk::TextureSource>> textures) override {
        _prop.setUnits(std::move(textures));
    }
    void hide() override;
    void show(std::shared_ptr<pelk::Layer> layer) override;

    /// Only actions for the whole skeleton count.
    bool handleTouch(const std::shared_ptr<Touch>& touch, UIElement* element) override;
    /// What a touch does that lies on the skeleton. true when it has such actions, whatever they are.
    bool performDefaultAction(const std::shared_ptr<Touch>& touch);
    [[nodiscard]] bool isAtPoint(pelk::Vec2 window, double margin = 0) const override;

    [[nodiscard]] bool isPlaceholder() const override { return _isPlaceholder; }
    bool updatePlaceholder() override;

protected:
    bool setAnimation(const std::string& fileAnimation, Playing playing) override;
    void holdAt(std::optional<double> seconds) override { _prop.setForcedTime(seconds); }
    void onStart() override;
    void onStop() override { _prop.stop(); }
    [[nodiscard]] bool loopsBeforeEnd() const override { return true; }

private:
    void build();
    [[nodiscard]] bool hasAtlas() const;

    pelk::SkeletonProp _prop;
    std::string _animation, _skin;
    bool _isPlaceholder = false;
    std::weak_ptr<Touch> _touchDown;  // the last one that began here
};

}  // namespace quarlo
