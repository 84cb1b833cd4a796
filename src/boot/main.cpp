#include "boot/CommandLine.h"
#include "pelk/Platform.h"
#include "pelk/render/Painter.h"
#include "pelk/scene/Layer.h"

#include <cstdio>
#include <exception>
#include <memory>
#include <numbers>

namespace {

/// A grey street under a turning sun.
class Street {
public:
    explicit Street(pelk::Size window)
        : _layer(std::make_shared<pelk::Viewport>(pelk::Viewport{window, {1136, 640}})),
          _sun(std::make_shared<pelk::CallbackDeck>(pelk::Rect::centered({200, 200}), paintSun)),
          _houses(std::make_shared<pelk::CallbackDeck>(pelk::Rect::centered({1136, 640}), paintHouses)) {
        _sun.setLoc(330, 170);
        _layer.insert(_sun);
        _layer.insert(_houses);
    }

    void turnSun() { _sun.setRot(_sun.getRot() + 0.5); }

    [[nodiscard]] pelk::Layer& layer() { return _layer; }

private:
    static void paintSun(pelk::Painter& painter) {
        constexpr pelk::Color kWarm{1, 0.8f, 0.3f, 1};
        for (int ray = 0; ray < 12; ++ray) {
            const double angle = ray * std::numbers::pi / 6;
            painter.line({}, pelk::Vec2{std::cos(angle), std::sin(angle)} * 100, 8, kWarm);
        }
        painter.fillCircle({}, 60, kWarm);
    }

    static void paintHouses(pelk::Painter& painter) {
        for (int house = 0; house < 8; ++house) {
            const double left = -568 + house * 142;
            const double height = 150 + (house * 67) % 110;
            const float grey = 0.45f + 0.04f * static_cast<float>(house % 4);
            painter.fillRect({left, -320, left + 136, -320 + height}, {grey, grey, grey, 1});
            for (double y = -300; y < -360 + height; y += 50) {
                painter.fillRect({left + 24, y, left + 54, y + 30}, {0.9f, 0.85f, 0.6f, 1});
                painter.fillRect({left + 82, y, left + 112, y + 30}, {0.3f, 0.32f, 0.36f, 1});
            }
        }
    }

    pelk::Layer _layer;
    pelk::Prop _sun, _houses;
};

void play(const CommandLine& line) {
    pelk::Platform platform;
    pelk::Window window(line.window);
    Street street(window.size());
    platform.renderer.setClearColor({0.62f, 0.68f, 0.74f, 1});
    platform.renderer.setScreenTable({&street.layer()});
    window.run([&] { street.turnSun(); });
}

}  // namespace

int main(int count, char** arguments) {
    const std::optional<CommandLine> line = readCommandLine({arguments + 1, arguments + count});
    if (!line) return 2;
    if (line->help) {
        std::fputs(helpText().c_str(), stdout);
        return 0;
    }
    try {
        play(*line);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "The game cannot run: %s\n", error.what());
        return 1;
    }
}
