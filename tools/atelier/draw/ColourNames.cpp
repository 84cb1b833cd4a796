#include "atelier/draw/ColourNames.h"

#include "atelier/recipes/words.h"

#include <map>
#include <string>

namespace atelier {

Colour colourNamed(const std::string& name) {
    static const std::map<std::string, Colour> colours = {
        {"ink", ink},     {"snow", snow},   {"cream", cream},     {"sand", sand},           {"peach", peach},
        {"wood", wood},   {"coral", coral}, {"cherry", cherry},   {"tangerine", tangerine}, {"sun", sun},
        {"lime", lime},   {"grass", grass}, {"leaf", leaf},       {"pine", pine},           {"mint", mint},
        {"teal", teal},   {"sky", sky},     {"blue", blue},       {"glass", glass},         {"lilac", lilac},
        {"grape", grape}, {"pink", pink},   {"magenta", magenta}, {"road", road},           {"drab", drab},
        {"go", go},
    };
    static const std::map<std::string, Colour (*)(Colour)> shades = {
        {"lit-", [](Colour c) { return lit(c); }},
        {"dark-", [](Colour c) { return dark(c); }},
        {"deep-", [](Colour c) { return outlineOf(c); }},
    };
    const size_t plus = name.find('+');
    if (plus != std::string::npos) {
        return mix(colourNamed(name.substr(0, plus)), colourNamed(name.substr(plus + 1)), 0.5);
    }
    for (const auto& [prefix, shade] : shades) {
        if (name.starts_with(prefix)) return shade(colourNamed(name.substr(prefix.size())));
    }
    return choose(colours, name, "colour");
}

}  // namespace atelier
