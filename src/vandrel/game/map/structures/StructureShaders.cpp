#include "vandrel/game/map/structures/StructureShaders.h"

#include "quarlo/base/strings.h"
#include "quarlo/shaders/HSVShader.h"
#include "quarlo/shaders/pictureShader.h"
#include "quarlo/system/DeckService.h"
#include "vandrel/game/base/tables.h"

namespace vandrel {
namespace {

using pelk::ShaderProgram;

const char* const constructionSource = R"(
uniform sampler2D sampler;
void main() {
    vec4 texel = texture2D(sampler, uvVarying);
    float grey = dot(texel.rgb, vec3(0.299, 0.587, 0.114));
    gl_FragColor = vec4(mix(texel.rgb, vec3(grey), 0.5), texel.a);
})";

// The mask is small and repeats across the page. Less green than usual makes the grey parts darker.
const char* const shabbySource = R"(
uniform sampler2D decayMask;
uniform float decayValue;
vec4 shabby(vec4 color) {
    float grey = dot(color.rgb, vec3(0.299, 0.387, 0.114)) * 1.04;
    vec4 kept = texture2D(decayMask, uvVarying * 8.0);
    return mix(color, vec4(vec3(grey), color.a), (1.0 - kept) * decayValue);
}
)";

const char* const decaySource = R"(
uniform sampler2D source;
void main() {
    gl_FragColor = shabby(texture2D(source, uvVarying) * colorVarying);
})";

// Only the picture's own colour finds its place in the palette: red would become whatever the palette has for
// red, and nobody would see what is in the way.
const char* const paletteSource = R"(
uniform sampler2D source;
uniform sampler2D map;
void main() {
    vec4 texel = texture2D(source, uvVarying);
    vec3 hsv = toHsv(texel.rgb / max(texel.a, 0.004));
    vec3 mapped = toHsv(texture2D(map, vec2(hsv.x, 1.0 - hsv.LOOKUP)).rgb);
    mapped.KEPT = hsv.KEPT;
    gl_FragColor = shabby(vec4(toRgb(mapped), 1.0) * texel.a * colorVarying);
})";

std::shared_ptr<pelk::Texture> pictureOf(const std::string& name) {
    return quarlo::deckService().getTextureData(name, quarlo::Keep::forever).texture;
}

std::shared_ptr<pelk::Texture> decayMask() {
    auto mask = pictureOf("masks/decay_mask.png");
    mask->setWrap(pelk::Wrap::repeat);
    return mask;
}

}  // namespace

ConstructionShader::ConstructionShader()
    : _shader(quarlo::pictureShader(constructionSource, {{"sampler", ShaderProgram::Sampler{0}}})) {}

DecayShader::DecayShader()
    : _shabby(quarlo::pictureShader(std::string(shabbySource) + decaySource,
                                    {{"source", ShaderProgram::Sampler{0}},
                                     {"decayMask", ShaderProgram::Sampler{1}},
                                     {"decayValue", 1.0f}})) {}

PaletteShader::PaletteShader(const char* lookup, const char* kept) {
    const std::string source =
        std::string(quarlo::hsvShaderSource()) + shabbySource +
        quarlo::replaceAll(quarlo::replaceAll(paletteSource, "LOOKUP", lookup), "KEPT", kept);
    const auto make = [&source](float decay) {
        return quarlo::pictureShader(source, {{"source", ShaderProgram::Sampler{0}},
                                              {"map", ShaderProgram::Sampler{1}},
                                              {"decayMask", ShaderProgram::Sampler{2}},
                                              {"decayValue", decay}});
    };
    _plain = make(0);
    _shabby = make(1);
}

DecayLightnessShader::DecayLightnessShader() : PaletteShader("y", "z") {}
DecaySaturationShader::DecaySaturationShader() : PaletteShader("z", "y") {}

StructureLook StructureShaders::plain(Decay decay) const {
    if (decay == Decay::none) return {};
    return {_decay.spawnShader(decay), {decayMask()}};
}

StructureLook StructureShaders::repainted(const std::string& family, int palette, Decay decay) const {
    const auto& types = tables().misc.customizations.types;
    const bool isSaturation = family == "saturation";
    const PaletteSet& palettes = isSaturation ? types.saturation : types.lightness;
    return {isSaturation ? _saturation.spawnShader(decay) : _lightness.spawnShader(decay),
            {pictureOf(palettes.picture(palette)), decayMask()}};
}

}  // namespace vandrel
