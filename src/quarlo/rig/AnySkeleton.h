#pragma once

#include "pelk/scene/Layer.h"
#include "quarlo/localization/LocalizedString.h"

#include <memory>
#include <string>

namespace quarlo {

/// What skeletons of every runtime answer.
class AnySkeleton {
public:
    virtual ~AnySkeleton() = default;

    virtual void start() = 0;
    virtual void stop() = 0;
    virtual void update(double seconds) = 0;
    /// In this layer.
    virtual void show(std::shared_ptr<pelk::Layer> layer) = 0;
    virtual void hide() = 0;
    /// Moves, tints and ranks the whole skeleton.
    [[nodiscard]] virtual pelk::Prop& getMainProp() = 0;

    [[nodiscard]] virtual bool hasAnimation(const std::string& name) const = 0;
    virtual void setSkin(const std::string& name) = 0;
    virtual void setString(const std::string& tag, const LocalizedString& text) = 0;
    virtual void setShader(std::shared_ptr<pelk::Shader> shader) = 0;
    virtual void setScissorRect(std::shared_ptr<pelk::ScissorRect> rect) = 0;
};

}  // namespace quarlo
