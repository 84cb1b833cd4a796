#include "vandrel/config/peopleTables.h"

#include "vandrel/config/TableFolder.h"
#include "vandrel/config/drawableTables.h"

#include <string>
#include <utility>

namespace vandrel {

/// A colour of the designer: [colour of its button, tint].
[[nodiscard]] static bool readValue(const Json& value, DesignerTables::Swatch& target) {
    return value.is_array() && value.size() == 2 && readValue(value[0], target.button) &&
           readValue(value[1], target.tint);
}

namespace {

void readCarModel(TableRow& row, CarModel& model) {
    row.require("size", model.size);
    row.read("offset", model.offset);
    row.require("wheels", model.wheels);
    row.read("wheels2", model.wheels2);
    for (const auto& [prefix, wheel] :
         {std::pair("wheel1_", &model.wheel1), std::pair("wheel2_", &model.wheel2)}) {
        row.require(std::string(prefix) + "offset", wheel->offset);
        row.read(std::string(prefix) + "extra_offset", wheel->extraOffset);
        row.read(std::string(prefix) + "priority", wheel->priority);
    }
}

void readToggleSlots(TableRow& row, DesignerTables& designer) {
    row.readRows("toggle_slot", [&](TableRow& entry) {
        DesignerTables::ToggleSlot& toggle = designer.toggleSlots.emplace_back();
        entry.require("slot", toggle.slot);
        entry.require("part", toggle.part);
        entry.require("animations", toggle.animations);
        entry.read("on_time", toggle.onTime);
        entry.read("off_time", toggle.offTime);
    });
}

void readDressing(TableRow& row, DesignerTables& designer) {
    row.require("order", designer.order);
    row.require("skin_slots", designer.skinSlots);
    row.require("attachments_paths", designer.attachmentsPaths);
    row.read("attachments_suffix", designer.attachmentsSuffix);
    row.read("slot_links", designer.slotLinks);
    row.read("dependencies", designer.dependencies);
    row.read("slot_exclusivity", designer.slotExclusivity);
    row.read("slot_images", designer.slotImages);
    row.readEntries("forced_attachments", [&](const std::string& category, TableRow& entry) {
        DesignerTables::ForcedAttachment& forced = designer.forcedAttachments[category];
        entry.require("affected_attachments", forced.affectedAttachments);
        entry.read("images", forced.images);
        entry.read("suffix", forced.suffix);
    });
    row.require("idle_animations", designer.idleAnimations);
    readToggleSlots(row, designer);
}

}  // namespace

ResidentTables loadResidents(TableFolder& tables) {
    ResidentTables residents;
    tables.readSettings("residents.json", [&](TableRow& row) {
        row.require("speed", residents.speed);
        readDrawable(row, residents.look);
        row.require("part_order", residents.partOrder);
        row.require("shaders", residents.shaders);
        row.require("parts", residents.parts);
        row.require("colors", residents.colors);
        row.require("part_map", residents.partMap);
        row.read("legacy_part_name_map", residents.legacyPartNameMap);
        row.read("part_color_offset", residents.partColorOffset);
    });
    return residents;
}

CarTables loadCars(TableFolder& tables) {
    CarTables cars;
    tables.readSettings("cars.json", [&](TableRow& row) {
        row.require("speed", cars.speed);
        readDrawable(row, cars.look);

        std::map<std::string, std::vector<int>> palettes;
        row.require("palettes", palettes);
        for (const auto& [shader, numbers] : palettes) {
            for (const int palette : numbers) cars.paints.push_back({shader, palette});
        }
        row.readEntries("models", [&](const std::string& id, TableRow& entry) {
            CarModel model{.id = id};
            readCarModel(entry, model);
            (void)cars.models.add(std::move(model));
        });
        row.readEntries("wheels", [&](const std::string& id, TableRow& entry) {
            CarWheel wheel{.id = id};
            entry.require("size", wheel.size);
            entry.read("shader", wheel.shader);
            (void)cars.wheels.add(std::move(wheel));
        });
    });
    return cars;
}

DesignerTables loadDesigner(TableFolder& tables) {
    DesignerTables designer;
    tables.readSettings("avatar.json", [&](TableRow& row) {
        row.require("all_parts", designer.allParts);
        designer.thumbnails = designer.allParts;
        row.read("thumbnails", designer.thumbnails);
        row.require("sets", designer.sets);

        row.require("parts", designer.parts);
        row.require("default_subcategory", designer.defaultSubcategory);
        row.read("skin_map", designer.skinMap);
        row.read("thumbnail_map", designer.thumbnailMap);

        row.require("colors", designer.colors);
        row.read("item_colors", designer.itemColors);
        row.read("color_links", designer.colorLinks);
        row.read("maintain_color", designer.maintainColor);
        row.require("color_enabled", designer.colorEnabled);
        readDressing(row, designer);
    });

    // The street looks colours up by the part, so each part has a list of its own.
    for (const auto& [category, parts] : designer.allParts) {
        for (const std::string& part : parts)
            designer.itemColors.try_emplace(part, designer.colors[category]);
    }
    return designer;
}

SocialTables loadSocialTables(TableFolder& tables) {
    SocialTables social;
    tables.readSettings("social.json", [&](TableRow& row) {
        row.readEntries("friendquiz", [&](const std::string& id, TableRow& entry) {
            QuizTopic topic{.id = id};
            entry.require("question", topic.question);
            entry.require("answer1", topic.answers[0]);
            entry.require("answer2", topic.answers[1]);
            entry.require("answer3", topic.answers[2]);
            (void)social.friendQuiz.add(std::move(topic));
        });
        row.require("convo_hints", social.convoHints);
        row.require("new_messages", social.newMessages);
        row.readPart("mood", [&](TableRow& part) {
            part.require("iconsPerLine", social.mood.iconsPerLine);
            part.require("lines", social.mood.lines);
            part.require("order", social.mood.order);
            part.require("moods", social.mood.textures);
        });
        row.readPart("billboards", [&](TableRow& part) {
            part.require("variants", social.billboards.variants);
            part.require("colors", social.billboards.colors);
            part.require("fonts", social.billboards.fonts);
            part.require("font_offsets", social.billboards.fontOffsets);
        });
    });
    return social;
}

}  // namespace vandrel
