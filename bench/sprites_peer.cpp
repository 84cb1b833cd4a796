// The same sprites through SDL's own renderer, one batch of triangles a frame: what sprites.cpp is held
// against.
#include "sprite_field.h"

#include "pelk/render/Image.h"

#include <SDL.h>

using namespace sprite_field;

namespace {

constexpr int warmUpFrames = 5;

SDL_Texture* disc(SDL_Renderer* renderer) {
    std::vector<std::uint8_t> pixels;
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) pixels.insert(pixels.end(), {255, 255, 255, opacityAt(x, y)});
    }
    SDL_Texture* texture =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, side, side);
    SDL_UpdateTexture(texture, nullptr, pixels.data(), side * 4);
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    return texture;
}

class Field {
public:
    explicit Field(const Scene& scene) : _places(scatter(scene.count)), _half(side / 2.0 * scene.scale) {
        _vertices.resize(_places.size() * 4);
        for (int corner = 0; corner < scene.count * 4; corner += 4) {
            _indices.insert(_indices.end(), {corner, corner + 1, corner + 2, corner, corner + 2, corner + 3});
        }
    }

    void draw(SDL_Renderer* renderer, SDL_Texture* texture) {
        SDL_Vertex* vertex = _vertices.data();
        for (Place& place : _places) {
            place.startAngle += turnPerFrame;
            const double c = std::cos(place.startAngle) * _half, s = std::sin(place.startAngle) * _half;
            *vertex++ = vertexAt(place.x - c + s, place.y - s - c, 0, 0);
            *vertex++ = vertexAt(place.x + c + s, place.y + s - c, 1, 0);
            *vertex++ = vertexAt(place.x + c - s, place.y + s + c, 1, 1);
            *vertex++ = vertexAt(place.x - c - s, place.y - s + c, 0, 1);
        }
        SDL_RenderGeometry(renderer, texture, _vertices.data(), static_cast<int>(_vertices.size()),
                           _indices.data(), static_cast<int>(_indices.size()));
    }

private:
    static SDL_Vertex vertexAt(double x, double y, float u, float v) {
        return {{static_cast<float>(x), static_cast<float>(y)}, {255, 255, 255, 255}, {u, v}};
    }

    std::vector<Place> _places;
    double _half;
    std::vector<SDL_Vertex> _vertices;
    std::vector<int> _indices;
};

void measure(const Scene& scene, SDL_Renderer* renderer, SDL_Texture* texture) {
    Field field(scene);
    const auto run = [&](int frames) {
        for (int frame = 0; frame < frames; ++frame) {
            for (SDL_Event event; SDL_PollEvent(&event);) {
            }
            SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
            SDL_RenderClear(renderer);
            field.draw(renderer, texture);
            SDL_RenderPresent(renderer);
        }
        std::uint32_t pixel = 0;
        const SDL_Rect corner{0, 0, 1, 1};
        SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, 4);
    };
    run(warmUpFrames);
    const Stopwatch stopwatch;
    run(scene.frames);
    stopwatch.print("peer", scene);
}

}  // namespace

/// With a file's name, it writes its first picture there in place of measuring.
int main(int count, char** arguments) {
    SDL_Init(SDL_INIT_VIDEO);
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
    SDL_Window* window = SDL_CreateWindow("Peer", 0, 0, width, height, SDL_WINDOW_OPENGL);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    if (!renderer) {
        std::fprintf(stderr, "No renderer: %s\n", SDL_GetError());
        return 1;
    }
    SDL_Texture* texture = disc(renderer);
    if (count > 1) {
        Field(scenes[0]).draw(renderer, texture);
        pelk::Image image{width, height, std::vector<std::uint8_t>(width * height * 4)};
        SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_RGBA32, image.pixels.data(), width * 4);
        return pelk::writePng(image, arguments[1]) ? 0 : 1;
    }
    for (const Scene& scene : scenes) measure(scene, renderer, texture);
    SDL_Quit();
}
