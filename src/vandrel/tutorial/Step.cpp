#include "vandrel/tutorial/Step.h"

#include "quarlo/log/Logger.h"
#include "vandrel/config/reading/TableReport.h"
#include "vandrel/config/reading/TableRow.h"

namespace vandrel {

static constinit const quarlo::Logger logger("vandrel.tutorial.Step");

/// {"KEY": "What she says.", "mood": "cheering"}
static bool readValue(const Json& value, HelperLine& line) {
    if (!value.is_object()) return false;
    Json text = value;
    line.mood = pelk::readText(value, "mood").value_or("");
    text.erase("mood");
    return readValue(text, line.text);
}

/// Its key alone, or {"sound": "checkbox", "delay": 0.5}.
static bool readValue(const Json& value, DelayedSound& sound) {
    if (value.is_string()) return readValue(value, sound.sound);
    const auto key = pelk::readText(value, "sound");
    if (key) sound = {*key, pelk::readNumber(value, "delay").value_or(0)};
    return key.has_value();
}

/// A name alone is switched on.
static bool readValue(const Json& value, SetTrigger& trigger) {
    if (value.is_string()) return readValue(value, trigger.name);
    const Json* amount = pelk::findMember(value, "value");
    const auto name = pelk::readText(value, "id");
    if (!name || !amount || (!amount->is_boolean() && !amount->is_number())) return false;
    trigger = {*name, *amount};
    return true;
}

static void readFields(TableRow& row, BubbleSettings& bubble) {
    bool isSilent = false;
    row.read({{"rig", bubble.layout},
              {"strings", bubble.strings},
              {"no_helper_lady", isSilent},
              {"consequent_text", bubble.lines},
              {"close_popup_on_text_over", bubble.closesAfterLast},
              {"ftue_offset", bubble.offset},
              {"fireworks", bubble.fireworks},
              {"hide_on_parade", bubble.hidesDuringParade}});
    if (isSilent) bubble.layout.clear();
}

static void readFields(TableRow& row, ScreenArrowSettings& arrow) {
    row.require("rig", arrow.layout);
    row.read({{"offset", arrow.offset}, {"method", arrow.method}, {"ui_link", arrow.link}});
    if (!arrow.link.empty() && arrow.link.size() != 2) row.refuse("ui_link", "names no element and its slot");
}

static void readFields(TableRow& row, ReminderSettings& reminder) {
    row.require("timer", reminder.seconds);
    row.read({{"popup", reminder.bubble}, {"arrow", reminder.arrow}, {"arrow_timer", reminder.arrowDelay}});
    if (reminder.seconds <= 0) row.refuse("timer", "must be above 0");
}

static void readFields(TableRow& row, CameraMove& zoom) {
    row.read({{"level", zoom.level},
              {"percentage", zoom.percentage},
              {"time", zoom.seconds},
              {"pos", zoom.place}});
}

static void readFields(TableRow& row, SwipePath& path) {
    row.require({{"cells", path.cells}, {"swipe_direction", path.direction}});
    if (path.cells.empty()) row.refuse("cells", "lead nowhere");
}

static void readFields(TableRow& row, FunMultiplier& multiplier) {
    row.require({{"pos", multiplier.cell}, {"multiplier", multiplier.factor}});
}
static void readFields(TableRow& row, BuildTime& time) {
    row.require({{"cell_pos", time.cell}, {"time", time.seconds}});
}
static void readFields(TableRow& row, KeyOnStreet& key) {
    row.require({{"category", key.category}, {"pos", key.cell}});
    row.read("name", key.kind);
}
static void readFields(TableRow& row, GhostStructure& ghost) {
    row.require({{"structure", ghost.structure}, {"position", ghost.cell}});
}

static void readFields(TableRow& row, BookStep::Animation& animation) {
    row.require({{"side", animation.side}, {"start_anim", animation.start}});
    row.read({{"moving", animation.moving}, {"loop", animation.loop}, {"finish_anim", animation.finish}});
}
static void readFields(TableRow& row, BookStep::Text& text) {
    row.require({{"side", text.side}, {"label", text.label}, {"text", text.text}});
    row.read("moving", text.moving);
}
static void readFields(TableRow& row, BookStep& book) {
    row.read({{"force_set_mission_done", book.missionDone},
              {"advance_ftue_level", book.advancesChapter},
              {"ftue_book_level_override", book.chapter},
              {"reset_book_open_status", book.showsCoverAgain},
              {"open_book", book.opens},
              {"can_show_cover", book.canShowCover},
              {"close_book_on_finish", book.closesOnFinish},
              {"close_book", book.closes},
              {"book_anim", book.animations},
              {"book_text", book.texts},
              {"close_book_on_start_button", book.startCloses},
              {"disable_book_close_button", book.hidesCloseButton},
              {"mission_start_button_text", book.startText}});
}

static void readFields(TableRow& row, Step& step) {
    row.read({{"dont_lock_street_object_selector", step.canTapStreets},
              {"street_object_selector_target", step.onlyStreetObject},
              {"dont_lock_structure_selector", step.canSelect},
              {"desired_structure_coords", step.onlyStructure},
              {"disable_touch_filter", step.leavesTouches},
              {"touch_blacklist", step.untouchable},
              {"lock_map", step.locksMap},
              {"lock_camera", step.locksCamera}});
    if (row.has("touch_filter")) row.read("touch_filter", step.touchable.emplace());
    row.read({{"target", step.target},
              {"target_offset", step.targetOffset},
              {"parade_mission", step.showsMission},
              {"camera_position", step.cameraPlace},
              {"snap_to_position", step.cameraJumps},
              {"open_character_designer", step.opensDesigner},
              {"zoom", step.zoom},
              {"sound", step.sound}});
    readFields(row, step.bubble);
    row.read({{"config_adjuster", step.chooser},
              {"facebook_consequent_text", step.linesWithLogin},
              {"no_facebook_consequent_text", step.linesWithoutLogin},
              {"hideQuestsPopup", step.canHideQuestsPopup},
              {"reminder", step.reminder}});
    row.read({{"arrow", step.arrow},
              {"arrow_timer", step.arrowDelay},
              {"map_object_arrow_position", step.mapArrow},
              {"map_object_arrow_rig", step.mapArrowLook},
              {"arrow_pointer_priority", step.mapArrowPriority},
              {"map_object_arrow_offset", step.mapArrowOffset},
              {"force_fun_on_structure", step.fillsFun}});
    row.read({{"road_path", step.roadPath},
              {"finger_path", step.fingerPath},
              {"swipe_direction", step.swipeDirection},
              {"additional_elements", step.keys},
              {"pause_parade", step.pausesParade},
              {"lock_parade_direction", step.locksSteering}});
    row.read({{"fill_buildings_with_coins", step.fillWithCoins},
              {"mimic_structure", step.ghost},
              {"deselect_building", step.deselects},
              {"structure_position", step.placementStart},
              {"building_fun_multiplier", step.funMultipliers},
              {"override_build_time", step.buildTimes},
              {"select_resident", step.selectResident}});
    row.read({{"screen", step.screen},
              {"ends_without", step.endsWithout},
              {"save_on_start", step.saves},
              {"disable_saving", step.preventsSaving},
              {"permanent_trigger", step.triggers},
              {"open_purchase_popup", step.opensPurchaseNotice}});
    readFields(row, step.book);
}

std::vector<Step> readSteps(const Json& task) {
    std::vector<Step> steps;
    const Json* list = pelk::findMember(task, "tutorial");
    if (!list || !list->is_array()) return steps;
    TableReport report;
    for (const Json& entry : *list) {
        TableRow row(entry, "tutorial.json", pelk::readText(task, "id").value_or(""), report);
        readFields(row, steps.emplace_back());
        (void)row.finish();
    }
    for (const TableProblem& problem : report) logger.error(describe(problem));
    return steps;
}

}  // namespace vandrel
