#include "pelk/particles/ParticleRecipe.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <map>
#include <string_view>

namespace pelk {

namespace {

constexpr int particleLimit = 2000;
constexpr int factorOne = 1;  // the graphics library's number for "add as it is"

/// The keys of the list's dictionary with the text of their values.
class PropertyList {
public:
    explicit PropertyList(std::string_view xml) {
        std::string_view key;
        while (const std::optional<Element> element = takeElement(xml)) {
            if (element->tag.starts_with('/')) continue;
            if (element->tag == "key") {
                key = element->text;
            } else if (!key.empty()) {
                _values.emplace(key, element->text);
                key = {};
            }
        }
    }

    [[nodiscard]] std::string text(const std::string& key) const {
        const auto found = _values.find(key);
        return found == _values.end() ? std::string() : std::string(found->second);
    }

    [[nodiscard]] double number(const std::string& key) const {
        const double number = std::strtod(text(key).c_str(), nullptr);
        return std::isfinite(number) ? number : 0;
    }

    [[nodiscard]] Spread spread(const std::string& key, const std::string& variance) const {
        return {number(key), std::abs(number(variance))};
    }
    [[nodiscard]] Spread spread(const std::string& key) const { return spread(key, key + "Variance"); }

    [[nodiscard]] std::array<Spread, 4> color(const std::string& key) const {
        const auto channel = [&](const char* name) { return spread(key + name, key + "Variance" + name); };
        return {channel("Red"), channel("Green"), channel("Blue"), channel("Alpha")};
    }

private:
    struct Element {
        std::string_view tag, text;
    };
    /// Cuts the next tag off, with the text that follows it.
    static std::optional<Element> takeElement(std::string_view& xml) {
        const std::size_t begin = xml.find('<'), end = xml.find('>', std::min(begin, xml.size()));
        if (end == std::string_view::npos) return std::nullopt;
        const std::string_view tag = xml.substr(begin + 1, end - begin - 1);
        xml.remove_prefix(end + 1);
        return Element{tag, xml.substr(0, xml.find('<'))};
    }

    std::map<std::string, std::string_view, std::less<>> _values;
};

}  // namespace

std::optional<ParticleRecipe> readParticleRecipe(const std::string& propertyList) {
    const PropertyList list(propertyList);
    const ParticleRecipe recipe{
        .mostParticles = static_cast<int>(std::clamp(list.number("maxParticles"), 0.0, 1.0 * particleLimit)),
        .lifespan = list.spread("particleLifespan"),
        .duration = list.number("duration"),
        .texture = list.text("textureFileName"),
        .blend = list.number("blendFuncDestination") == factorOne ? Blend::add : Blend::normal,
        .area = {list.number("sourcePositionVariancex"), list.number("sourcePositionVariancey")},
        .angle = list.spread("angle"),
        .speed = list.spread("speed"),
        .gravity = {list.number("gravityx"), list.number("gravityy")},
        .startSize = list.spread("startParticleSize"),
        .finishSize = list.spread("finishParticleSize"),
        .startRotation = list.spread("rotationStart"),
        .finishRotation = list.spread("rotationEnd"),
        .startColor = list.color("startColor"),
        .finishColor = list.color("finishColor"),
    };
    if (recipe.mostParticles == 0 || recipe.lifespan.middle <= 0) return std::nullopt;
    return recipe;
}

}  // namespace pelk
