#pragma once

#include "quarlo/animation/FrameAnimation.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace quarlo {

/// An animation's name leads to its directions, in degrees.
using NamedAnimations = std::map<std::string, std::map<double, std::shared_ptr<FrameAnimation>>>;

/// Reads the frame-animation files, each once for the whole run.
class AnimationService {
public:
    static constexpr const char* kClassName = "quarlo.animation.AnimationService";

    /// Empty when the file can't be read; then the next call tries again.
    [[nodiscard]] const NamedAnimations& getNamedAnimations(const std::string& file);
    /// Finds the pictures of these parts for every animation of the file, so that nobody waits for them
    /// later.
    void addParts(const std::string& file, const std::vector<std::string>& parts);

private:
    std::map<std::string, NamedAnimations> _files;
};

[[nodiscard]] AnimationService& animationService();

}  // namespace quarlo
