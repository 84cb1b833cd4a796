#include "vandrel/ui/shaders/UIBlurLayer.h"

#include "quarlo/shaders/pictureShader.h"
#include "quarlo/system/RenderService.h"
#include "vandrel/config/frameworkSettings.h"

#include <string>
#include <vector>

namespace vandrel {
namespace {

using Sampler = pelk::ShaderProgram::Sampler;
using BufferPtr = std::shared_ptr<quarlo::FrameBuffer>;

/// One direction of a Gaussian blur; the other one follows in the next buffer.
const char* const blurSource = R"(
uniform sampler2D picture;
uniform float stepX;
uniform float stepY;
vec4 at(float steps) { return texture2D(picture, uvVarying + steps * vec2(stepX, stepY)); }
void main() {
    gl_FragColor = 0.06136 * (at(-2.0) + at(2.0)) + 0.24477 * (at(-1.0) + at(1.0)) + 0.38774 * at(0.0);
})";

const char* const mixSource = R"(
uniform sampler2D mask;
uniform sampler2D sharp;
uniform sampler2D blurred;
void main() {
    gl_FragColor = mix(texture2D(sharp, uvVarying), texture2D(blurred, uvVarying), texture2D(mask, uvVarying).a);
})";

BufferPtr blurred(std::shared_ptr<pelk::TextureSource> picture, double divisor, double stepX, double stepY) {
    const auto buffer = std::make_shared<quarlo::FrameBuffer>(
        quarlo::renderService().getWindowSize(),
        quarlo::FrameBuffer::Options{.divisor = divisor, .shown = std::move(picture)});
    buffer->setShader(quarlo::pictureShader(blurSource, {{"picture", Sampler{0}},
                                                         {"stepX", static_cast<float>(stepX)},
                                                         {"stepY", static_cast<float>(stepY)}}));
    buffer->setOffscreen(true);
    return buffer;
}

}  // namespace

/// The buffers that do it, in the render service for as long as somebody needs them.
struct UIBlurLayer::Blurring {
    explicit Blurring(std::shared_ptr<UIBlurLayer> layer) {
        quarlo::RenderService& service = quarlo::renderService();
        // Other pictures may have come on top of the city since the last time.
        const BufferPtr top = service.getTopFrameBuffer();
        if (!top) return;
        const pelk::Size screen = service.getWindowSize();
        const double divisor = blurSettings(screen.width).uiScale;

        const BufferPtr row = blurred(top->getBuffer(), divisor, divisor / screen.width, 0);
        const BufferPtr both = blurred(row->getBuffer(), divisor, 0, divisor / screen.height);
        const auto mixed = std::make_shared<quarlo::FrameBuffer>(
            screen, quarlo::FrameBuffer::Options{.textures = {top->getBuffer(), both->getBuffer()}});
        mixed->setShader(quarlo::pictureShader(
            mixSource, {{"mask", Sampler{0}}, {"sharp", Sampler{1}}, {"blurred", Sampler{2}}}));
        mixed->setRenderTable({std::move(layer)});

        buffers = {row, both, mixed};
        for (const BufferPtr& buffer : buffers) service.addFrameBuffer(buffer);
    }
    ~Blurring() {
        for (const BufferPtr& buffer : buffers) quarlo::renderService().removeFrameBuffer(buffer);
    }
    Blurring(const Blurring&) = delete;
    Blurring& operator=(const Blurring&) = delete;

    std::vector<BufferPtr> buffers;
};

UIBlurLayer::UIBlurLayer() : BlurLayer(quarlo::renderService().getViewport(), "HUD") {}

std::shared_ptr<void> UIBlurLayer::start() {
    auto blurring = _blurring.lock();
    if (!blurring) {
        blurring = std::make_shared<Blurring>(shared_from_this());
        _blurring = blurring;
    }
    return blurring;
}

}  // namespace vandrel
