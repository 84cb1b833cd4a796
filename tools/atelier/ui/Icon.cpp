#include "atelier/ui/Icon.h"

#include "atelier/draw/ColourNames.h"
#include "atelier/ui/words.h"

#include <stdexcept>

namespace atelier {

namespace {

std::vector<IconRecipe> collectIcons() {
    std::vector<IconRecipe> all;
    for (const auto* family : {&signIcons(), &thingIcons(), &cityIcons(), &peopleIcons()}) {
        all.insert(all.end(), family->begin(), family->end());
    }
    return all;
}

const std::vector<IconRecipe>& allIcons() {
    static const std::vector<IconRecipe> icons = collectIcons();
    return icons;
}

}  // namespace

Icon findIcon(const std::string& recipe) {
    const std::vector<std::string> words = splitWords(recipe, ':');
    for (const IconRecipe& icon : allIcons()) {
        if (icon.name != words.front()) continue;
        std::vector<Colour> chosen;
        for (size_t i = 1; i < words.size(); ++i) chosen.push_back(colourNamed(words[i]));
        return [draw = icon.draw, tints = Tints(std::move(chosen))](Pen& pen) { draw(pen, tints); };
    }
    throw std::runtime_error("There is no icon \"" + recipe + "\"");
}

std::vector<std::string_view> iconNames() {
    std::vector<std::string_view> names;
    for (const IconRecipe& icon : allIcons()) names.push_back(icon.name);
    return names;
}

void place(Pen& pen, const Icon& icon, Point middle, double scale, double turn, double edge) {
    pen.at(middle.x, middle.y, scale, turn, [&] {
        if (edge > 0) {
            pen.sticker(edge, 72, snow, [&] { icon(pen); });
        } else {
            icon(pen);
        }
    });
}

}  // namespace atelier
