#include "vandrel/config/peopleTables.h"

#include "vandrel/config/TableFolder.h"
#include "vandrel/config/drawableTables.h"

#include <string>
#include <utility>

namespace vandrel {

static void readFields(TableRow& row, ResidentTables& residents) {
    readFields(row, residents.look);
    row.require({{"speed", residents.speed},
                 {"part_order", residents.partOrder},
                 {"shaders", residents.shaders},
                 {"parts", residents.parts},
                 {"colors", residents.colors},
                 {"part_map", residents.partMap}});
    row.read({{"legacy_part_name_map", residents.legacyPartNameMap},
              {"part_color_offset", residents.partColorOffset}});
}

static void readFields(TableRow& row, CarModel& model) {
    row.require({{"size", model.size},
                 {"wheels", model.wheels},
                 {"wheel1_offset", model.wheel1.offset},
                 {"wheel2_offset", model.wheel2.offset}});
    row.read({{"offset", model.offset},
              {"wheels2", model.wheels2},
              {"wheel1_extra_offset", model.wheel1.extraOffset},
              {"wheel1_priority", model.wheel1.priority},
              {"wheel2_extra_offset", model.wheel2.extraOffset},
              {"wheel2_priority", model.wheel2.priority}});
}

static void readFields(TableRow& row, CarWheel& wheel) {
    row.require("size", wheel.size);
    row.read("shader", wheel.shader);
}

static void readFields(TableRow& row, CarTables& cars) {
    readFields(row, cars.look);
    std::map<std::string, std::vector<int>> palettes;
    row.require(
        {{"speed", cars.speed}, {"palettes", palettes}, {"models", cars.models}, {"wheels", cars.wheels}});

    for (const auto& [shader, numbers] : palettes) {
        for (const int palette : numbers) cars.paints.push_back({shader, palette});
    }
}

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
    for (const auto& [category, parts] : designer.allParts) {
        for (const std::string& part : parts)
            designer.itemColors.try_emplace(part, designer.colors[category]);
    }
}

static void readFields(TableRow& row, QuizTopic& topic) {
    row.require({{"question", topic.question},
                 {"answer1", topic.answers[0]},
                 {"answer2", topic.answers[1]},
                 {"answer3", topic.answers[2]}});
}

static void readFields(TableRow& row, MoodTable& mood) {
    row.require({{"iconsPerLine", mood.iconsPerLine},
                 {"lines", mood.lines},
                 {"order", mood.order},
                 {"moods", mood.textures}});
}

static void readFields(TableRow& row, BillboardStyles& billboards) {
    row.require({{"variants", billboards.variants},
                 {"colors", billboards.colors},
                 {"fonts", billboards.fonts},
                 {"font_offsets", billboards.fontOffsets}});
}

static void readFields(TableRow& row, SocialTables& social) {
    row.require({{"friendquiz", social.friendQuiz},
                 {"convo_hints", social.convoHints},
                 {"new_messages", social.newMessages},
                 {"mood", social.mood},
                 {"billboards", social.billboards}});
}

ResidentTables loadResidents(TableFolder& tables) {
    return tables.readSettings<ResidentTables>("residents.json");
}

CarTables loadCars(TableFolder& tables) { return tables.readSettings<CarTables>("cars.json"); }

DesignerTables loadDesigner(TableFolder& tables) {
    return tables.readSettings<DesignerTables>("avatar.json");
}

SocialTables loadSocialTables(TableFolder& tables) {
    return tables.readSettings<SocialTables>("social.json");
}

}  // namespace vandrel
