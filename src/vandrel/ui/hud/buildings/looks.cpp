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
        std::vector<int> palettes;
    };
    std::vector<Family> all;
    if (record.colors)
        all = {{"saturation", record.colors->saturation}, {"lightness", record.colors->lightness}};
    const auto leaveOut = [](std::vector<Family>& families, const Look& look) {
        for (Family& family : families) {
            if (family.name == look.family) std::erase(family.palettes, look.palette);
        }
        std::erase_if(families, [](const Family& family) { return family.palettes.empty(); });
    };
    leaveOut(all, worn.value_or(Look{}));  // and families without palettes

    std::vector<Look> looks;
    std::vector<Family> left;
    while (!all.empty() && looks.size() < count) {
        if (left.empty()) left = all;
        const Family& family = quarlo::randomSource().pickRandom(left);
        looks.push_back({family.name, quarlo::randomSource().pickRandom(family.palettes)});
        leaveOut(left, looks.back());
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
