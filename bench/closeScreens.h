#pragma once

#include "vandrel/ui/UIController.h"
#include "vandrel/ui/hud/HudController.h"
#include "vandrel/ui/hud/book/BookScreen.h"

/// All but notes, which go by themselves.
inline void closeScreens() {
    if (vandrel::bookScreen().isShowing()) vandrel::bookScreen().close();
    vandrel::UIController& screens = vandrel::uiController();
    while (screens.getPopupController().pop() || screens.getWindowController().pop()) {
    }
    // What lies below the city, such as the designer of a route, would take its touches.
    vandrel::HudController& hud = screens.getHudController();
    while (&hud.getTopBottomHud() != &hud.getMainBottomHud()) hud.popBottomHud();
}
