#pragma once

#include "pelk/particles/ParticleRecipe.h"

#include <map>
#include <memory>
#include <string>

namespace quarlo {

/// The particle effects of the bundle by their names. Each file is read once: a busy parade starts dozens of
/// effects a second.
class ParticleFiles {
public:
    static constexpr const char* kClassName = "quarlo.particles.ParticleFiles";

    /// nullptr, and an error, when the file is missing or no effect; it is looked for again the next time.
    [[nodiscard]] std::shared_ptr<const pelk::ParticleRecipe> load(const std::string& file);

private:
    std::map<std::string, std::shared_ptr<const pelk::ParticleRecipe>> _recipes;
};

[[nodiscard]] ParticleFiles& particleFiles();

}  // namespace quarlo
