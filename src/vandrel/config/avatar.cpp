#include "vandrel/config/avatar.h"

#include "vandrel/config/reading/TableFolder.h"

#include <algorithm>

namespace vandrel {

/// A colour of the designer: [colour of its button, tint].
static bool readValue(const Json& value, DesignerTables::Swatch& target) {
    return value.is_array() && value.size() == 2 && readValue(value[0], target.button) &&
           readValue(value[1], target.tint);
}

static void readFields(TableRow& row, DesignerTables::ForcedAttachment& forced) {
    row.require("affected_attachments", forced.affectedAttachments);
    row.read({{"images", forced.images}, {"suffix", forced.suffix}});
}

static void readFields(TableRow& row, DesignerTables::ToggleSlot& toggle) {
    row.require({{"slot", toggle.slot}, {"part", toggle.part}, {"animations", toggle.animations}});
    row.read({{"on_time", toggle.onTime}, {"off_time", toggle.offTime}});
}

/// The colours with a part's own in front: whoever tries the part on sees it in the first of its list.
static std::vector<DesignerTables::Swatch> startingWith(const std::string& button,
                                                        std::vector<DesignerTables::Swatch> colors) {
    std::stable_partition(colors.begin(), colors.end(),
                          [&](const DesignerTables::Swatch& swatch) { return swatch.button == button; });
    return colors;
}

static void readFields(TableRow& row, DesignerTables& designer) {
    row.require({{"all_parts", designer.allParts},
                 {"sets", designer.sets},
                 {"parts", designer.parts},
                 {"default_subcategory", designer.defaultSubcategory},
                 {"colors", designer.colors},
                 {"color_enabled", designer.colorEnabled},
                 {"order", designer.order},
                 {"skin_slots", designer.skinSlots},
                 {"attachments_paths", designer.attachmentsPaths},
                 {"idle_animations", designer.idleAnimations}});

    designer.thumbnails = designer.allParts;
    row.read({{"thumbnails", designer.thumbnails},
              {"skin_map", designer.skinMap},
              {"thumbnail_map", designer.thumbnailMap},
              {"item_colors", designer.itemColors},
              {"color_links", designer.colorLinks},
              {"maintain_color", designer.maintainColor},
              {"attachments_suffix", designer.attachmentsSuffix},
              {"slot_links", designer.slotLinks},
              {"dependencies", designer.dependencies},
              {"slot_exclusivity", designer.slotExclusivity},
              {"slot_images", designer.slotImages},
              {"forced_attachments", designer.forcedAttachments},
              {"toggle_slot", designer.toggleSlots}});

    // The street looks colours up by the part, so each part has a list of its own.
    std::map<std::string, std::string> firstColors;
    row.read("first_colors", firstColors);
    for (const auto& [category, parts] : designer.allParts) {
        for (const std::string& part : parts) {
            designer.itemColors.try_emplace(part, startingWith(firstColors[part], designer.colors[category]));
        }
    }
}

DesignerTables loadDesigner(TableFolder& tables) {
    return tables.readSettings<DesignerTables>("avatar.json");
}

}  // namespace vandrel
