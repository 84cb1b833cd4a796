#include "vandrel/tutorial/effects/touches.h"

#include "quarlo/touches/TouchInputService.h"
#include "vandrel/config/reading/TableRow.h"
#include "vandrel/game/TownDoor.h"
#include "vandrel/game/map/manipulators/StreetObjectSelector.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"

#include <array>
#include <memory>
#include <utility>

namespace vandrel {
namespace {

/// Whatever a step is about, the player can answer messages, and in the city open the settings.
constexpr std::array MANDATORY_WHITELIST = {"button",  // of a message box
                                            "button_1",
                                            "button_2",
                                            "button_3",
                                            "no_internet_ok",
                                            "location_ok",
                                            "checkbox",
                                            "facebook",
                                            "settings_cancel",
                                            "music",
                                            "sound",
                                            "settings_music",
                                            "settings_sound",
                                            "pause",
                                            "settings",
                                            "claim",
                                            "levelup_popup",
                                            "claim_clickable",
                                            "claim_icon",
                                            "ftue_main_window",
                                            "3p_center",
                                            "3p_left",
                                            "3p_right",
                                            "ftue_character_female_big",
                                            "magazine_button"};

/// Whether players may do as they like in the town meanwhile.
bool leavesFree(const TouchSettings& settings) { return settings.canSelect && !settings.touchable; }

class TouchEffect : public StepEffect {
public:
    explicit TouchEffect(const TouchSettings& settings) : _settings(settings) {
        if (!settings.canTapStreets) _holds.push_back(getStreetObjectSelector().hold());
        if (!settings.onlyStreetObject.empty())
            getStreetObjectSelector().setTargetID(settings.onlyStreetObject);
        if (!settings.canSelect) _holds.push_back(getStructureSelector().hold());
        if (settings.onlyStructure) getStructureSelector().setDesiredStructureCoords(settings.onlyStructure);
        if (!leavesFree(settings)) _holds.push_back(townDoor().hold());
        filter();
        if (!settings.leavesTouches && settings.locksMap)
            _holds.push_back(getStructureSelector().holdMapTaps());
    }
    ~TouchEffect() override {
        if (!_settings.onlyStreetObject.empty()) getStreetObjectSelector().setTargetID("");
        if (_settings.onlyStructure) getStructureSelector().setDesiredStructureCoords({});
        free();
    }
    TouchEffect(const TouchEffect&) = delete;
    TouchEffect& operator=(const TouchEffect&) = delete;

    void giveWay(bool mustWait) override { mustWait ? free() : filter(); }

private:
    void filter() {
        if (_settings.leavesTouches) return;
        quarlo::TouchInputService& touches = quarlo::touchInputService();
        if (_settings.touchable) {
            auto labels = std::make_shared<std::vector<std::string>>(*_settings.touchable);
            labels->insert(labels->end(), MANDATORY_WHITELIST.begin(), MANDATORY_WHITELIST.end());
            touches.setFilterLabels(this, std::move(labels));
        }
        if (!_settings.untouchable.empty()) {
            touches.setLabelBlacklist(this,
                                      std::make_shared<std::vector<std::string>>(_settings.untouchable));
        }
    }
    void free() {
        quarlo::touchInputService().setFilterLabels(this, nullptr);
        quarlo::touchInputService().setLabelBlacklist(this, nullptr);
    }

    TouchSettings _settings;
    std::vector<quarlo::Hold> _holds;
};

}  // namespace

void readFields(TableRow& row, TouchSettings& touches) {
    row.read({{"dont_lock_street_object_selector", touches.canTapStreets},
              {"street_object_selector_target", touches.onlyStreetObject},
              {"dont_lock_structure_selector", touches.canSelect},
              {"desired_structure_coords", touches.onlyStructure},
              {"disable_touch_filter", touches.leavesTouches},
              {"touch_blacklist", touches.untouchable},
              {"lock_map", touches.locksMap}});
    if (row.has("touch_filter")) row.read("touch_filter", touches.touchable.emplace());
}

StepEffectPointer holdTouches(const TouchSettings& settings) {
    return std::make_unique<TouchEffect>(settings);
}

}  // namespace vandrel
