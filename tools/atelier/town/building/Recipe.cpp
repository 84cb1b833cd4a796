#include "atelier/town/building/Recipe.h"

#include "atelier/draw/ColourNames.h"
#include "atelier/recipes/words.h"
#include "atelier/town/landmarks/Landmark.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <map>
#include <tuple>

namespace atelier {
namespace {

using Json = nlohmann::json;

const std::map<std::string, Form> forms = {
    {"house", Form::house},           {"corner", Form::corner},     {"hall", Form::hall},
    {"tiers", Form::tiers},           {"drum", Form::drum},         {"twins", Form::twins},
    {"court", Form::court},           {"temple", Form::temple},     {"cubes", Form::cubes},
    {"greenhouse", Form::greenhouse}, {"townhall", Form::townhall}, {"cake", Form::cake},
    {"terraces", Form::terraces},     {"funnel", Form::funnel},     {"shell", Form::shell},
    {"jukebox", Form::jukebox},       {"crescent", Form::crescent}, {"baths", Form::baths},
    {"chapel", Form::chapel},         {"wings", Form::wings},       {"stepped gable", Form::gable}};
const std::map<std::string, RoofShape> roofs = {
    {"flat", RoofShape::flat},       {"hip", RoofShape::hip},   {"gable", RoofShape::gable},
    {"vault", RoofShape::vault},     {"dome", RoofShape::dome}, {"cone", RoofShape::cone},
    {"mansard", RoofShape::mansard}, {"tent", RoofShape::tent}, {"sheds", RoofShape::sheds}};
const std::map<std::string, WindowShape> windows = {{"sash", WindowShape::sash},
                                                    {"arched", WindowShape::arched},
                                                    {"shop", WindowShape::shop},
                                                    {"porthole", WindowShape::porthole}};
const std::map<std::string, bool BuildingRecipe::*> extras = {{"shop", &BuildingRecipe::isShop},
                                                              {"tables", &BuildingRecipe::hasTables},
                                                              {"neon", &BuildingRecipe::hasNeon},
                                                              {"pole", &BuildingRecipe::hasPole}};

}  // namespace

BuildingRecipe readBuildingRecipe(const Json& json) {
    allowOnly(json, {"cells", "storeys", "levels", "size", "form", "roof", "windows", "colours", "extras",
                     "landmark", "landmark_colours"});
    const auto colour = [&](const char* list, size_t i) { return colourNamed(json.at(list).at(i)); };
    BuildingRecipe recipe{
        .cells = json.at("cells"),
        .storeys = json.at("storeys"),
        .levels = json.value("levels", 3),
        .size = json.value("size", 1.0),
        .form = choose(forms, json.at("form"), "form"),
        .roof = choose(roofs, json.value("roof", "flat"), "roof"),
        .windows = choose(windows, json.value("windows", "sash"), "kind of windows"),
        .wall = colour("colours", 0),
        .second = colour("colours", 1),
        .top = colour("colours", 2),
        .accent = colour("colours", 3),
        .landmark = json.value("landmark", ""),
    };
    if (!recipe.landmark.empty())
        std::ignore = landmarkNamed(recipe.landmark);  // throws now, not while drawing
    const bool hasOwnColours = json.contains("landmark_colours");
    recipe.landmarkFirst = hasOwnColours ? colour("landmark_colours", 0) : recipe.accent;
    recipe.landmarkSecond = hasOwnColours ? colour("landmark_colours", 1) : snow;
    for (const std::string& extra : json.value("extras", std::vector<std::string>{})) {
        recipe.*choose(extras, extra, "extra") = true;
    }
    return recipe;
}

BuildingRecipe emptied(BuildingRecipe recipe) {
    for (Colour* colour : {&recipe.wall, &recipe.second, &recipe.top, &recipe.accent}) {
        *colour = mix(mix(ink, drab, std::min(1.08, 0.42 + 0.7 * brightness(*colour))), *colour, 0.08);
    }
    recipe.isShell = true;
    recipe.landmark.clear();
    return recipe;
}

}  // namespace atelier
