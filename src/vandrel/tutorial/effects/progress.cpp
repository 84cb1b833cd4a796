#include "vandrel/tutorial/effects/progress.h"

#include "pelk/time/Timer.h"
#include "quarlo/audio/AudioService.h"
#include "vandrel/config/reading/TableRow.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/save/SyncController.h"

namespace vandrel {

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

void readFields(TableRow& row, ProgressSettings& settings) {
    row.read({{"open_character_designer", settings.opensDesigner},
              {"sound", settings.sound},
              {"save_on_start", settings.saves},
              {"disable_saving", settings.preventsSaving},
              {"permanent_trigger", settings.triggers},
              {"open_purchase_popup", settings.opensPurchaseNotice}});
    if (settings.sound) row.expectIn(tables().audio.sounds, settings.sound->sound, "sound");
}

void play(const std::optional<DelayedSound>& sound) {
    if (!sound) return;
    pelk::performAfterDelay(sound->delay, [key = sound->sound] { quarlo::audioService().playSound(key); });
}

void holdSaving(const ProgressSettings& settings, StepStage& stage) {
    if (settings.saves) getSyncController().save();
    if (settings.preventsSaving) stage.savingHold = getSyncController().holdSaving();
}

void setTriggers(const ProgressSettings& settings) {
    for (const SetTrigger& trigger : settings.triggers)
        getPlayer().setPermanentTrigger(trigger.name, trigger.value);
}

}  // namespace vandrel
