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
        quarlo::FrameBuffer::Options{.divisor = divisor, .renderedTexture = std::move(picture)});
    buffer->setShader(quarlo::pictureShader(blurSource, {{"picture", Sampler{0}},
                                                         {"stepX", static_cast<float>(stepX)},
                                                         {"stepY", static_cast<float>(stepY)}}));
    buffer->setOffscreen(true);
    return buffer;
}

}  // namespace

/// A picture, its blurred copy, and the two mixed. They are kept: making them takes a frame.
struct UIBlurShader::Buffers {
    explicit Buffers(const BufferPtr& picture) : source(picture) {
        const pelk::Size screen = quarlo::renderService().getWindowSize();
        const double divisor = blurSettings(screen.width).uiScale;
        row = blurred(picture->getBuffer(), divisor, divisor / screen.width, 0);
        both = blurred(row->getBuffer(), divisor, 0, divisor / screen.height);
        mixed = std::make_shared<quarlo::FrameBuffer>(
            screen, quarlo::FrameBuffer::Options{.textures = {picture->getBuffer(), both->getBuffer()}});
        mixed->setShader(quarlo::pictureShader(
            mixSource, {{"mask", Sampler{0}}, {"sharp", Sampler{1}}, {"blurred", Sampler{2}}}));
    }

    std::weak_ptr<quarlo::FrameBuffer> source;
    BufferPtr row, both, mixed;
};

/// Renders the buffers every frame, for as long as a layer holds it.
struct UIBlurShader::Blurring {
    Blurring(std::shared_ptr<Buffers> kept, std::shared_ptr<UIBlurShader> layer) : buffers(std::move(kept)) {
        buffers->mixed->setRenderTable({std::move(layer)});
        for (const BufferPtr& buffer : {buffers->row, buffers->both, buffers->mixed}) {
            buffer->setPartOfWorld(false);
            quarlo::renderService().addFrameBuffer(buffer);
        }
    }
    ~Blurring() {
        for (const BufferPtr& buffer : {buffers->row, buffers->both, buffers->mixed}) {
            quarlo::renderService().removeFrameBuffer(buffer);
        }
        buffers->mixed->setRenderTable({});
    }
    Blurring(const Blurring&) = delete;
    Blurring& operator=(const Blurring&) = delete;

    std::shared_ptr<Buffers> buffers;
};

UIBlurShader::UIBlurShader() : BlurLayer(quarlo::renderService().getViewport(), "HUD") {}

std::shared_ptr<void> UIBlurShader::start() {
    if (auto blurring = _blurring.lock()) return blurring;
    // Other pictures may have come on top of the city since the last time.
    const BufferPtr top = quarlo::renderService().getTopFrameBuffer();
    if (!top) return nullptr;
    if (!_buffers || _buffers->source.lock() != top) _buffers = std::make_shared<Buffers>(top);
    const auto blurring = std::make_shared<Blurring>(_buffers, shared_from_this());
    _blurring = blurring;
    return blurring;
}

}  // namespace vandrel
