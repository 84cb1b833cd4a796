#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <variant>
#include <vector>

namespace pelk {

/// The source of a shader in GLSL ES 1.00. Vertices arrive with `position` (already in clip space), `uv` and
/// `color`. Compiled when it is first drawn with; one that does not compile gives a log line and draws
/// plainly.
class ShaderProgram {
public:
    /// A sampler reads the texture unit with that number, from 0.
    struct Sampler {
        int unit = 0;
    };
    struct Uniform {
        std::string name;
        std::variant<float, int, Sampler> initial = 0.0f;
    };

    ShaderProgram(std::string vertexSource, std::string fragmentSource, std::vector<Uniform> uniforms);
    ~ShaderProgram();

    [[nodiscard]] const std::vector<Uniform>& uniforms() const { return _uniforms; }

    /// Makes it the current program of the graphics device. false when it does not compile.
    [[nodiscard]] bool use() const;
    /// Gives the current program the value of a uniform.
    void send(std::size_t uniform, const std::variant<float, int, Sampler>& value) const;

private:
    struct State;

    std::string _vertexSource, _fragmentSource;
    std::vector<Uniform> _uniforms;
    std::unique_ptr<State> _state;
};

/// A program with values of its own: one for each prop that needs other values, or shared by many.
class Shader {
public:
    explicit Shader(std::shared_ptr<const ShaderProgram> program);

    /// `uniform` is its place in the program's list, from 0. The value takes the type declared there.
    void set(std::size_t uniform, double value);

    /// Draws with this program and these values from now on. false when it does not compile.
    [[nodiscard]] bool use() const;

    /// What text boxes use in its place, where letters need another program.
    std::shared_ptr<Shader> text;

private:
    std::shared_ptr<const ShaderProgram> _program;
    std::vector<std::variant<float, int, ShaderProgram::Sampler>> _values;
};

/// The plain vertex stage: hands `uv` and `color` on as the varyings `uvVarying` and `colorVarying`, both
/// highp.
[[nodiscard]] const std::string& plainVertexSource();
/// Places of the vertex attributes in every program.
enum class VertexAttribute : unsigned { position, uv, color };

}  // namespace pelk
