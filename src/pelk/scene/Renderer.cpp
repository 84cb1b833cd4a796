#include "pelk/scene/Renderer.h"

#include "pelk/render/unusedProgram.h"
#include "pelk/scene/Painter.h"

#include <GLES3/gl3.h>

#include <cstdint>
#include <utility>

namespace pelk {
namespace {

constexpr const char* plainFragmentSource = R"(
    precision highp float;
    uniform sampler2D source;
    varying highp vec2 uvVarying;
    varying highp vec4 colorVarying;

    void main() {
        gl_FragColor = texture2D(source, uvVarying) * colorVarying;
    }
)";

/// Compiled once for all renderers: that takes far longer than a frame.
std::shared_ptr<const ShaderProgram> plainProgram() {
    static const auto program = std::make_shared<const ShaderProgram>(
        plainVertexSource(), plainFragmentSource,
        std::vector<ShaderProgram::Uniform>{{"source", ShaderProgram::Sampler{0}}});
    return program;
}

void setBlend(Blend blend) {
    if (blend == Blend::opaque) {
        glDisable(GL_BLEND);
        return;
    }
    glEnable(GL_BLEND);
    switch (blend) {
        case Blend::add:
            glBlendFunc(GL_ONE, GL_ONE);
            break;
        case Blend::multiply:
            glBlendFunc(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA);
            break;
        default:
            glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
    }
}

/// The buffers that every draw call reads from. All quads have the same pattern of corners, so their indices
/// are made once for as many as were ever needed.
class QuadBuffers {
public:
    void load(const std::vector<Vertex>& vertices) {
        if (_context != graphicsContext()) make();
        glBindBuffer(GL_ARRAY_BUFFER, _vertices);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(Vertex)),
                     vertices.data(), GL_STREAM_DRAW);
        setAttribute(VertexAttribute::position, 2, GL_FLOAT, offsetof(Vertex, x));
        setAttribute(VertexAttribute::uv, 2, GL_FLOAT, offsetof(Vertex, u));
        setAttribute(VertexAttribute::color, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
        growIndices(vertices.size() / 4);
    }

    void draw(std::size_t firstQuad, std::size_t quads) const {
        const auto firstVertex = static_cast<GLuint>(firstQuad * 4);
        glDrawRangeElements(GL_TRIANGLES, firstVertex, firstVertex + static_cast<GLuint>(quads * 4) - 1,
                            static_cast<GLsizei>(quads * 6), GL_UNSIGNED_INT,
                            reinterpret_cast<const void*>(firstQuad * 6 * sizeof(GLuint)));
    }

private:
    void make() {
        _context = graphicsContext();
        _indexedQuads = 0;
        glGenBuffers(1, &_vertices);
        glGenBuffers(1, &_indices);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices);
    }

    static void setAttribute(VertexAttribute attribute, GLint size, GLenum type, std::size_t offset) {
        const auto place = static_cast<GLuint>(attribute);
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, size, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    }

    void growIndices(std::size_t quads) {
        if (quads <= _indexedQuads) return;
        _indexedQuads = std::max<std::size_t>(quads * 2, 1024);
        std::vector<GLuint> indices;
        indices.reserve(_indexedQuads * 6);
        for (GLuint corner = 0; corner < _indexedQuads * 4; corner += 4) {
            indices.insert(indices.end(), {corner, corner + 1, corner + 2, corner, corner + 2, corner + 3});
        }
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(GLuint)),
                     indices.data(), GL_STATIC_DRAW);
    }

    std::uint32_t _context = 0;
    GLuint _vertices = 0, _indices = 0;
    std::size_t _indexedQuads = 0;
};

}  // namespace

struct Renderer::State {
    std::vector<FrameBuffer*> buffers;
    std::vector<Layer*> screen;
    Color clearColor{0, 0, 0, 1};
    FrameStatistics statistics;

    Painter painter;
    QuadBuffers quads;
    Shader plainShader{plainProgram()};
    std::shared_ptr<Texture> white = std::make_shared<Texture>();

    State() { white->set({1, 1, {255, 255, 255, 255}}); }

    void drawLayers(const std::vector<Layer*>& layers, Size pixels) {
        painter.begin(pixels);
        for (const Layer* layer : layers) painter.drawLayer(*layer);
        glViewport(0, 0, static_cast<GLsizei>(pixels.width), static_cast<GLsizei>(pixels.height));
        send(painter.list());
    }

    void drawInto(FrameBuffer& buffer, const std::vector<Layer*>& layers) {
        buffer.beginDrawing();
        drawLayers(layers, buffer.size());
        buffer.endDrawing();
    }

    void send(const DrawList& list) {
        if (list.batches.empty()) return;
        quads.load(list.vertices);
        const DrawBatch* last = nullptr;
        for (const DrawBatch& batch : list.batches) {
            if (!last || batch.shader != last->shader) useShader(batch.shader.get());
            if (!last || batch.texture != last->texture) (batch.texture ? *batch.texture : *white).bind(0);
            if (!last || batch.blend != last->blend) setBlend(batch.blend);
            quads.draw(batch.firstQuad, batch.quads);
            last = &batch;
        }
        statistics.drawCalls += static_cast<int>(list.batches.size());
        statistics.quads += static_cast<int>(list.vertices.size() / 4);
    }

    /// An empty picture is enough for the device to make a program ready.
    void prepareProgram() const {
        if (statistics.quads == 0) return;
        const ShaderProgram* program = takeUnusedProgram();
        if (!program || !program->use()) return;
        glViewport(0, 0, 0, 0);
        quads.draw(0, 1);
    }

    void useShader(const Shader* shader) {
        if (!shader || !shader->use()) (void)plainShader.use();
    }
};

Renderer::Renderer() : _state(std::make_unique<State>()) {}
Renderer::~Renderer() = default;

void Renderer::setBufferTable(std::vector<FrameBuffer*> buffers) { _state->buffers = std::move(buffers); }

void Renderer::setScreenTable(std::vector<Layer*> layers) { _state->screen = std::move(layers); }

void Renderer::setClearColor(Color color) { _state->clearColor = color; }

void Renderer::drawFrame(Size window) {
    _state->statistics = {};
    for (FrameBuffer* buffer : _state->buffers) {
        if (buffer->isToBeDrawn()) _state->drawInto(*buffer, buffer->getRenderTable());
    }

    const Color& clear = _state->clearColor;
    glClearColor(clear.r, clear.g, clear.b, clear.a);
    glClear(GL_COLOR_BUFFER_BIT);
    _state->drawLayers(_state->screen, window);
    _state->prepareProgram();
    _state->statistics.textureBytes = GpuTexture::totalBytes();
}

Image Renderer::drawOnce(Size pixels, const std::vector<Layer*>& layers, Color clear) {
    FrameBuffer picture(pixels);
    picture.setClearColor(clear);
    _state->drawInto(picture, layers);
    return picture.readPixels();
}

Image Renderer::readWindow(Size window) const {
    Image image = readTarget(window);
    // A window lets nothing shine through, whatever was drawn into it.
    for (std::size_t alpha = 3; alpha < image.pixels.size(); alpha += 4) image.pixels[alpha] = 255;
    return image;
}

const FrameStatistics& Renderer::statistics() const { return _state->statistics; }

void Renderer::contextRestored() { graphicsContextMade(); }

}  // namespace pelk
