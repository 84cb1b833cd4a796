#include "sprite_field.h"

#include "pelk/Platform.h"
#include "pelk/scene/Layer.h"
#include "pelk/window/Window.h"

#include <deque>
#include <string>

using namespace sprite_field;

namespace {

constexpr double kDegrees = 180 / std::numbers::pi;
constexpr int kWarmUpFrames = 5;

std::shared_ptr<pelk::QuadDeck> disc() {
    pelk::Image image{kSide, kSide, {}};
    for (int y = 0; y < kSide; ++y) {
        for (int x = 0; x < kSide; ++x) image.pixels.insert(image.pixels.end(), 4, opacityAt(x, y));
    }
    auto texture = std::make_shared<pelk::Texture>();
    texture->set(std::move(image));
    auto deck = std::make_shared<pelk::QuadDeck>();
    deck->setTexture(texture);
    deck->setRect(pelk::Rect::centered({kSide, kSide}));
    return deck;
}

struct SpriteScene {
    SpriteScene(const Scene& scene, const pelk::Window& window, const std::shared_ptr<pelk::QuadDeck>& deck)
        : layer(std::make_shared<pelk::Viewport>(pelk::Viewport{window.size(), window.size()})) {
        for (const Place& place : scatter(scene.count)) {
            pelk::Prop& sprite = sprites.emplace_back(deck);
            sprite.setLoc(place.x - kWidth / 2.0, kHeight / 2.0 - place.y);
            sprite.setRot(-place.startAngle * kDegrees);
            sprite.setScl(scene.scale);
            layer.insert(sprite);
        }
    }

    void turn() {
        for (pelk::Prop& sprite : sprites) sprite.setRot(sprite.getRot() - kTurnPerFrame * kDegrees);
    }

    pelk::Layer layer;
    std::deque<pelk::Prop> sprites;
};

void measure(const Scene& scene, pelk::Platform& platform, pelk::Window& window,
             const std::shared_ptr<pelk::QuadDeck>& deck) {
    SpriteScene sprites(scene, window, deck);
    platform.renderer.setScreenTable({&sprites.layer});

    const auto run = [&](int frames) {
        window.run([&, left = frames]() mutable {
            sprites.turn();
            if (--left == 0) window.quit();
        });
        // The device works on behind the program; reading a pixel waits for it.
        (void)platform.renderer.readWindow({1, 1});
    };
    run(kWarmUpFrames);
    const Stopwatch stopwatch;
    run(scene.frames);
    stopwatch.print("sprites", scene);
    platform.renderer.setScreenTable({});
}

}  // namespace

/// With a file's name, it writes its first picture there in place of measuring.
int main(int count, char** arguments) {
    pelk::Platform platform;
    pelk::Window window({.size = {kWidth, kHeight}, .frames = 1 << 30});
    const auto deck = disc();
    if (count > 1) {
        SpriteScene scene(kScenes[0], window, deck);
        platform.renderer.setScreenTable({&scene.layer});
        scene.turn();
        platform.renderer.drawFrame(window.size());
        return pelk::writePng(platform.renderer.readWindow(window.size()), arguments[1]) ? 0 : 1;
    }
    for (const Scene& scene : kScenes) measure(scene, platform, window, deck);
}
