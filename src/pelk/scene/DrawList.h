#pragma once

#include "pelk/scene/Prop.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

namespace pelk {

/// A corner in clip space, with its texture coordinates and a premultiplied colour of four bytes.
struct Vertex {
    float x = 0, y = 0;
    float u = 0, v = 0;
    std::uint32_t color = 0;
};

/// Neighbours that look alike: one draw call.
struct DrawBatch {
    std::shared_ptr<TextureSource> texture;  // nullptr is plain white
    std::shared_ptr<Shader> shader;          // nullptr is the plain one
    Blend blend = Blend::normal;
    std::size_t firstQuad = 0;
    std::size_t quads = 0;
};

/// A picture as the graphics device takes it: four vertices for each quad.
struct DrawList {
    std::vector<Vertex> vertices;
    std::vector<DrawBatch> batches;

    void clear() {
        vertices.clear();
        batches.clear();
    }
};

}  // namespace pelk
