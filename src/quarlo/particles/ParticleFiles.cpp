/*
 * Turns a bundle name into a parsed recipe: the map answers first, and only a miss reads the file.
 */
#include "quarlo/particles/ParticleFiles.h"

#include "pelk/files/files.h"
#include "quarlo/log/Logger.h"
#include "quarlo/system/DeckService.h"

namespace quarlo {
namespace {

constinit const Logger particleFilesLog(ParticleFiles::kClassName);

}  // namespace

std::shared_ptr<const pelk::ParticleRecipe> ParticleFiles::load(const std::string& file) {
    if (const auto known = _recipes.find(file); known != _recipes.end()) return known->second;
    const auto content = pelk::files::read(deckService().pathForBundleFile(file));
    // An unreadable file and one that does not parse both end as nullopt, so one check and one
    // message serve both.
    const auto recipe = content ? pelk::readParticleRecipe(*content) : std::nullopt;
    if (!recipe) {
        particleFilesLog.error("No particle effect in the file:", file);
        return nullptr;
    }
    return _recipes[file] = std::make_shared<const pelk::ParticleRecipe>(*recipe);
}

}  // namespace quarlo
