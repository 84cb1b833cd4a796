#pragma once

#include "pelk/base/Json.h"
#include "vandrel/tutorial/effects/StepEffect.h"

#include <optional>
#include <string>
#include <vector>

namespace vandrel {

class TableRow;

struct DelayedSound {
    std::string sound;
    double delay = 0;
};
struct SetTrigger {
    std::string name;
    pelk::Json value = true;
};

/// What a step does once, beside the city and the magazine.
struct ProgressSettings {
    bool opensDesigner = false;  ///< the screen where the player dresses
    std::optional<DelayedSound> sound;
    bool saves = false, preventsSaving = false;
    std::vector<SetTrigger> triggers;
    bool opensPurchaseNotice = false;
};
void readFields(TableRow& row, ProgressSettings& settings);

void play(const std::optional<DelayedSound>& sound);
/// First it saves, then it holds back.
void holdSaving(const ProgressSettings& settings, StepStage& stage);
void setTriggers(const ProgressSettings& settings);

}  // namespace vandrel
