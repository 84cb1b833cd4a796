#include "pelk/render/Shader.h"

#include "pelk/base/Log.h"
#include "pelk/render/GpuTexture.h"
#include "pelk/render/unusedProgram.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cstdint>
#include <utility>
#include <vector>

namespace pelk {
namespace {

std::vector<const ShaderProgram*>& unusedPrograms() {
    static std::vector<const ShaderProgram*> programs;
    return programs;
}

GLuint placeOf(VertexAttribute attribute) { return static_cast<GLuint>(attribute); }

GLuint compileStage(GLenum stage, const std::string& source) {
    const GLuint shader = glCreateShader(stage);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    return shader;
}

/// What the compiler and the linker said.
std::string complaints(GLuint program, GLuint vertexStage, GLuint fragmentStage) {
    char text[1024] = "";
    std::string all;
    for (const GLuint stage : {vertexStage, fragmentStage}) {
        glGetShaderInfoLog(stage, sizeof text, nullptr, text);
        all += text;
    }
    glGetProgramInfoLog(program, sizeof text, nullptr, text);
    return all + text;
}

GLuint linkProgram(const std::string& vertexSource, const std::string& fragmentSource) {
    const GLuint program = glCreateProgram();
    const GLuint vertexStage = compileStage(GL_VERTEX_SHADER, vertexSource);
    const GLuint fragmentStage = compileStage(GL_FRAGMENT_SHADER, fragmentSource);
    glAttachShader(program, vertexStage);
    glAttachShader(program, fragmentStage);
    glBindAttribLocation(program, placeOf(VertexAttribute::position), "position");
    glBindAttribLocation(program, placeOf(VertexAttribute::uv), "uv");
    glBindAttribLocation(program, placeOf(VertexAttribute::color), "color");
    glLinkProgram(program);

    GLint linked = GL_FALSE;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (!linked) {
        logLine(Severity::error, "pelk.Shader",
                "A program does not compile: " + complaints(program, vertexStage, fragmentStage));
    }
    glDeleteShader(vertexStage);
    glDeleteShader(fragmentStage);
    if (linked) return program;
    glDeleteProgram(program);
    return 0;
}

}  // namespace

struct ShaderProgram::State {
    GLuint program = 0;  // 0 when it does not compile
    std::uint32_t context = 0;
    std::vector<GLint> locations;

    bool exists() const { return program != 0 && context == graphicsContext(); }
};

ShaderProgram::ShaderProgram(std::string vertexSource, std::string fragmentSource,
                             std::vector<Uniform> uniforms)
    : _vertexSource(std::move(vertexSource)),
      _fragmentSource(std::move(fragmentSource)),
      _uniforms(std::move(uniforms)),
      _state(std::make_unique<State>()) {
    unusedPrograms().push_back(this);
}

ShaderProgram::~ShaderProgram() {
    std::erase(unusedPrograms(), this);
    if (_state->exists()) glDeleteProgram(_state->program);
}

bool ShaderProgram::use() const {
    if (_state->context != graphicsContext()) {
        std::erase(unusedPrograms(), this);
        _state->context = graphicsContext();
        _state->program = linkProgram(_vertexSource, _fragmentSource);
        _state->locations.clear();
        for (const Uniform& uniform : _uniforms) {
            _state->locations.push_back(
                _state->program ? glGetUniformLocation(_state->program, uniform.name.c_str()) : -1);
        }
    }
    if (_state->program) glUseProgram(_state->program);
    return _state->program != 0;
}

const ShaderProgram* takeUnusedProgram() {
    std::vector<const ShaderProgram*>& programs = unusedPrograms();
    if (programs.empty()) return nullptr;
    const ShaderProgram* program = programs.front();
    programs.erase(programs.begin());
    return program;
}

void ShaderProgram::send(std::size_t uniform, const std::variant<float, int, Sampler>& value) const {
    const GLint location = _state->locations.at(uniform);
    if (const float* number = std::get_if<float>(&value)) glUniform1f(location, *number);
    if (const int* number = std::get_if<int>(&value)) glUniform1i(location, *number);
    if (const Sampler* sampler = std::get_if<Sampler>(&value)) glUniform1i(location, sampler->unit);
}

Shader::Shader(std::shared_ptr<const ShaderProgram> program) : _program(std::move(program)) {
    for (const ShaderProgram::Uniform& uniform : _program->uniforms()) _values.push_back(uniform.initial);
}

void Shader::set(std::size_t uniform, double value) {
    auto& place = _values.at(uniform);
    if (float* number = std::get_if<float>(&place)) *number = static_cast<float>(value);
    if (int* number = std::get_if<int>(&place)) *number = static_cast<int>(value);
}

bool Shader::use() const {
    if (!_program->use()) return false;
    for (std::size_t uniform = 0; uniform < _values.size(); ++uniform)
        _program->send(uniform, _values[uniform]);
    return true;
}

const std::string& plainVertexSource() {
    static const std::string source = R"(
        attribute vec4 position;
        attribute vec2 uv;
        attribute vec4 color;
        varying highp vec2 uvVarying;
        varying highp vec4 colorVarying;

        void main() {
            gl_Position = position;
            uvVarying = uv;
            colorVarying = color;
        }
    )";
    return source;
}

}  // namespace pelk
