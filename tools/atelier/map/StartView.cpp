/*
 * Draws a preview of a new player's city. The saved city is generated and parsed back, its
 * structures are looked up in the game's tables, and the skeletons they name are loaded before
 * anything is drawn. The ground goes down first and the structures follow in the order of the
 * save, so that nearer ones cover those behind them. An id that the tables lack throws, while a
 * skeleton that no recipe supplies is left out of the picture.
 */
#include "atelier/map/StartView.h"

#include "atelier/check/SkeletonView.h"
#include "atelier/draw/City.h"
#include "atelier/map/GroundTile.h"
#include "atelier/map/StartCity.h"
#include "atelier/recipes/readRecipe.h"
#include "atelier/town/Recipes.h"

#include <nlohmann/json.hpp>

#include <cmath>
#include <map>
#include <set>

namespace atelier {
namespace {

using Json = nlohmann::json;

/// How the game's tables show a structure.
struct Look {
    std::string skeleton, animation, skin;
    double scale = 1;
    int width = 1, depth = 1;
};

class Catalogue {
public:
    explicit Catalogue(const std::filesystem::path& folder) {
        for (const auto& entry : std::filesystem::directory_iterator(folder)) {
            const Json table = readRecipe(entry.path());
            // The tables merge into one, so ids have to be unique across files: a repeated id
            // takes the record read last, and the order of a directory is unspecified.
            if (table.is_object()) _records.update(table);
        }
    }

    /// The id of a family's member ends in its level.
    [[nodiscard]] Look find(const std::string& id, int variation) const {
        // An id with a record of its own is taken whole. Otherwise the last underscore splits it:
        // "house_3" uses the record "house" and the animation "level_3_idle".
        const bool isSingle = _records.contains(id);
        const Json& record = _records.at(isSingle ? id : id.substr(0, id.rfind('_')));
        Look look{.skeleton = record.at("skeleton"), .scale = record.value("scale", 1.0)};
        look.width = record.at("size").at(0);
        look.depth = record.at("size").at(1);
        look.animation = isSingle ? "level_1_idle" : "level_" + id.substr(id.rfind('_') + 1) + "_idle";
        // Variations count from 1, so variation 2 takes skins[1]; one outside the list throws.
        look.skin = record.contains("skins")
                        ? record.at("skins").at(static_cast<size_t>(variation) - 1).get<std::string>()
                        : record.value("skin", "default");
        // This overrides the level's animation, so it has to come after it.
        if (record.value("skip_anim_start", false)) look.animation = "idle";
        return look;
    }

private:
    Json _records = Json::object();
};

/// The skeletons of the town that are asked for, ready to be drawn.
class Troupe {
public:
    Troupe(const Art& art, const std::set<std::string>& wanted) {
        for (const auto& file : townRecipes(art)) {
            std::map<std::string, Puppet> puppets = townPuppets(readRecipe(file));
            // Dropped before the dressing, so that no pictures are made for puppets nobody asked
            // for.
            std::erase_if(puppets, [&](const auto& entry) { return !wanted.contains(entry.first); });
            for (const Picture& picture : dressPuppets(puppets)) _pictures.emplace(picture.name, picture);
            for (const auto& [name, puppet] : puppets) {
                _views.emplace(
                    name, SkeletonView(puppet.skeleton.toJson(), [this](const std::string& picture) {
                        const auto found = _pictures.find(picture);
                        return found == _pictures.end() ? std::nullopt : std::optional(found->second);
                    }));
            }
        }
    }
    // The views' lookups hold this object's address, so a copy would still read the pictures of
    // the original.
    Troupe(const Troupe&) = delete;
    Troupe& operator=(const Troupe&) = delete;

    void draw(Pen& pen, const Look& look) const {
        const auto view = _views.find(look.skeleton);
        if (view != _views.end()) view->second.draw(pen, look.animation, look.skin, 0.3);
    }

private:
    std::map<std::string, Picture> _pictures;
    std::map<std::string, SkeletonView> _views;
};

void drawStartCity(Pen& pen, const Art& art, Point size, double scale, Cell middle) {
    const TownPlan plan(readRecipe(art.recipes / "map" / "town.json"));
    // Going through the finished save gives the preview the same order and default variations as
    // the game gets.
    const Json city = Json::parse(startCityJson(readRecipe(art.recipes / "map" / "start_city.json")));
    const Json& structures = city.at("gameController").at("mapobjects");
    const Catalogue catalogue(art.data / "structures");

    const auto lookOf = [&](const Json& structure) {
        return catalogue.find(structure.at("id"), structure.at("variation"));
    };
    // A first pass gathers the names, each once, however many structures share a skeleton.
    std::set<std::string> skeletons;
    for (const Json& structure : structures) skeletons.insert(lookOf(structure).skeleton);
    const Troupe troupe(art, skeletons);

    pen.at(size.x / 2, size.y / 2, scale, 0, [&] {
        // Inside the scaled pen, lengths are in map units: 1600 pixels at scale 0.3 span about
        // 5333.
        drawGround(pen, plan, middle, size.x / scale, size.y / scale);
        for (const Json& structure : structures) {  // from back to front
            const Look look = lookOf(structure);
            const double x = structure.at("pos").at("x"), y = structure.at("pos").at("y");
            // The anchor has the footprint's largest x and smallest y, so the middle lies half a
            // width back and half a depth up. A 2 by 2 structure at (5, 10) covers x 4 to 5 and y
            // 10 to 11, and its middle is the corner (5, 11).
            const Point place = project(x + 1 - look.width / 2.0 - middle.x, y + look.depth / 2.0 - middle.y);
            // The margin keeps structures whose middle is off the sheet but whose picture may
            // reach into it. At 1600 pixels and scale 0.3, the limit sideways is 2667 + 800 map
            // units.
            constexpr double tallest = 800;
            if (std::abs(place.x) > size.x / scale / 2 + tallest ||
                std::abs(place.y) > size.y / scale / 2 + tallest)
                continue;
            pen.at(place.x, place.y, look.scale, 0, [&] { troupe.draw(pen, look); });
        }
    });
}

}  // namespace

Sheet startCitySheet(const Art& art) {
    const Point size{1600, 1000};
    // The art is captured by value, because the sheet is drawn after this function has returned.
    return {"start city", size.x, size.y, [=](Pen& pen) { drawStartCity(pen, art, size, 0.3, {0, 184}); }};
}

}  // namespace atelier
