/*
 * Lays out the town for the eye: landmarks in a grid, building families by size and level, and
 * posed skeletons of decor and houses. The landmark and building sheets call the drawing code
 * directly. The other two go the longer way, from recipe through puppet and skeleton json to a
 * SkeletonView, and a Shelf places each pose. Building sheets read the recipes at once because
 * their size depends on the number of families, whereas decor and movement have a fixed size and
 * read them only when drawn.
 */
#include "atelier/check/SkeletonView.h"
#include "atelier/recipes/readRecipe.h"
#include "atelier/town/Recipes.h"
#include "atelier/town/Town.h"
#include "atelier/town/building/Building.h"
#include "atelier/town/landmarks/Landmark.h"

#include <nlohmann/json.hpp>

#include <functional>

namespace atelier {
namespace {

using Json = nlohmann::json;

void drawLandmarks(Pen& pen) {
    // The same size as the one given in townSheets(); the two have to change together.
    pen.rect(0, 0, 1400, 1100).fill(grass);
    const auto names = landmarkNames();
    for (size_t i = 0; i < names.size(); ++i) {
        // Six to a row: number 7 stands in column 1 of row 1, at 350, 405. The fifth row has its
        // feet at 1050 and its names 48 lower, so the height of 1100 holds 30 landmarks.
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
        const Json buildings = readRecipe(file).value("buildings", Json::object());
        for (const auto& [name, entry] : buildings.items()) {
            const BuildingRecipe recipe = readBuildingRecipe(entry);
            // A name without a slash stays whole, since npos + 1 wraps round to 0.
            if (recipe.cells == cells) families.emplace_back(name.substr(name.rfind('/') + 1), recipe);
        }
    }
    constexpr double scale = 0.5;
    constexpr int columns = 2;
    const Rect room = roomOf(cells);
    // Space for one house at one level: its block and 330 above it, both halved by the scale, and
    // a margin.
    const double width = cells * cellWidth * scale + 30, height = (cells * cellHeight + 330) * scale + 20;
    // A family takes three widths, one for each level, which has to agree with bestLevel. Adding 1
    // before the division rounds up for two columns only: 5 families give 3 rows.
    const double sheetWidth = width * 3 * columns + 40,
                 sheetHeight = height * ((families.size() + 1) / columns) + 40;
    // Copies the families and measures into the drawing, which runs after this function has
    // returned.
    return {"buildings" + std::to_string(cells), sheetWidth, sheetHeight, [=](Pen& pen) {
                pen.rect(0, 0, sheetWidth, sheetHeight).fill(grass);
                for (size_t i = 0; i < families.size(); ++i) {
                    const auto& family = families[i];
                    const double left = 20 + i % columns * 3 * width, foot = (i / columns + 1) * height;
                    for (int level = 1; level <= bestLevel; ++level) {
                        // The origin of a building is the middle of its block, so it is placed
                        // half a block above the foot of the row.
                        pen.at(left + (level - 0.5) * width, foot - cells * cellHeight * scale / 2, scale, 0,
                               [&] {
                                   // Clipping to the room of this size makes visible whatever a
                                   // house would lose at its borders.
                                   pen.rect(room.x, room.y, room.width, room.height).inside([&] {
                                       drawWholeBuilding(pen, family.second, level);
                                   });
                               });
                    }
                    pen.text(family.first, left + 10, foot + 10, 14, ink, Align::left);
                }
            }};
}

// Puts posed skeletons side by side, row by row.
class Shelf {
public:
    // The first row has its feet 30 above its lower edge, which leaves space for the caption 12
    // below them.
    Shelf(Pen& pen, double width, double scale, double rowHeight)
        : _pen(pen), _width(width), _scale(scale), _rowHeight(rowHeight), _next{10, rowHeight - 30} {}

    void show(const SkeletonView& view, const std::string& animation, const std::string& skin, double time) {
        const Rect extent = view.extent(animation, skin, time);
        // At least 90 wide so that captions of narrow things don't run into each other. At scale
        // 0.4 an extent of 300 takes 136, one of 100 takes the minimum.
        const double room = std::max(90.0, extent.width * _scale + 16);
        // A thing that no longer fits opens the next row. One that is wider than the whole shelf
        // is still drawn and runs over the edge.
        if (_next.x + room > _width) _next = {10, _next.y + _rowHeight};
        const Point foot{_next.x + room / 2, _next.y};
        // Moves the middle of the extent's lower edge onto the foot, wherever the skeleton has its
        // own origin.
        _pen.at(foot.x - extent.centre().x * _scale, foot.y - extent.bottom() * _scale, _scale, 0, [&] {
            _pen.rect(extent.x, extent.y, extent.width, extent.height).inside([&] {
                view.draw(_pen, animation, skin, time);
            });
        });
        // Things with skins are captioned by skin alone, so their animations look alike in the
        // captions.
        _pen.text(skin == "default" ? animation : skin, foot.x, foot.y + 12, 11, ink);
        _next.x += room;
    }

private:
    Pen& _pen;
    double _width, _scale, _rowHeight;
    Point _next;
};

using Visit = std::function<void(const SkeletonView&)>;

// Views of one section of the recipes, as the game will pose them.
void forEachPuppet(const Art& art, const std::string& section, const Visit& visit) {
    for (const auto& file : townRecipes(art)) {
        const Json recipes = readRecipe(file);
        // The check has to come first: operator[] on a const json requires that the key exists.
        if (!recipes.contains(section)) continue;
        // Passing on a single section keeps townPuppets() from building the other one for nothing.
        auto puppets = townPuppets({{section, recipes[section]}});
        std::map<std::string, Picture> pictures;
        for (const Picture& picture : dressPuppets(puppets)) pictures.emplace(picture.name, picture);
        for (const auto& [name, puppet] : puppets) {
            // The lookup refers to the pictures of this file, which go with this turn of the loop,
            // so a visitor must not keep the view. A name without a picture yields nullopt.
            visit(SkeletonView(puppet.skeleton.toJson(), [&](const std::string& picture) {
                const auto found = pictures.find(picture);
                return found == pictures.end() ? std::nullopt : std::optional(found->second);
            }));
        }
    }
}

// Every skin and every animation of the small things.
Sheet decorSheet(const Art& art) {
    constexpr double width = 1500, height = 4400;
    return {"decor", width, height, [=](Pen& pen) {
                pen.rect(0, 0, width, height).fill(grass);
                // With rows of 290 the sheet holds 15, the last with its feet at 4320. Further
                // rows would fall off the lower edge.
                Shelf shelf(pen, width, 0.4, 290);
                forEachPuppet(art, "decor", [&](const SkeletonView& view) {
                    const auto skins = view.skins();
                    for (const std::string& animation : view.animations()) {
                        // The default skin is left out as soon as there are others.
                        for (const std::string& skin : skins) {
                            if (skin != "default" || skins.size() == 1)
                                shelf.show(view, animation, skin, 0.5);
                        }
                    }
                });
            }};
}

// The best level of every house in three moments: flags, smoke, lights and landmarks have moved.
Sheet movementSheet(const Art& art) {
    constexpr double width = 1800, height = 6300;
    return {"movement", width, height, [=](Pen& pen) {
                pen.rect(0, 0, width, height).fill(grass);
                Shelf shelf(pen, width, 0.4, 330);
                forEachPuppet(art, "buildings", [&](const SkeletonView& view) {
                    for (const double time : {0.0, 0.9, 2.2}) {
                        // Takes the last animation in the view's order, so each house needs at
                        // least one.
                        shelf.show(view, view.animations().back(), "default", time);
                    }
                });
            }};
}

}  // namespace

std::vector<Sheet> townSheets(const Art& art) {
    return {{"landmarks", 1400, 1100, drawLandmarks},
            buildingSheet(art, 2),
            buildingSheet(art, 3),
            buildingSheet(art, 4),
            decorSheet(art),
            movementSheet(art)};
}

}  // namespace atelier
