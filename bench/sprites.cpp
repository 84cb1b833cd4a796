#include "allocations.h"
#include "sprite_field.h"

#include "pelk/Platform.h"
#include "pelk/scene/Layer.h"
#include "pelk/window/Window.h"

#include <deque>
#include <functional>
#include <memory>

using namespace sprite_field;

namespace {

constexpr double degrees = 180 / std::numbers::pi;
constexpr int warmUpFrames = 5;

std::shared_ptr<pelk::QuadDeck> disc() {
    pelk::Image image{side, side, {}};
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) image.pixels.insert(image.pixels.end(), 4, opacityAt(x, y));
    }
    auto texture = std::make_shared<pelk::Texture>();
    texture->set(std::move(image));
    auto deck = std::make_shared<pelk::QuadDeck>();
    deck->setTexture(texture);
    deck->setRect(pelk::Rect::centered({side, side}));
    return deck;
}

struct SpriteScene {
    SpriteScene(const Scene& scene, const pelk::Window& window, const std::shared_ptr<pelk::QuadDeck>& deck)
        : layer(std::make_shared<pelk::Viewport>(pelk::Viewport{window.size(), window.size()})) {
        for (const Place& place : scatter(scene.count)) {
            pelk::Prop& sprite = sprites.emplace_back(deck);
            sprite.setLoc(place.x - width / 2.0, height / 2.0 - place.y);
            sprite.setRot(-place.startAngle * degrees);
            sprite.setScl(scene.scale);
            layer.insert(sprite);
        }
    }

    void turn() {
        for (pelk::Prop& sprite : sprites) sprite.setRot(sprite.getRot() - turnPerFrame * degrees);
    }

    pelk::Layer layer;
    std::deque<pelk::Prop> sprites;
};

class Measurement {
public:
    void run(const Scene& scene) {
        SpriteScene sprites(scene, _window, _deck);
        _platform.renderer.setScreenTable({&sprites.layer});
        drawFrames(warmUpFrames, [&] { sprites.turn(); });
        const Stopwatch stopwatch;
        drawFrames(scene.frames, [&] { sprites.turn(); });
        stopwatch.print("sprites", scene);
    }

    /// Nothing moves.
    void runStill(const Scene& scene) {
        SpriteScene sprites(scene, _window, _deck);
        _platform.renderer.setScreenTable({&sprites.layer});
        drawFrames(warmUpFrames, [] {});
        const std::size_t before = allocations;
        const Stopwatch stopwatch;
        drawFrames(scene.frames, [] {});
        stopwatch.print("sprites_still", scene);
        std::printf("sprites_still_%s_allocations %.2f count\n", scene.name,
                    static_cast<double>(allocations - before) / scene.frames);
    }

    [[nodiscard]] bool writePicture(const char* path) {
        SpriteScene sprites(scenes[0], _window, _deck);
        _platform.renderer.setScreenTable({&sprites.layer});
        sprites.turn();
        _platform.renderer.drawFrame(_window.size());
        return pelk::writePng(_platform.renderer.readWindow(_window.size()), path);
    }

private:
    void drawFrames(int frames, const std::function<void()>& onFrame) {
        _window.run([&] {
            onFrame();
            if (--frames == 0) _window.quit();
        });
        // The device works on behind the program; reading a pixel waits for it.
        (void)_platform.renderer.readWindow({1, 1});
    }

    pelk::Platform _platform;
    pelk::Window _window{{.size = {width, height}, .frames = 1 << 30}};
    std::shared_ptr<pelk::QuadDeck> _deck = disc();
};

}  // namespace

/// With a file's name, it writes its first picture there in place of measuring.
int main(int count, char** arguments) {
    Measurement measurement;
    if (count > 1) return measurement.writePicture(arguments[1]) ? 0 : 1;
    for (const Scene& scene : scenes) measurement.run(scene);
    measurement.runStill({"5000_points", 1e-3, 5000, 300});
}
