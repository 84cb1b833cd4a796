#include "vandrel/game/save/loadingScreen.h"

#include "quarlo/config/Config.h"
#include "quarlo/system/RenderService.h"

namespace vandrel {

/// The snail's shell that turns on the picture.
static const quarlo::Spinner spinner{
    .texture = "loading/spinner_combined.png", .size = {120, 120}, .offset = {0, -100}, .rotation = -10};

void showLoadingScreen() {
    quarlo::renderService().showLoadingScreen(quarlo::config().game.loadingTexture, spinner);
}

}  // namespace vandrel
