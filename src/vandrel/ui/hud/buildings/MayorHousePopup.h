#pragma once

#include "vandrel/ui/popups/PopupWindow.h"

namespace vandrel {

/// The mayor's house tells how the city is doing.
class MayorHousePopup : public PopupWindow {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.buildings.MayorHousePopup";

    MayorHousePopup();

    static void open() { PopupWindow::open<MayorHousePopup>(); }
};

}  // namespace vandrel
