#include "atelier/town/Town.h"

#include "atelier/town/building/Building.h"
#include "atelier/town/landmarks/Landmark.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace atelier {
namespace {

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

// One file of recipes for each atlas: what stands in it, by the name of its skeleton file.
std::vector<fs::path> recipeFiles(const Art& art) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::directory_iterator(art.recipes / "town")) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

void bakeTownAtlas(BundleWriter& bundle, const fs::path& recipes) {
    const Json json = Json::parse(readWhole(recipes));
    std::map<std::string, Puppet> puppets;
    for (const auto& [name, recipe] : json.at("buildings").items()) {
        puppets.emplace(name + ".json", buildingPuppet(name, readBuildingRecipe(recipe)));
    }
    bakePuppets(bundle, json.at("atlas"), AtlasFormat::regions, std::move(puppets));
}

void drawLandmarkSheet(Pen& pen) {
    pen.rect(0, 0, 1400, 1100).fill(grass);
    const auto names = landmarkNames();
    for (size_t i = 0; i < names.size(); ++i) {
        pen.at(120 + i % 6 * 230, 190 + i / 6 * 215, 0.6, 0, [&] {
            pen.outlined(2.4, [&] { landmarkNamed(names[i]).draw(pen, cherry, sun); });
            pen.text(names[i], 0, 80, 30, ink);
        });
    }
}

// All families of one size in their three levels.
Sheet buildingSheet(const Art& art, int cells) {
    std::vector<std::pair<std::string, BuildingRecipe>> families;
    for (const fs::path& file : recipeFiles(art)) {
        const Json json = Json::parse(readWhole(file));
        for (const auto& [name, entry] : json.at("buildings").items()) {
            const BuildingRecipe recipe = readBuildingRecipe(entry);
            if (recipe.cells == cells) families.emplace_back(name.substr(name.rfind('/') + 1), recipe);
        }
    }
    const double scale = 0.5, width = cells * cellWidth * scale + 30,
                 height = (cells * cellHeight + 330) * scale + 20;
    const int columns = 2;
    const double rows = (families.size() + columns - 1) / columns;
    return {"buildings" + std::to_string(cells), width * 3 * columns + 40, height * rows + 40, [=](Pen& pen) {
                pen.rect(0, 0, width * 3 * columns + 40, height * rows + 40).fill(grass);
                for (size_t i = 0; i < families.size(); ++i) {
                    for (int level = 1; level <= bestLevel; ++level) {
                        const double x = 20 + (i % columns * 3 + level - 0.5) * width;
                        const double y = (i / columns + 1) * height - cells * cellHeight * scale / 2;
                        pen.at(x, y, scale, 0, [&] { drawWholeBuilding(pen, families[i].second, level); });
                    }
                    pen.text(families[i].first, 30 + i % columns * 3 * width, (i / columns + 1) * height + 10,
                             14, ink, Align::left);
                }
            }};
}

}  // namespace

std::vector<Job> townJobs(const Art& art) {
    std::vector<Job> jobs;
    for (const fs::path& file : recipeFiles(art)) {
        jobs.push_back({"town/" + file.stem().string(), {file}, [=](BundleWriter& bundle) {
                            bakeTownAtlas(bundle, file);
                        }});
    }
    return jobs;
}

std::vector<Sheet> townSheets(const Art& art) {
    return {{"landmarks", 1400, 1100, drawLandmarkSheet},
            buildingSheet(art, 2),
            buildingSheet(art, 3),
            buildingSheet(art, 4)};
}

}  // namespace atelier
