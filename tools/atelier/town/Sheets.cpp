#include "atelier/town/Recipes.h"
#include "atelier/town/Town.h"
#include "atelier/town/building/Building.h"
#include "atelier/town/landmarks/Landmark.h"
#include "atelier/ui/SkeletonView.h"

#include <nlohmann/json.hpp>

namespace atelier {
namespace {

using Json = nlohmann::json;

void drawLandmarks(Pen& pen) {
    pen.rect(0, 0, 1400, 1100).fill(grass);
    const auto names = landmarkNames();
    for (size_t i = 0; i < names.size(); ++i) {
        pen.at(120 + i % 6 * 230, 190 + i / 6 * 215, 0.6, 0, [&] {
            pen.outlined(2.4, [&] { landmarkNamed(names[i]).draw(pen, cherry, sun); });
            pen.text(names[i], 0, 80, 30, ink);
        });
    }
}

// All families of one size in their levels.
Sheet buildingSheet(const Art& art, int cells) {
    std::vector<std::pair<std::string, BuildingRecipe>> families;
    for (const auto& file : townRecipes(art)) {
        const Json buildings = Json::parse(readWhole(file)).value("buildings", Json::object());
        for (const auto& [name, entry] : buildings.items()) {
            const BuildingRecipe recipe = readBuildingRecipe(entry);
            if (recipe.cells == cells) families.emplace_back(name.substr(name.rfind('/') + 1), recipe);
        }
    }
    constexpr double scale = 0.5;
    constexpr int columns = 2;
    const Rect room = roomOf(cells);
    const double width = cells * cellWidth * scale + 30, height = (cells * cellHeight + 330) * scale + 20;
    const double sheetWidth = width * 3 * columns + 40,
                 sheetHeight = height * ((families.size() + 1) / columns) + 40;
    return {"buildings" + std::to_string(cells), sheetWidth, sheetHeight, [=](Pen& pen) {
                pen.rect(0, 0, sheetWidth, sheetHeight).fill(grass);
                for (size_t i = 0; i < families.size(); ++i) {
                    const auto& [name, recipe] = families[i];
                    const double left = 20 + i % columns * 3 * width, foot = (i / columns + 1) * height;
                    for (int level = 1; level <= bestLevel; ++level) {
                        pen.at(left + (level - 0.5) * width, foot - cells * cellHeight * scale / 2, scale, 0,
                               [&] {
                                   pen.rect(room.x, room.y, room.width, room.height).inside([&] {
                                       drawWholeBuilding(pen, recipe, level);
                                   });
                               });
                    }
                    pen.text(name, left + 10, foot + 10, 14, ink, Align::left);
                }
            }};
}

// The small things as the game will pose them: every skin and every animation.
Sheet decorSheet(const Art& art) {
    constexpr double width = 1500, height = 3200, rowHeight = 290, scale = 0.4;
    return {"decor", width, height, [=](Pen& pen) {
                pen.rect(0, 0, width, height).fill(grass);
                Point at{10, 260};
                for (const auto& file : townRecipes(art)) {
                    Json recipes = Json::parse(readWhole(file));
                    recipes.erase("buildings");
                    auto puppets = townPuppets(recipes);
                    std::map<std::string, Picture> pictures;
                    for (const Picture& picture : dressPuppets(puppets))
                        pictures.emplace(picture.name, picture);
                    for (const auto& [name, puppet] : puppets) {
                        const SkeletonView view(puppet.skeleton.toJson(), [&](const std::string& picture) {
                            const auto found = pictures.find(picture);
                            return found == pictures.end() ? std::nullopt : std::optional(found->second);
                        });
                        for (const std::string& animation : view.animations()) {
                            for (const std::string& skin : view.skins()) {
                                if (skin == "default" && view.skins().size() > 1) continue;
                                const Rect extent = view.extent(animation, skin, 0.5);
                                const double room = std::max(90.0, extent.width * scale + 16);
                                if (at.x + room > width) at = {10, at.y + rowHeight};
                                pen.at(
                                    at.x + room / 2 - extent.centre().x * scale,
                                    at.y - extent.bottom() * scale, scale, 0, [&] {
                                        pen.rect(extent.x, extent.y, extent.width, extent.height).inside([&] {
                                            view.draw(pen, animation, skin, 0.5);
                                        });
                                    });
                                pen.text(skin == "default" ? animation : skin, at.x + room / 2, at.y + 12, 11,
                                         ink);
                                at.x += room;
                            }
                        }
                    }
                }
            }};
}

}  // namespace

std::vector<Sheet> townSheets(const Art& art) {
    return {{"landmarks", 1400, 1100, drawLandmarks},
            buildingSheet(art, 2),
            buildingSheet(art, 3),
            buildingSheet(art, 4),
            decorSheet(art)};
}

}  // namespace atelier
