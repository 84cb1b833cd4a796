#pragma once

#include "vandrel/ui/UIController.h"
#include "vandrel/ui/hud/book/BookScreen.h"

/// All but notes, which go by themselves.
inline void closeScreens() {
    if (vandrel::bookScreen().isOpen()) vandrel::bookScreen().close();
    vandrel::UIController& screens = vandrel::uiController();
    while (screens.getPopupController().pop() || screens.getWindowController().pop()) {
    }
}
