#include "vandrel/ui/hud/book/paperShaders.h"

#include "quarlo/shaders/pictureShader.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace vandrel {
namespace {

using Sampler = pelk::ShaderProgram::Sampler;

/// How wide a page is for its height, as the sheet turns.
constexpr double ASPECT_CORRECTION = 0.6842;

// The paper's shape and shine, from the spine (0) to the outer edge (1) or the other way round. Pages fill
// the picture; the spread is a little higher, so that there is room for the bulge.
const char* const paperSource = R"(
float bulge(float fromSpine) {
    if (fromSpine < 0.1) return 0.024 - 3.5 * (fromSpine - 0.079) * (fromSpine - 0.079);
    return -0.016 + 0.0154 / pow(fromSpine, 0.4);
}
float between(float x, float from, float to, float first, float last) {
    return first + (last - first) * (x - from) / (to - from);
}
float leftShine(float x) {
    if (x < 0.3) return 0.0;
    if (x < 0.885) return between(x, 0.3, 0.885, 0.0, 0.3);
    if (x < 0.94) return between(x, 0.885, 0.94, 0.0, 0.3);
    if (x < 0.965) return between(x, 0.94, 0.965, 0.37, 0.55);
    return between(x, 0.965, 1.0, 0.4, 0.13);
}
float rightShine(float x) {
    if (x < 0.015) return 0.0;
    if (x < 0.025) return between(x, 0.015, 0.025, 0.12, 0.0);
    if (x < 0.12) return between(x, 0.025, 0.12, 0.53, 0.37);
    if (x < 0.165) return between(x, 0.12, 0.165, 0.14, 0.04);
    return x < 0.5 ? 0.0 : between(x, 0.5, 1.0, 0.0, 0.32);
}
// Whatever shines is whole.
vec4 shining(vec4 paper, float amount) {
    return paper.a > 0.0 ? vec4(mix(paper.rgb / paper.a, vec3(1.0), amount), 1.0) : vec4(0.0);
}
// The paper leaves room below it for its bend.
float rowAt(float y) { return 1.09 * y; }
// Its bent edges would be flights of steps: about a pixel there lets the cover show through.
float softEdge(float y) {
    float row = rowAt(y);
    return clamp(700.0 * min(row, 1.0 - row), 0.0, 1.0);
}
vec4 sheetAt(sampler2D sheet, vec2 place) {
    float row = rowAt(place.y);
    return row >= 0.0 && row <= 1.0 ? texture2D(sheet, vec2(place.x, row)) : vec4(0.0);
}
)";

const char* const pageSource = R"(
uniform sampler2D sampler;
void main() {
    float x = uvVarying.x;
    float y = uvVarying.y - bulge(abs(2.0 * x - 1.0));
    vec4 paper = shining(sheetAt(sampler, vec2(x, y)), x < 0.5 ? leftShine(2.0 * x) : rightShine(2.0 * x - 1.0));
    gl_FragColor = paper * softEdge(y);
})";

// `spread` is a point of the open magazine with y downwards, `turned` the same point on the sheet's back.
const char* const pageTurnSource = R"(
uniform sampler2D page1;
uniform float progress;
uniform float tana;
uniform float m11;
uniform float m12;
uniform float m13;
uniform float m21;
uniform float m22;
uniform float m23;
uniform float m31;
uniform float m32;
uniform float m33;
uniform int stack;

float bulgeOn(float fromSpine) { return fromSpine < 0.0 ? 0.0 : bulge(fromSpine); }
bool isOnPage(float y) { return y > 0.082 && y < 1.0; }
vec4 shadow(float strength) { return vec4(0.0, 0.0, 0.0, strength); }
vec4 front(float x, float y) { return sheetAt(page1, vec2(x / 2.0 + 0.5, 1.0 - y - bulgeOn(x))); }
vec4 back(float x, float y) { return sheetAt(page1, vec2(x / 2.0, 1.0 - y)); }

vec4 edgesBeneath(vec4 paper, vec2 turned) {
    vec4 dark = vec4(0.274, 0.274, 0.274, 1.0), grey = vec4(0.8, 0.77, 0.85, 1.0);
    vec4 teal = vec4(0.077, 0.47, 0.478, 1.0), rose = vec4(0.768, 0.447, 0.447, 1.0);
    vec4 pale = vec4(0.77, 0.878, 0.878, 1.0);
    if (turned.y > 0.98) {
        return turned.y > 0.995 ? dark : turned.y > 0.99 ? grey : turned.y > 0.985 ? teal : rose;
    }
    if (turned.x >= 0.025 || turned.y <= 0.085) return paper;
    return turned.x < 0.005     ? dark
         : turned.x < 0.00625   ? grey
         : turned.x < 1.0/120.0 ? teal
         : turned.x < 0.0125    ? rose
                                : pale;
}

void main() {
    vec2 spread = vec2(uvVarying.x, 1.0 - uvVarying.y);
    float slant = tana * (1.0 - spread.y);
    float fold = 1.0 - progress / 2.0 + slant;
    float onFront = 2.0 * spread.x - 1.0;

    if (spread.x > fold) {
        // The sheet has left this place, and its shadow lies there.
        float away = spread.x - fold;
        float strength = 0.8 * (1.0 - away * (10.0 + 20.0 * progress)) * clamp(pow(1.0 - progress, 0.7), 0.0, 0.6);
        bool isShaded = away < 0.1 && isOnPage(spread.y + bulgeOn(onFront));
        gl_FragColor = isShaded ? shadow(max(strength, 0.0)) : vec4(0.0);
        return;
    }
    vec2 turned = vec2(m11 * spread.x + m12 * spread.y + m13, m21 * spread.x + m22 * spread.y + m23);
    turned.y += bulgeOn(1.0 - turned.x);
    if (turned.x > 0.0 && turned.x < 1.0 && turned.y > 0.0 && turned.y < 1.0) {
        float curl = clamp(0.7 * (1.0 - 10.0 * (fold - spread.x)), 0.0, 0.7) * (1.0 - progress);
        vec4 paper = back(turned.x, turned.y);
        paper.rgb *= 1.0 - curl;
        paper = shining(paper, clamp(leftShine(2.0 * (spread.x - (2.0 * fold - 1.0))), 0.0, 1.0) * progress);
        if (paper.a == 0.0) paper = front(onFront, spread.y);
        if (stack > 0) paper = edgesBeneath(paper, turned);
        gl_FragColor = paper;
        return;
    }
    float shade = clamp(0.7 * (1.0 - 15.0 * (1.0 - progress + slant - spread.x)), 0.0, 0.7) * progress *
                  clamp(1.4 - progress, 0.0, 1.0);
    if (spread.x > 0.5) {
        vec4 paper = front(onFront, spread.y);
        paper.rgb *= 1.0 - shade;
        gl_FragColor = shining(paper, rightShine(onFront / (1.0 + 3.0 * progress)) * (1.0 - progress));
    } else {
        gl_FragColor = isOnPage(spread.y + bulgeOn(1.0 - 2.0 * spread.x)) ? shadow(shade) : vec4(0.0);
    }
})";

enum Uniform : std::size_t { page1, progress, tana, m11, m12, m13, m21, m22, m23, m31, m32, m33, stack };

}  // namespace

std::shared_ptr<pelk::Shader> createPageShader() {
    return quarlo::pictureShader(std::string(paperSource) + pageSource, {{"sampler", Sampler{0}}});
}

TurnedSheet turnedSheet(double progress) {
    const double p = std::min(progress, 1.0);
    const double slant = 0.2 * (1 - p);
    // The sheet turns about the lower end of its outer edge, which moves left and a little down and up.
    const double angle = -2 * std::atan(slant);
    const double c = std::cos(angle), s = std::sin(angle);
    const double x = 1 - p, y = 0.35 * p * std::sin(2 * angle) + 1;
    TurnedSheet sheet{.m11 = 2 * c,
                      .m12 = -s / ASPECT_CORRECTION,
                      .m13 = 0,
                      .m21 = 2 * ASPECT_CORRECTION * s,
                      .m22 = c,
                      .m23 = 0,
                      .slant = slant};
    sheet.m13 = -sheet.m11 * x - sheet.m12 * y;
    sheet.m23 = 1 - sheet.m21 * x - sheet.m22 * y;
    return sheet;
}

PageTurnShader::PageTurnShader()
    : _shader(quarlo::pictureShader(std::string(paperSource) + pageTurnSource, {{"page1", Sampler{0}},
                                                                                {"progress"},
                                                                                {"tana"},
                                                                                {"m11"},
                                                                                {"m12"},
                                                                                {"m13"},
                                                                                {"m21"},
                                                                                {"m22"},
                                                                                {"m23"},
                                                                                {"m31"},
                                                                                {"m32"},
                                                                                {"m33"},
                                                                                {"stack", 0}})) {
    setProgress(0);
}

void PageTurnShader::setProgress(double value) {
    const TurnedSheet sheet = turnedSheet(value);
    _shader->set(Uniform::progress, std::min(value, 1.0));
    _shader->set(Uniform::tana, sheet.slant);
    _shader->set(Uniform::m11, sheet.m11);
    _shader->set(Uniform::m12, sheet.m12);
    _shader->set(Uniform::m13, sheet.m13);
    _shader->set(Uniform::m21, sheet.m21);
    _shader->set(Uniform::m22, sheet.m22);
    _shader->set(Uniform::m23, sheet.m23);
}

void PageTurnShader::showStack(bool show) { _shader->set(Uniform::stack, show ? 1 : 0); }

}  // namespace vandrel
