#pragma once

#include "pelk/render/Shader.h"
#include "pelk/render/Texture.h"

#include <array>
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

/// The looks of structures that are being built, that are shabby, and that were repainted. Houses that look
/// alike share one shader, so that neighbours are drawn together.
class StructureShaders {
public:
    StructureShaders();

    enum class Decay { none, shabby };

    /// Half grey, for a structure that is being built.
    [[nodiscard]] StructureLook construction() const { return {_construction, {}}; }
    /// For a structure that was never repainted.
    [[nodiscard]] StructureLook plain(Decay decay) const;
    /// For a structure in the colours of a palette, of the family "saturation" or "lightness".
    [[nodiscard]] StructureLook repainted(const std::string& family, int palette, Decay decay) const;

private:
    using ByDecay = std::array<std::shared_ptr<pelk::Shader>, 2>;

    std::shared_ptr<pelk::Shader> _construction, _decay;
    ByDecay _lightness, _saturation;
};

[[nodiscard]] const StructureShaders& structureShaders();

}  // namespace vandrel
