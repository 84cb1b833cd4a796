#pragma once

#include "pelk/base/geometry.h"
#include "quarlo/animation/Recolor.h"

#include <array>
#include <map>
#include <optional>
#include <string>
#include <variant>
#include <vector>

namespace quarlo {

struct ImageLayer {
    std::string texture;
    pelk::Size size;
    pelk::Vec2 pivot;
    double scale = 1;
    bool wrap = false;
    std::optional<pelk::Color> color{};
    std::string name{};
    /// Pictures for the other texture units of a shader.
    std::vector<std::string> moreTextures{};
};

struct SkeletonLayer {
    std::string file;
    /// With an atlas the platform's native runtime draws the skeleton, without one the script runtime.
    std::optional<std::string> atlas;
    std::string skin;
    double scale = 1;
    bool flipX = false, flipY = false;
    /// What the game calls an animation, and its name in the file.
    std::map<std::string, std::string> animations = {{"idle", "idle"}};
    /// Text slots by their tag: a factor on the width and height of the text box.
    std::map<std::string, pelk::Vec2> textBoxScale;
    bool needsAnimationCallback = false;
    /// The skeleton rests in its setup pose.
    bool skipAnimationStart = false;
};

struct FrameAnimationLayer {
    std::string file;
    pelk::Size size;
    /// A further offset, for animations that ask for it.
    std::optional<pelk::Vec2> extraOffset;
    /// The palettes of its parts stay for the whole run.
    bool strongShaderCache = false;
    /// The animation that the figure starts with.
    std::string animation{};
    bool playOnce = false;
};

struct ParticleLayer {
    std::string file;
    double scale = 1;
    std::optional<pelk::Vec2> emitterAngle;  ///< lowest and highest, in degrees
    std::optional<double> stopEmitTime;      ///< seconds until no new particles come
    std::optional<double> destroyTime;       ///< seconds until the whole drawable is gone
};

struct LayerDescription {
    /// By this name the drawable's owner finds the layer again.
    std::string id;
    /// The way from the drawable's own place, y up.
    pelk::Vec2 offset;
    /// What is added to the drawable's draw priority.
    double priority = 0;
    std::variant<ImageLayer, SkeletonLayer, FrameAnimationLayer, ParticleLayer> kind;
};

/// What an animated figure shows in place of what its owner gives it. Each list holds an entry for each part;
/// an empty one replaces nothing.
struct FigureParts {
    struct Tint {
        /// Red, green, blue and alpha; for `hsv` hue, saturation, value and alpha.
        std::array<double, 4> color = {1, 1, 1, 1};
        int palette = 0;
    };
    std::vector<std::string> parts;
    std::vector<Tint> colors;
    std::vector<Recolor> shaders;
};

/// How something on the map is drawn: its layers, from the lowest to the highest.
struct DrawableDescription {
    std::vector<LayerDescription> layers;
    std::map<std::string, FigureParts> partsMap;  ///< by the figure's layer
    pelk::Vec2 scale = {1, 1};
};

}  // namespace quarlo
