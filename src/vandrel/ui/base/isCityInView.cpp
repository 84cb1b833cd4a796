#include "vandrel/ui/base/isCityInView.h"

#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/ui/UIController.h"

namespace vandrel {

bool isCityInView() {
    UIController& ui = uiController();
    return structureSelector().isEnabled() && !ui.getWindowController().isShowing() &&
           !ui.getPopupController().isShowing();
}

}  // namespace vandrel
