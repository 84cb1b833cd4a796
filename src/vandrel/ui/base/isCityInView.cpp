#include "vandrel/ui/base/isCityInView.h"

#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/ui/base/WindowController.h"

namespace vandrel {

bool isCityInView() {
    return structureSelector().isEnabled() && !windowStack().isShowing() && !popupStack().isShowing();
}

}  // namespace vandrel
