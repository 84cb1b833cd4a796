#pragma once

#include "pelk/scene/Layer.h"

#include <memory>

namespace vandrel {

/// Blurs the city behind popups, as strongly as what is drawn here is opaque.
class UIBlurShader : public pelk::BlurLayer, public std::enable_shared_from_this<UIBlurShader> {
public:
    UIBlurShader();

    [[nodiscard]] std::shared_ptr<void> start() override;

private:
    struct Buffers;
    struct Blurring;
    std::shared_ptr<Buffers> _buffers;
    std::weak_ptr<Blurring> _blurring;  // shared by all layers that blur now
};

}  // namespace vandrel
