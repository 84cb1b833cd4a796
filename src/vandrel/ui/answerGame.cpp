#include "vandrel/ui/answerGame.h"

#include "vandrel/ui/popups/Popup.h"

namespace vandrel {

void answerGame(Screens& screens) {
    screens.showMessage = [](const Message& message) { Popup::open(message); };
}

}  // namespace vandrel
