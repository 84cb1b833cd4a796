#include "atelier/ui/words.h"

#include <map>
#include <stdexcept>

namespace atelier {

std::vector<std::string> splitWords(const std::string& text, char separator) {
    std::vector<std::string> words;
    size_t from = 0;
    for (size_t to = text.find(separator); to != std::string::npos; to = text.find(separator, from)) {
        words.push_back(text.substr(from, to - from));
        from = to + 1;
    }
    words.push_back(text.substr(from));
    return words;
}

Colour colourNamed(const std::string& name) {
    static const std::map<std::string, Colour> colours{
        {"ink", ink},     {"snow", snow},   {"cream", cream},     {"sand", sand},           {"peach", peach},
        {"wood", wood},   {"coral", coral}, {"cherry", cherry},   {"tangerine", tangerine}, {"sun", sun},
        {"lime", lime},   {"grass", grass}, {"leaf", leaf},       {"pine", pine},           {"mint", mint},
        {"teal", teal},   {"sky", sky},     {"blue", blue},       {"glass", glass},         {"lilac", lilac},
        {"grape", grape}, {"pink", pink},   {"magenta", magenta}, {"road", road},           {"drab", drab},
        {"go", go},       {"stop", cherry},
    };
    static const std::map<std::string, Colour (*)(Colour)> shades{
        {"lit-", [](Colour c) { return lit(c); }},
        {"dark-", [](Colour c) { return dark(c); }},
        {"deep-", [](Colour c) { return outlineOf(c); }},
    };
    if (const auto found = colours.find(name); found != colours.end()) return found->second;
    for (const auto& [prefix, shade] : shades) {
        if (name.starts_with(prefix)) return shade(colourNamed(name.substr(prefix.size())));
    }
    throw std::runtime_error("The palette has no colour \"" + name + "\"");
}

double numberIn(const std::string& word) {
    size_t used = 0;
    double number = 0;
    try {
        number = std::stod(word, &used);
    } catch (const std::logic_error&) {
        used = 0;
    }
    if (used == 0 || used != word.size()) throw std::runtime_error("\"" + word + "\" is no number");
    return number;
}

}  // namespace atelier
