/*
 * Turns the town's recipe files into bake jobs. townRecipes() finds the files, townPuppets() makes
 * a puppet of each entry in their two sections, and townJobs() wraps both into one job for each
 * file, plus one for the masks. Listing the jobs only looks at file names; a recipe is read and
 * its puppets are built when its job runs.
 */
#include "atelier/town/Town.h"

#include "atelier/recipes/readRecipe.h"
#include "atelier/recipes/words.h"
#include "atelier/town/Recipes.h"
#include "atelier/town/building/Building.h"
#include "atelier/town/decor/Decor.h"
#include "atelier/town/masks.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace atelier {

namespace fs = std::filesystem;
using Json = nlohmann::json;

std::vector<fs::path> townRecipes(const Art& art) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::directory_iterator(art.recipes / "town")) {
        if (entry.path().extension() == ".json") files.push_back(entry.path());
    }
    // A directory is listed in no particular order; sorting gives jobs and sheets the same order
    // on every run.
    std::sort(files.begin(), files.end());
    return files;
}

std::map<std::string, Puppet> townPuppets(const Json& recipes) {
    std::map<std::string, Puppet> puppets;
    // Either section may be absent and then counts as empty. The copies are kept in variables
    // because items() only refers to its object, which has to outlive the loop.
    const Json buildings = recipes.value("buildings", Json::object()),
               decor = recipes.value("decor", Json::object());
    for (const auto& [name, recipe] : buildings.items()) {
        puppets.emplace(name + ".json", naming(name, [&, name = name, recipe = recipe] {
                            return buildingPuppet(name, readBuildingRecipe(recipe));
                        }));
    }
    // emplace() leaves an existing entry alone, so a building wins over decor of the same name.
    for (const auto& [name, recipe] : decor.items()) {
        puppets.emplace(name + ".json", naming(name, [&, name = name, recipe = recipe] {
                            return decorPuppet(name, recipe);
                        }));
    }
    return puppets;
}

std::vector<Job> townJobs(const Art& art) {
    std::vector<Job> jobs;
    for (const fs::path& file : townRecipes(art)) {
        // Copies the path, because the list of files is gone by the time the job runs.
        jobs.push_back({"town/" + file.stem().string(), {file}, [=](BundleWriter& bundle) {
                            const Json recipes = readRecipe(file);
                            // Only the exact word "frames" selects frames; any other value means
                            // regions, and a missing key throws.
                            const AtlasFormat format =
                                recipes.at("format") == "frames" ? AtlasFormat::frames : AtlasFormat::regions;
                            // The file is named here and the entry inside townPuppets(), so an
                            // error tells both.
                            bakePuppets(bundle, recipes.at("atlas"), format,
                                        naming(file.string(), [&] { return townPuppets(recipes); }));
                        }});
    }
    jobs.push_back({"town/masks", {}, [](BundleWriter& bundle) {
                        for (const Picture& mask : cityMasks()) bakePicture(bundle, mask, 1);
                    }});
    return jobs;
}

}  // namespace atelier
