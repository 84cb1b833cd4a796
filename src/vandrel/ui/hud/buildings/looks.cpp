#include "vandrel/ui/hud/buildings/looks.h"

#include "quarlo/base/Random.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/map/structures/StructureShaders.h"

namespace vandrel {

Look lookOf(const Structure& building) {
    // This palette turns no colour, so a building that was never painted looks the same.
    const Look unpainted{.family = "saturation", .palette = 1};
    const auto& family = building.getHSVType();
    const auto palette = building.getHSVIndex();
    return family && palette ? Look{*family, *palette} : unpainted;
}

std::vector<Look> getRandomColors(const StructureRecord& record, std::size_t count,
                                  const std::optional<Look>& worn) {
    struct Family {
        std::string name;
        std::vector<int> all, left;
    };
    std::vector<Family> families;
    if (record.colors)
        families = {{"saturation", record.colors->saturation, {}},
                    {"lightness", record.colors->lightness, {}}};
    for (Family& family : families) {
        if (worn && worn->family == family.name) std::erase(family.all, worn->palette);
    }
    std::erase_if(families, [](const Family& family) { return family.all.empty(); });
    std::vector<Look> looks;
    while (!families.empty() && looks.size() < count) {
        Family& family = quarlo::randomSource().pickRandom(families);
        if (family.left.empty()) family.left = family.all;
        int& chosen = quarlo::randomSource().pickRandom(family.left);
        looks.push_back({family.name, chosen});
        std::swap(chosen, family.left.back());
        family.left.pop_back();
    }
    return looks;
}

void paint(quarlo::UIElement& picture, const Look& look) {
    const StructureLook paint = structureShaders().repainted(look.family, look.palette, Decay::none);
    const auto dress = [&paint](quarlo::Rig& part) {
        part.addStateCallback(quarlo::Rig::StateType::show, [paint](quarlo::SkeletonObject& skeleton) {
            skeleton.setShader(paint.shader);
            skeleton.setTextureUnits(paint.textures);
        });
    };
    if (auto* house = dynamic_cast<quarlo::Rig*>(&picture)) return dress(*house);
    for (const auto& part : picture.getElements()) dress(static_cast<quarlo::Rig&>(*part));
}

}  // namespace vandrel
