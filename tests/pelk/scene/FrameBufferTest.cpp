#include "pelk/scene/FrameBuffer.h"

#include "pelk/render/unusedProgram.h"

#include "support/Stage.h"
#include "support/pixels.h"

#include <gtest/gtest.h>

using namespace pelk;

namespace {

/// A sheet over the whole window that shows a texture upright.
struct Screen {
    Screen(const Stage& stage, std::shared_ptr<TextureSource> texture, const Rect& uv)
        : layer(stage.viewport()) {
        const auto deck = std::make_shared<QuadDeck>();
        deck->setTexture(std::move(texture));
        deck->setRect(Rect::centered(stage.window.size()));
        deck->setUVRect(uv);
        prop.setDeck(deck);
        layer.insert(prop);
    }
    Layer layer;
    Prop prop;
};

std::shared_ptr<Texture> redAboveGreen() {
    auto texture = textureOf({{redPixel}, {greenPixel}});
    texture->setFilter(Filter::nearest);
    return texture;
}

Image frameOf(Stage& stage) {
    stage.platform.renderer.drawFrame(stage.window.size());
    return stage.platform.renderer.readWindow(stage.window.size());
}

/// A city that is drawn into a buffer, and a screen that shows the buffer.
struct BufferedCity {
    BufferedCity() {
        buffer->setRenderTable({&city.layer});
        stage.platform.renderer.setBufferTable({buffer.get()});
        stage.platform.renderer.setScreenTable({&screen.layer});
    }
    Stage stage;
    Screen city{stage, redAboveGreen(), {0, 1, 1, 0}};
    std::shared_ptr<FrameBuffer> buffer = std::make_shared<FrameBuffer>(stage.window.size());
    Screen screen{stage, buffer, {0, 0, 1, 1}};
};

}  // namespace

TEST(FrameBuffer, IsShownThroughAShader) {
    Stage stage;
    Screen city(stage, redAboveGreen(), {0, 1, 1, 0});
    const auto buffer = std::make_shared<FrameBuffer>(Size{50, 50});
    // As large as the buffer, but showing as much as the window.
    city.layer.setViewport(std::make_shared<Viewport>(Viewport{{50, 50}, stage.window.size()}));
    buffer->setRenderTable({&city.layer});
    stage.platform.renderer.setBufferTable({buffer.get()});

    const auto program = std::make_shared<ShaderProgram>(plainVertexSource(), R"(
        precision highp float;
        uniform sampler2D source, second;
        uniform float brightness;
        varying vec2 uvVarying;
        void main() {
            gl_FragColor = texture2D(source, uvVarying).grba * brightness + texture2D(second, uvVarying);
            gl_FragColor.a = 1.0;
        })",
                                                         std::vector<ShaderProgram::Uniform>{
                                                             {"source", ShaderProgram::Sampler{0}},
                                                             {"second", ShaderProgram::Sampler{1}},
                                                             {"brightness", 1.0f},
                                                         });
    const auto pictures = std::make_shared<MultiTexture>(2);
    pictures->set(0, buffer);
    pictures->set(1, textureOf({{{0, 0, 100, 0}}}));
    Screen screen(stage, pictures, {0, 0, 1, 1});
    const auto shader = std::make_shared<Shader>(program);
    shader->set(2, 0.5f);
    screen.prop.setShader(shader);
    stage.platform.renderer.setScreenTable({&screen.layer});

    expectPixels(frameOf(stage), {
                                     {"red became green above", 50, 20, {0, 128, 100, 255}},
                                     {"green became red below", 50, 80, {128, 0, 100, 255}},
                                 });
}

TEST(FrameBuffer, KeepsItsLastPictureWithoutAClearColor) {
    BufferedCity scene;
    const std::vector<ExpectedPixel> expected = {{"above", 50, 20, redPixel}, {"below", 50, 80, greenPixel}};
    expectPixels(frameOf(scene.stage), expected);

    // It draws its own picture into itself, frame after frame.
    scene.buffer->setClearColor(std::nullopt);
    scene.buffer->setRenderTable({&scene.screen.layer});
    for (int i = 0; i < 3; ++i) expectPixels(frameOf(scene.stage), expected);
}

TEST(FrameBuffer, EverythingComesBackAfterTheDeviceWasLost) {
    BufferedCity scene;
    (void)frameOf(scene.stage);

    scene.stage.platform.renderer.contextRestored();
    expectPixels(frameOf(scene.stage), {{"above", 50, 20, redPixel}, {"below", 50, 80, greenPixel}});
}

TEST(Shader, APictureBehindAMaskIsSeenOnceItHasArrived) {
    Stage stage;
    const auto picture = std::make_shared<Texture>();
    picture->loadLater("on its way");
    const auto pictures = std::make_shared<MultiTexture>(2);
    pictures->set(0, picture);
    pictures->set(1, textureOf({{{255, 255, 255, 255}}}));
    Screen screen(stage, pictures, {0, 1, 1, 0});
    screen.prop.setShader(
        std::make_shared<Shader>(std::make_shared<ShaderProgram>(plainVertexSource(), R"(
            precision highp float;
            uniform sampler2D image, mask;
            varying vec2 uvVarying;
            void main() {
                float alpha = texture2D(mask, uvVarying).a;
                gl_FragColor = vec4(texture2D(image, uvVarying).rgb * alpha, alpha);
            })",
                                                                 std::vector<ShaderProgram::Uniform>{
                                                                     {"image", ShaderProgram::Sampler{0}},
                                                                     {"mask", ShaderProgram::Sampler{1}},
                                                                 })));
    Screen ground(stage, textureOf({{greenPixel}}), {0, 1, 1, 0});
    const std::vector<Layer*> both{&ground.layer, &screen.layer};
    expectPixels(stage.draw(both), {{"no black hole meanwhile", 50, 50, greenPixel}});
    picture->set({1, 1, {255, 0, 0, 255}});
    expectPixels(stage.draw(both), {{"the picture", 50, 50, redPixel}});
}

TEST(Shader, OneThatDoesNotCompileDrawsPlainly) {
    Stage stage;
    Screen screen(stage, textureOf({{greenPixel}}), {0, 1, 1, 0});
    screen.prop.setShader(std::make_shared<Shader>(std::make_shared<ShaderProgram>(
        plainVertexSource(), "void main() { nonsense }", std::vector<ShaderProgram::Uniform>{{"x", 1.0f}})));
    expectPixels(stage.draw({&screen.layer}), {{"the picture itself", 50, 50, greenPixel}});
}

TEST(Shader, AreMadeReadyOneAFrameBeforeTheyAreNeeded) {
    while (takeUnusedProgram()) {
    }
    const ShaderProgram sound(plainVertexSource(), "void main() { gl_FragColor = vec4(1.0); }", {});
    const ShaderProgram broken(plainVertexSource(), "void main() { nonsense }", {});
    const ShaderProgram last(plainVertexSource(), "void main() { gl_FragColor = vec4(0.5); }", {});

    BufferedCity scene;
    const std::vector<ExpectedPixel> unchanged = {{"above", 50, 20, redPixel}, {"below", 50, 80, greenPixel}};
    expectPixels(frameOf(scene.stage), unchanged);
    expectPixels(frameOf(scene.stage), unchanged);
    EXPECT_EQ(takeUnusedProgram(), &last);
    expectPixels(frameOf(scene.stage), unchanged);
}
