#pragma once

#include "pelk/scene/Layer.h"

#include <memory>
#include <string>

namespace vandrel {

/// Blurs the city behind popups.
struct UIBlurShader {
    /// As strongly as what is drawn on this layer is opaque.
    [[nodiscard]] static std::shared_ptr<pelk::BlurLayer> createLayer(const std::string& name);
};

}  // namespace vandrel
