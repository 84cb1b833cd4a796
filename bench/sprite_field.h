#pragma once

#include <chrono>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <ctime>
#include <numbers>
#include <vector>

/// What sprites.cpp and sprites_peer.cpp both draw, and how both are measured: blended sprites of 64x64
/// pixels, scattered over a window of 1136x640, each turning about its middle.
namespace sprite_field {

constexpr int width = 1136, height = 640, side = 64;

struct Place {
    double x, y;        // pixels from the upper left corner
    double startAngle;  // radians, clockwise on the screen
};

inline std::vector<Place> scatter(int count) {
    std::uint32_t state = 12345;
    const auto next = [&state] {
        state = state * 1664525 + 1013904223;
        return (state >> 8) / 16777216.0;
    };
    std::vector<Place> places(static_cast<std::size_t>(count));
    for (Place& place : places) {
        place.x = next() * width;
        place.y = next() * height;
        place.startAngle = next() * 2 * std::numbers::pi;
    }
    return places;
}

constexpr double turnPerFrame = 0.02;

/// The opacity of a white disc with a soft border, at a pixel of the sprite.
inline std::uint8_t opacityAt(int x, int y) {
    const double distance = std::hypot(x - side / 2 + 0.5, y - side / 2 + 0.5);
    const double opacity = (side / 2 - distance) / 8;
    return static_cast<std::uint8_t>(200 * std::fmin(std::fmax(opacity, 0), 1));
}

/// How large a sprite is drawn: in full, or shrunk until it touches no pixel. The second leaves what the
/// program itself costs.
struct Scene {
    const char* name;
    double scale;
    int count;
    int frames;
};
constexpr Scene scenes[] = {
    {"1000", 1, 1000, 60},
    {"5000", 1, 5000, 30},
    {"20000", 1, 20000, 10},
    {"1000_points", 1e-3, 1000, 300},
    {"5000_points", 1e-3, 5000, 300},
    {"20000_points", 1e-3, 20000, 100},
};

/// Times frames from here on; CPU time is that of all threads.
class Stopwatch {
public:
    void print(const char* program, const Scene& scene) const {
        const std::chrono::duration<double, std::milli> wall = std::chrono::steady_clock::now() - _begin;
        const double cpu = 1000.0 * static_cast<double>(std::clock() - _cpuBegin) / CLOCKS_PER_SEC;
        std::printf("%s_%s_wall_ms %.3f ms\n", program, scene.name, wall.count() / scene.frames);
        std::printf("%s_%s_cpu_ms %.3f ms\n", program, scene.name, cpu / scene.frames);
    }

private:
    std::chrono::steady_clock::time_point _begin = std::chrono::steady_clock::now();
    std::clock_t _cpuBegin = std::clock();
};

}  // namespace sprite_field
