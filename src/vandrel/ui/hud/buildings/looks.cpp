#include "vandrel/ui/hud/buildings/looks.h"

#include "quarlo/base/Random.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/structures/StructureShaders.h"

namespace vandrel {

std::vector<Look> getRandomColors(const StructureRecord& record, std::size_t count) {
    struct Family {
        std::string name;
        std::vector<int> all, left;
    };
    std::vector<Family> families;
    if (record.colors) {
        for (const auto& [name, palettes] : {std::pair{"saturation", record.colors->saturation},
                                             std::pair{"lightness", record.colors->lightness}}) {
            if (!palettes.empty()) families.push_back({name, palettes, {}});
        }
    }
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
