#pragma once

#include "pelk/render/Shader.h"
#include "pelk/render/Texture.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// How a structure is drawn. Without a shader it has its own colours.
struct StructureLook {
    std::shared_ptr<pelk::Shader> shader;
    std::vector<std::shared_ptr<pelk::TextureSource>> textures;  ///< in the units behind the picture's own
};

enum class Decay { none, shabby };

/// Half grey, for whatever is being built.
class ConstructionShader {
public:
    ConstructionShader();
    [[nodiscard]] const std::shared_ptr<pelk::Shader>& getShader() const { return _shader; }

private:
    std::shared_ptr<pelk::Shader> _shader;
};

// The others give each structure its shader. Houses that look alike get the same one, so that neighbours are
// drawn together.

/// For structures in their own colours, which need none until they are shabby.
class DecayShader {
public:
    DecayShader();
    [[nodiscard]] std::shared_ptr<pelk::Shader> spawnShader(Decay decay) const {
        return decay == Decay::shabby ? _shabby : nullptr;
    }

private:
    std::shared_ptr<pelk::Shader> _shabby;
};

/// For structures in the colours of a palette.
class PaletteShader {
public:
    [[nodiscard]] const std::shared_ptr<pelk::Shader>& spawnShader(Decay decay) const {
        return decay == Decay::shabby ? _shabby : _plain;
    }

protected:
    /// Which part of a colour finds its place in the palette, beside the hue, and which one it keeps.
    PaletteShader(const char* lookup, const char* kept);

private:
    std::shared_ptr<pelk::Shader> _plain, _shabby;
};
/// The picture keeps its light.
struct DecayLightnessShader : PaletteShader {
    DecayLightnessShader();
};
/// The picture keeps its saturation.
struct DecaySaturationShader : PaletteShader {
    DecaySaturationShader();
};

/// The looks of structures that are being built, that are shabby, and that were repainted.
class StructureShaders {
public:
    /// Half grey, for a structure that is being built.
    [[nodiscard]] StructureLook construction() const { return {_construction.getShader(), {}}; }
    /// For a structure that was never repainted.
    [[nodiscard]] StructureLook plain(Decay decay) const;
    /// For a structure in the colours of a palette, of the family "saturation" or "lightness".
    [[nodiscard]] StructureLook repainted(const std::string& family, int palette, Decay decay) const;

private:
    ConstructionShader _construction;
    DecayShader _decay;
    DecayLightnessShader _lightness;
    DecaySaturationShader _saturation;
};

[[nodiscard]] const StructureShaders& structureShaders();

}  // namespace vandrel
