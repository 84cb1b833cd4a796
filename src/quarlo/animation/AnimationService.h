#pragma once

#include "quarlo/animation/AnimationData.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace quarlo {

using Animations = std::vector<std::shared_ptr<AnimationData>>;
/// An animation's name leads to its directions, in degrees.
using NamedAnimations = std::map<std::string, std::map<double, std::shared_ptr<AnimationData>>>;

/// Reads the frame-animation files, each once for the whole run.
class AnimationService {
public:
    static constexpr const char* kClassName = "quarlo.animation.AnimationService";

    /// Reads a file; once is enough. One that can't be read is tried again by the next call.
    void load(const std::string& file);
    [[nodiscard]] bool isLoaded(const std::string& file) const { return _files.contains(file); }
    /// Adds an animation by hand, in place of another with the same name and direction.
    void add(const std::string& file, std::shared_ptr<AnimationData> animation);

    // These read the file first. What can't be read has no animations.

    /// All animations, in the file's order.
    [[nodiscard]] const Animations& getAnimations(const std::string& file);
    [[nodiscard]] const NamedAnimations& getNamedAnimations(const std::string& file);
    /// nullptr when there is none.
    [[nodiscard]] std::shared_ptr<AnimationData> getAnimation(const std::string& file,
                                                              const std::string& name,
                                                              double direction = AnimationData::noDirection);
    /// Finds the pictures of these parts for every animation of the file, so that nobody waits for them
    /// later.
    void addParts(const std::string& file, const std::vector<std::string>& parts);

private:
    struct File {
        Animations all;
        NamedAnimations named;
    };
    [[nodiscard]] const File& open(const std::string& file);

    std::map<std::string, File> _files;
};

[[nodiscard]] AnimationService& animationService();

}  // namespace quarlo
