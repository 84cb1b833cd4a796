#include "vandrel/ui/base/IconLoader.h"

#include "vandrel/game/base/tables.h"

namespace vandrel {
namespace {

using quarlo::UIDescription;

UIDescription describe(const quarlo::SkeletonLayer& skeleton, const IconLoader::Style& style) {
    const auto idle = skeleton.animations.find("idle");
    return {.depth = style.depth,
            .offset = style.offset,
            .method = style.method,
            .rig = quarlo::rig(
                {.file = skeleton.file,
                 .atlas = skeleton.atlas.value_or(""),
                 .runtime = skeleton.atlas ? quarlo::RigRuntime::native : quarlo::RigRuntime::script,
                 .scale = style.scale,
                 .skin = skeleton.skin,
                 .animations = {{"idle", idle != skeleton.animations.end() ? idle->second : "idle"}}})};
}

std::vector<UIDescription> describeAll(const quarlo::DrawableDescription& look,
                                       const IconLoader::Style& style) {
    std::vector<UIDescription> icons;
    for (const quarlo::LayerDescription& layer : look.layers) {
        if (const auto* skeleton = std::get_if<quarlo::SkeletonLayer>(&layer.kind))
            icons.push_back(describe(*skeleton, style));
    }
    return icons;
}

}  // namespace

UIDescription IconLoader::getStructureIcon(const std::string& id, const Style& style) {
    const StructureRecord* record = tables().structures.find(id);
    if (!record || record->variations.empty() || record->variations.front().empty()) return {.id = id};
    std::vector<UIDescription> icons = describeAll(record->variations.front().front().look, style);
    for (UIDescription& icon : icons) icon.id = id;
    if (icons.size() == 1) return icons.front();
    return {.children = std::move(icons)};
}

UIDescription IconLoader::getFlotillaIcon(const std::string& id, const Style& style) {
    const FloatRecord* record = tables().floats.find(id);
    std::vector<UIDescription> icons;
    if (record) icons = describeAll(record->look, style);
    return icons.empty() ? UIDescription{} : icons.front();
}

std::string IconLoader::getInAppPurchaseIconPath(const std::string& texture) {
    return "ui/market/market_item_" + texture + ".png";
}

}  // namespace vandrel
