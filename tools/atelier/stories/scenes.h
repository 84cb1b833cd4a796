#pragma once

#include "atelier/people/Brush.h"

#include <array>
#include <string_view>

namespace atelier::stories {

/// One picture, one joke, understood before the text is read. A scene fills `frame`.
using Scene = void (*)(people::Brush&);
using Scenes = std::array<Scene, 8>;

// The magazine's stories in their order, eight in a file.
extern const Scenes scenes01To08, scenes09To16, scenes17To24, scenes25To32, scenes33To40;

/// What the magazine shows during the first steps, until a story's picture has arrived, and behind the last
/// story.
struct NamedScene {
    std::string_view name;
    Scene draw;
};
extern const std::array<NamedScene, 4> furtherScenes;

}  // namespace atelier::stories
