#include "vandrel/ui/base/UIBlurShader.h"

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
uniform sampler2D frameBuffer;
uniform float texelWidthOffset;
uniform float texelHeightOffset;
vec4 at(float steps) {
    return texture2D(frameBuffer, uvVarying + steps * vec2(texelWidthOffset, texelHeightOffset));
}
void main() {
    gl_FragColor = 0.06136 * (at(-2.0) + at(2.0)) + 0.24477 * (at(-1.0) + at(1.0)) + 0.38774 * at(0.0);
})";

const char* const mixSource = R"(
uniform sampler2D mask;
uniform sampler2D sampler;
uniform sampler2D lowResSampler;
void main() {
    float amount = texture2D(mask, uvVarying).a;
    gl_FragColor = mix(texture2D(sampler, uvVarying), texture2D(lowResSampler, uvVarying), amount);
})";

BufferPtr blurred(std::shared_ptr<pelk::TextureSource> picture, double divisor, double texelWidthOffset,
                  double texelHeightOffset) {
    const auto buffer = std::make_shared<quarlo::FrameBuffer>(
        quarlo::renderService().getWindowSize(),
        quarlo::FrameBuffer::Options{.divisor = divisor, .renderedTexture = std::move(picture)});
    buffer->setShader(
        quarlo::pictureShader(blurSource, {{"frameBuffer", Sampler{0}},
                                           {"texelWidthOffset", static_cast<float>(texelWidthOffset)},
                                           {"texelHeightOffset", static_cast<float>(texelHeightOffset)}}));
    buffer->setOffscreen(true);
    return buffer;
}

/// A picture, its blurred copy, and the two mixed. They are kept: making them takes a frame.
struct Buffers {
    explicit Buffers(const BufferPtr& picture) : source(picture) {
        const pelk::Size screen = quarlo::renderService().getWindowSize();
        const double divisor = blurSettings(screen.width).uiScale;
        lowResFramebuffer = blurred(picture->getBuffer(), divisor, divisor / screen.width, 0);
        lowResFramebuffer2 = blurred(lowResFramebuffer->getBuffer(), divisor, 0, divisor / screen.height);
        framebuffer = std::make_shared<quarlo::FrameBuffer>(
            screen, quarlo::FrameBuffer::Options{
                        .textures = {picture->getBuffer(), lowResFramebuffer2->getBuffer()}});
        framebuffer->setShader(quarlo::pictureShader(
            mixSource, {{"mask", Sampler{0}}, {"sampler", Sampler{1}}, {"lowResSampler", Sampler{2}}}));
    }

    std::weak_ptr<quarlo::FrameBuffer> source;
    BufferPtr lowResFramebuffer, lowResFramebuffer2, framebuffer;
};

/// Renders the buffers every frame, for as long as a layer holds it.
struct Blurring {
    Blurring(std::shared_ptr<Buffers> kept, std::shared_ptr<pelk::Layer> layer) : buffers(std::move(kept)) {
        buffers->framebuffer->setRenderTable({std::move(layer)});
        for (const BufferPtr& buffer :
             {buffers->lowResFramebuffer, buffers->lowResFramebuffer2, buffers->framebuffer}) {
            buffer->setPartOfWorld(false);
            quarlo::renderService().addFrameBuffer(buffer);
        }
    }
    ~Blurring() {
        for (const BufferPtr& buffer :
             {buffers->lowResFramebuffer, buffers->lowResFramebuffer2, buffers->framebuffer}) {
            quarlo::renderService().removeFrameBuffer(buffer);
        }
        buffers->framebuffer->setRenderTable({});
    }
    Blurring(const Blurring&) = delete;
    Blurring& operator=(const Blurring&) = delete;

    std::shared_ptr<Buffers> buffers;
};

class UIBlurLayer : public pelk::BlurLayer, public std::enable_shared_from_this<UIBlurLayer> {
public:
    explicit UIBlurLayer(const std::string& name) : BlurLayer(quarlo::renderService().getViewport(), name) {}

    [[nodiscard]] std::shared_ptr<void> start() override {
        if (auto blurring = _blurring.lock()) return blurring;
        // Other pictures may have come on top of the city since the last time.
        const BufferPtr top = quarlo::renderService().getTopFrameBuffer();
        if (!top) return nullptr;
        if (!_buffers || _buffers->source.lock() != top) _buffers = std::make_shared<Buffers>(top);
        const auto blurring = std::make_shared<Blurring>(_buffers, shared_from_this());
        _blurring = blurring;
        return blurring;
    }

private:
    std::shared_ptr<Buffers> _buffers;
    std::weak_ptr<Blurring> _blurring;  // shared by all layers that blur now
};

}  // namespace

std::shared_ptr<pelk::BlurLayer> UIBlurShader::createLayer(const std::string& name) {
    return std::make_shared<UIBlurLayer>(name);
}

}  // namespace vandrel
