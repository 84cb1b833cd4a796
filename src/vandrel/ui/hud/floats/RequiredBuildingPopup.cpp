#include "vandrel/ui/hud/floats/RequiredBuildingPopup.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/ui/base/IconLoader.h"
#include "vandrel/ui/base/pressable.h"

namespace vandrel {
namespace {

using namespace quarlo;

LocalizedString explain(const std::string& structureId) {
    const StructureRecord* structure = tables().structures.find(structureId);
    return format(
        tr("FLOTILLA_NOT_UNLOCKED_FOR_UPGRADE",
           "You need to have a ${REQUIRED_UPGRADES} (Level ${REQUIRED_LEVEL}) constructed to upgrade this "
           "float."),
        {{"REQUIRED_UPGRADES", structure ? localized(structure->name) : LocalizedString(structureId)},
         {"REQUIRED_LEVEL", structure ? structure->level.value_or(1) : 1}});
}

}  // namespace

RequiredBuildingPopup::RequiredBuildingPopup(const std::string& structureId)
    : Screen({.backdrop = Backdrop::small,
              .openSound = "",
              .children = {
                  popupPanel({.file = "ui/popups/popup_required_structures.json",
                              .animations = {{"show", "appear"}, {"idle", "idle"}, {"hide", "hide"}},
                              .strings = {{"POPUP_TITLE", tr("FLOTILLA_CANT_UPGRADE", "Can not upgrade")},
                                          {"POPUP_TXT", explain(structureId)},
                                          {"BTN_CONFIRM", tr("GOT_IT", "Got it")}},
                              .highlighting = {closeButton(),
                                               pressableArea("confirm_clickable", {"confirm_graphic"})}})}}) {
    panel().setAttachment("building_icon", "building_icon",
                          UIFactory().createUI(IconLoader::getStructureIcon(
                              structureId, {.method = popupMethod, .scale = 0.4})));
    onTap("confirm_clickable", [this] { hide(); });
}

}  // namespace vandrel
