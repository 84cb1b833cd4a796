/*
 * Carries the rectangle of a mask node to a fragment shader in window pixels. linkProp() hangs an
 * inner node under the mask, the owner writes width and height into getSizeColor(), and update()
 * adds scale, middle and turn. The shader turns each fragment back by that angle and fades it by
 * its distance from the rectangle.
 */
#include "quarlo/rig/MaskShader.h"

#include "quarlo/shaders/pictureShader.h"

#include <cmath>
#include <numbers>

namespace quarlo {
namespace {

// Pictures are already multiplied by their alpha, so fading them takes one factor for all channels.
const char* const maskSource = R"(
uniform sampler2D image;
uniform float propWidth;
uniform float propHeight;
uniform float propScaleX;
uniform float propScaleY;
uniform float propX;
uniform float propY;
uniform float propRot;
uniform float screenSize;
void main() {
    float c = cos(radians(-propRot));
    float s = sin(radians(-propRot));
    vec2 way = gl_FragCoord.xy - vec2(propX, screenSize - propY);
    vec2 turned = vec2(c * way.x - s * way.y, s * way.x + c * way.y);
    vec2 size = vec2(propWidth * propScaleX, propHeight * propScaleY);
    float distance = length(max(abs(turned) - size / 2.0, 0.0));
    gl_FragColor = texture2D(image, uvVarying) * max(1.0 - distance, 0.0);
})";

// The order must match the list in makeShader(), as these values tell set() which uniform is
// meant.
enum Uniform : std::size_t {
    image,
    propWidth,
    propHeight,
    propScaleX,
    propScaleY,
    propX,
    propY,
    propRot,
    screenSize
};

/// Each bar has values of its own, but compiling takes longer than a frame.
std::shared_ptr<pelk::Shader> makeShader() {
    static const auto shared = pictureShader(maskSource, {{"image", pelk::ShaderProgram::Sampler{0}},
                                                          {"propWidth"},
                                                          {"propHeight"},
                                                          {"propScaleX"},
                                                          {"propScaleY"},
                                                          {"propX"},
                                                          {"propY"},
                                                          {"propRot"},
                                                          {"screenSize"}});
    // A copy for each mask; a shared shader would show the values of whichever was updated last.
    return std::make_shared<pelk::Shader>(*shared);
}

}  // namespace

MaskShader::MaskShader() : _shader(makeShader()) {}

void MaskShader::linkProp(pelk::Node* mask) {
    _mask.setTransformParent(mask);
    _linked = mask != nullptr;
}

void MaskShader::update(const pelk::Layer& layer) {
    if (!_linked || !layer.getViewport()) return;
    // The lengths of the transformed axes are the scales, whatever the turn: at 90 degrees and
    // scale 2, a is 0 and b is 2 or -2, and hypot gives 2. A width of 100 at scale 0.5 covers 50
    // pixels; a fragment 25.4 from the middle along that axis is 0.4 outside and keeps 0.6 of its
    // colour.
    const pelk::Transform toPixels = layer.getView() * layer.getWorldTransform() * _mask.getWorldTransform();
    _sizeColor.b = static_cast<float>(std::hypot(toPixels.a, toPixels.b));
    _sizeColor.a = static_cast<float>(std::hypot(toPixels.c, toPixels.d));
    const pelk::Vec2 middle = layer.worldToWnd(_mask.getWorldLoc());

    _shader->set(propWidth, _sizeColor.r);
    _shader->set(propHeight, _sizeColor.g);
    _shader->set(propScaleX, _sizeColor.b);
    _shader->set(propScaleY, _sizeColor.a);
    _shader->set(propX, middle.x);
    _shader->set(propY, middle.y);
    // In degrees, because the shader applies radians() to it.
    _shader->set(propRot, std::atan2(toPixels.b, toPixels.a) * 180 / std::numbers::pi);
    // gl_FragCoord counts from the bottom, so the shader subtracts propY from this height.
    _shader->set(screenSize, layer.getViewport()->pixels.height);
}

}  // namespace quarlo
