/*
 * Turns the start recipe into the text of a saved city. Each place in the recipe becomes one
 * tagged structure record; the records are sorted by depth, numbered in that order and nested with
 * a fresh player into the controller's record. The sorting has to come before the numbering,
 * because a priority follows from the position in the list.
 */
#include "atelier/map/StartCity.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <vector>

namespace atelier {
namespace {

using OrderedJson = nlohmann::ordered_json;

// The tag comes first and the members follow in their given order; a member called "__id" would
// replace the tag.
OrderedJson tagged(const std::string& className, const OrderedJson& members = OrderedJson::object()) {
    OrderedJson record = {{"__id", "class vandrel.game." + className}};
    record.update(members);
    return record;
}

/// Buildings that are not marked as working would wait for a first tap.
OrderedJson recordOf(const std::string& className, const std::string& id, const std::vector<int>& place) {
    // A place needs at least x and y: {4, 9} gets variation 1, {4, 9, 2} gets variation 2.
    OrderedJson record =
        tagged("map.structures." + className, {{"id", id},
                                               {"variation", place.size() > 2 ? place[2] : 1},
                                               {"rotation", 1},
                                               {"pos", {{"x", place[0]}, {"y", place[1]}}}});
    if (className == "Building" || className == "Venue") record.update({{"fun", 0}, {"working", true}});
    return record;
}

}  // namespace

std::string startCityJson(const nlohmann::json& recipe) {
    std::vector<OrderedJson> structures;
    for (const auto& [className, ids] : recipe.items()) {
        for (const auto& [id, places] : ids.items()) {
            for (const auto& place : places) structures.push_back(recordOf(className, id, place));
        }
    }

    // From back to front, until the game has sorted them itself.
    const auto nearness = [](const OrderedJson& record) {
        // A larger x or a smaller y is nearer to the viewer: (1, 184) gives -183 and so comes
        // after (0, 184) with -184.
        return record["pos"]["x"].get<int>() - record["pos"]["y"].get<int>();
    };
    // Structures that are equally near keep the order of the recipe, so the same recipe gives the
    // same file.
    std::stable_sort(structures.begin(), structures.end(),
                     [&](const OrderedJson& a, const OrderedJson& b) { return nearness(a) < nearness(b); });
    // Priorities run 300, 364, 428 and so on, starting at the back.
    constexpr int aboveGround = 300, step = 64;
    for (size_t i = 0; i < structures.size(); ++i)
        structures[i]["pastPriority"] = aboveGround + step * static_cast<int>(i);

    // No "time": a new city has no past to catch up with.
    const OrderedJson player = tagged(
        "player.Player", {{"stamina", 3},
                          {"maxStamina", 3},
                          {"mood", "mood_default"},
                          {"settings", tagged("player.Settings", {{"sound", true}, {"music", true}})}});
    const OrderedJson file = {
        {"gameController", tagged("GameController", {{"player", player},
                                                     {"book", tagged("player.Book")},
                                                     {"mapobjects", structures},
                                                     {"roadworks", OrderedJson::array()},
                                                     {"protesters", OrderedJson::array()},
                                                     {"versionCode", 1}})},
        {"timestamp", 0},
    };
    return file.dump(1) + "\n";
}

}  // namespace atelier
