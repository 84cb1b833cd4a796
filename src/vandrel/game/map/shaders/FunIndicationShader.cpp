#include "vandrel/game/map/shaders/FunIndicationShader.h"

#include "pelk/Platform.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/shaders/pictureShader.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/system/RenderService.h"
#include "vandrel/config/frameworkSettings.h"
#include "vandrel/game/map/StructureMap.h"

#include <cmath>

namespace vandrel {
namespace {

using Sampler = pelk::ShaderProgram::Sampler;

/// Screen widths from one picture of clouds to the next, seen from the nearest.
constexpr double CLOUD_TEXTURE_SCALE = 5;
/// Screen widths and heights that the clouds drift in a second.
constexpr double CLOUD_SCROLL_SPEED_HOR = 0.1, CLOUD_SCROLL_SPEED_VERT = 0.025;

enum Uniform : std::size_t { scene, mask, clouds, zoom, cloudX, cloudY };

// The mask is white where no light shines. The clouds' colours are already multiplied by their alpha; between
// them lies a veil of shade, without which tint and light would bleach the streets.
const char* const source = R"(
uniform sampler2D scene;
uniform sampler2D mask;
uniform sampler2D clouds;
uniform float zoom;
uniform float cloudX;
uniform float cloudY;
void main() {
    vec4 city = texture2D(scene, uvVarying);
    float dull = texture2D(mask, uvVarying).r;
    float light = dot(city.rgb, vec3(0.299, 0.587, 0.114)) * 1.04;
    vec4 cloud = texture2D(clouds, fract((uvVarying - 0.5) * zoom / 5.0 + vec2(cloudX, cloudY)));
    vec3 grey = vec3(light) * (1.0 - cloud.a) + cloud.rgb;
    vec3 tint = 0.3 * vec3(uvVarying.x, uvVarying.y, 0.8 - uvVarying.x + 0.333 * uvVarying.y);
    gl_FragColor = mix(city, vec4(grey + tint, city.a), dull);
})";

double partOf(double value) { return value - std::floor(value); }

}  // namespace

FunIndicationShader::FunIndicationShader(const StructureMap& map)
    : _shader(quarlo::pictureShader(source, {{"scene", Sampler{0}},
                                             {"mask", Sampler{1}},
                                             {"clouds", Sampler{2}},
                                             {"zoom", 1.0f},
                                             {"cloudX", 0.0f},
                                             {"cloudY", 0.0f}})) {
    quarlo::RenderService& render = quarlo::renderService();
    const pelk::Size screen = render.getWindowSize();
    // A coarse picture of the lights gives soft edges for nothing.
    _mask = std::make_shared<quarlo::FrameBuffer>(
        screen, quarlo::FrameBuffer::Options{.divisor = 2 * blurSettings(screen.width).funScale});
    _mask->getBuffer()->setClearColor(pelk::Color{1, 1, 1, 1});
    _mask->setRenderTable({map.getColoringLayer()});
    map.getColoringLayer()->setViewport(
        std::make_shared<const pelk::Viewport>(pelk::Viewport{_mask->getBuffer()->size(), screen}));
    _mask->setOffscreen(true);

    const auto& main = render.getMainFrameBuffer();
    _mix = std::make_shared<quarlo::FrameBuffer>(
        screen,
        quarlo::FrameBuffer::Options{
            .textures = {_mask->getBuffer(), quarlo::deckService().getTextureData("ui/c3.png").texture},
            .renderedTexture = main->getBuffer()});
    _mix->setShader(_shader);
    // The screen shows a finished picture, so that it can stand still while something covers the city.
    _city = std::make_shared<quarlo::FrameBuffer>(screen);
    _city->setRenderTable({_mix->getLayer()});
    // After all that moves the camera, or the clouds would slip over the city by a frame's way.
    pelk::platform().beforeDrawing = [this](double) { followCamera(); };
}

void FunIndicationShader::start() {
    quarlo::RenderService& render = quarlo::renderService();
    render.getMainFrameBuffer()->setOffscreen(true);
    render.addFrameBuffer(_mask);
    render.addFrameBuffer(_city);
}

void FunIndicationShader::disableShader() { quarlo::renderService().setWorldStill(true); }
void FunIndicationShader::enableShader() { quarlo::renderService().setWorldStill(false); }

FunIndicationShader::~FunIndicationShader() {
    pelk::platform().beforeDrawing = nullptr;
    quarlo::RenderService& render = quarlo::renderService();
    render.getMainFrameBuffer()->setOffscreen(false);
    render.removeFrameBuffer(_city);
    render.removeFrameBuffer(_mask);
}

void FunIndicationShader::followCamera() {
    const auto& camera = quarlo::cameraController().getCamera();
    const pelk::Size screen = quarlo::renderService().getWindowSize();
    const double time = pelk::platform().clock.deviceTime();
    _shader->set(Uniform::zoom, camera->getScl().x);
    _shader->set(Uniform::cloudX, partOf((camera->getLoc().x / screen.width - CLOUD_SCROLL_SPEED_HOR * time) /
                                         CLOUD_TEXTURE_SCALE));
    _shader->set(
        Uniform::cloudY,
        partOf((camera->getLoc().y / screen.height - CLOUD_SCROLL_SPEED_VERT * time) / CLOUD_TEXTURE_SCALE));
}

}  // namespace vandrel
