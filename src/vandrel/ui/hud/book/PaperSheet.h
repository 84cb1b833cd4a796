#pragma once

#include "quarlo/system/FrameBuffer.h"

#include <memory>

namespace vandrel {

/// Two pages side by side, drawn into a picture that a shader then bends. It lies in the middle of the
/// magazine; what shows on its layer has the magazine's own places.
class PaperSheet {
public:
    explicit PaperSheet(std::shared_ptr<pelk::Shader> shader);
    ~PaperSheet();
    PaperSheet(const PaperSheet&) = delete;
    PaperSheet& operator=(const PaperSheet&) = delete;

    /// The layer on which the pages stand.
    [[nodiscard]] const std::shared_ptr<pelk::Layer>& pages() const { return _pages; }
    void show(pelk::Layer& layer, double priority);
    /// The drawn sheet as it lies on the screen.
    [[nodiscard]] pelk::Prop& picture() { return _buffer->getProp(); }

private:
    std::shared_ptr<pelk::Layer> _pages;
    std::shared_ptr<quarlo::FrameBuffer> _buffer;
};

}  // namespace vandrel
