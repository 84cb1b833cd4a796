#pragma once

#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/ui/popups/PopupWindow.h"

namespace vandrel {

/// Four looks of a building, for coins.
class CustomizeSelectionPopup : public PopupWindow {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.buildings.CustomizeSelectionPopup";

    explicit CustomizeSelectionPopup(const std::shared_ptr<Structure>& structure);

    static void open(const std::shared_ptr<Structure>& structure) {
        PopupWindow::open<CustomizeSelectionPopup>(structure);
    }
};

}  // namespace vandrel
