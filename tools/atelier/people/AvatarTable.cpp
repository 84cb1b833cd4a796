/*
 * Answers questions about slots, categories and parts from one JSON table, which is read in the
 * constructor and not changed afterwards. A slot leads to its category, the category to the one
 * whose choice it follows, and that one to a list of parts; names of attachments and pictures are
 * then put together from these. A part's name alone is enough to make a figure that wears it.
 * Lookups with `[]` on a constant json insert nothing, so the keys used here must be in the file.
 */
#include "atelier/people/AvatarTable.h"

#include "atelier/people/body.h"
#include "atelier/people/wardrobe.h"
#include "atelier/recipes/readRecipe.h"

#include <algorithm>
#include <array>
#include <set>
#include <stdexcept>

namespace atelier::people {

namespace {

using Json = nlohmann::json;

bool contains(const Json& list, const std::string& word) {
    return std::find(list.begin(), list.end(), word) != list.end();
}

}  // namespace

AvatarTable::AvatarTable(const std::filesystem::path& table) : _table(readRecipe(table)) {}

std::string AvatarTable::categoryOf(const std::string& slot) const {
    // Json keeps its keys sorted, so categories are tried alphabetically and the first that lists
    // the slot wins.
    for (const auto& [category, slots] : _table["skin_slots"].items()) {
        if (contains(slots, slot)) return category;
    }
    throw std::runtime_error("avatar.json dresses no slot \"" + slot + "\"");
}

std::string AvatarTable::categoryWith(const std::string& part) const {
    for (const auto& [category, parts] : _table["all_parts"].items()) {
        if (contains(parts, part)) return category;
    }
    throw std::runtime_error("avatar.json lists no part \"" + part + "\"");
}

// Links are searched before toggles, and a category found in neither chooses for itself. Only one
// step is taken: the chooser found is not looked up again.
std::string AvatarTable::chooserOf(const std::string& category) const {
    for (const auto& [chooser, followers] : _table["slot_links"].items()) {
        if (contains(followers, category)) return chooser;
    }
    for (const Json& toggle : _table["toggle_slot"]) {
        if (toggle["slot"] == category) return toggle["part"];
    }
    return category;
}

std::vector<std::string> AvatarTable::partsOf(const std::string& category) const {
    std::vector<std::string> parts = _table["all_parts"][chooserOf(category)];
    std::erase_if(parts, [](const std::string& part) { return part.ends_with("none"); });
    return parts;
}

std::string AvatarTable::firstPart(const std::string& category) const {
    // A follower has no choice of its own, so it starts empty.
    if (chooserOf(category) != category) return "";
    // Places count from 1 and default to the first: place 3 reads index 2. A place of 0 or past
    // the end makes `at` throw.
    const size_t place = _table["sets"]["their"].value(category, 1u);
    const std::string part = _table["all_parts"][category].at(place - 1);
    return part.ends_with("none") ? "" : part;
}

// The name grows from left to right: path, part, build where the cut differs, slot, and a suffix
// for some slots. Part "top_02" for the build "curvy" becomes the path followed by "top_02_curvy_"
// and the slot.
std::string AvatarTable::attachment(const std::string& category, const std::string& part,
                                    const std::string& slot, int build) const {
    static const std::set<std::string> cutForEachBuild{"shirt", "tights", "pants", "shoes"};
    const std::string physique = builds[static_cast<size_t>(build)].name;
    std::string name = _table["attachments_paths"][category].get<std::string>() + part + "_";
    // These names end here with the underscore, so they are the same for every slot and build.
    if (category == "eyes" || category == "lips") return name;
    if (category == "eyes_closed") return name + _table["attachments_suffix"][category].get<std::string>();

    if (cutForEachBuild.contains(category)) name += physique + "_";
    name += slot;
    const Json& fitting = _table["forced_attachments"]["physique"];
    // A build without a suffix of its own adds nothing.
    return contains(fitting["affected_attachments"], slot) ? name + fitting["suffix"].value(physique, "")
                                                           : name;
}

std::string AvatarTable::picture(const std::string& category, const std::string& attachment) const {
    const auto shared = _table["slot_images"].find(category);
    if (shared == _table["slot_images"].end()) return attachment;
    const std::string file = *shared;
    // Drops the extension: "a/b.png" gives "a/b". Without a dot, `rfind` returns npos and the
    // whole name stays.
    return file.substr(0, file.rfind('.'));
}

std::vector<std::string> AvatarTable::allParts() const {
    std::vector<std::string> all;
    // Goes through the categories in alphabetical order, which is also the order of the buttons.
    for (const auto& [category, parts] : _table["all_parts"].items())
        all.insert(all.end(), parts.begin(), parts.end());
    return all;
}

Colour AvatarTable::firstColour(const std::string& category, const std::string& part) const {
    // Read even when the part has its own entry in "first_colors", so the category needs at least
    // one colour list with one entry.
    const std::string usual = _table["colors"][category][0][0];
    return hex(static_cast<unsigned>(std::stoul(_table["first_colors"].value(part, usual), nullptr, 16)));
}

Figure AvatarTable::wearing(const std::string& part) const {
    // Ties the beginning of a part's name to the member of Figure that it sets. Without a `colour`
    // the figure keeps its default one.
    struct Choice {
        const char* prefix;
        int Figure::* worn;
        int count;
        const char* category = nullptr;
        Colour Figure::* colour = nullptr;
    };
    constexpr std::array choices{
        Choice{"hair_", &Figure::hair, hairCount, "hair", &Figure::hairColour},
        Choice{"top_", &Figure::top, topCount, "shirt", &Figure::topColour},
        Choice{"pants_", &Figure::bottom, bottomCount, "pants", &Figure::bottomColour},
        Choice{"shoes_", &Figure::shoes, shoesCount, "shoes", &Figure::shoeColour},
        Choice{"eyes_", &Figure::eyes, eyesCount, "eyes", &Figure::iris},
        Choice{"lips_", &Figure::lips, lipsCount},
        Choice{"hat_", &Figure::hat, hatCount},
        Choice{"glasses_", &Figure::glasses, glassesCount},
        Choice{"scarf_", &Figure::scarf, scarfCount},
        Choice{"hand_", &Figure::held, heldCount}};
    Figure figure;
    for (const Choice& choice : choices) {
        if (!part.starts_with(choice.prefix) || part.ends_with("none")) continue;
        figure.*choice.worn =
            kindAmong(choice.count, std::stoi(part.substr(part.rfind('_') + 1)), choice.prefix);
        if (choice.colour) figure.*choice.colour = firstColour(choice.category, part);
    }
    // Builds have no prefix, so their whole name is compared. A part that matches nothing leaves
    // the default figure.
    for (size_t build = 0; build < builds.size(); ++build) {
        if (part == builds[build].name) figure.build = static_cast<int>(build);
    }
    return figure;
}

}  // namespace atelier::people
