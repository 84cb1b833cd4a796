#include "vandrel/ui/answerGame.h"

#include "vandrel/ui/popups/NotEnoughBuildersPopup.h"
#include "vandrel/ui/popups/NotEnoughCoinsPopup.h"
#include "vandrel/ui/popups/LevelupPopup.h"
#include "vandrel/ui/popups/Popup.h"

namespace vandrel {

void answerGame(Screens& screens) {
    screens.offerCoins = [](double price, Then then) { NotEnoughCoinsPopup::open(price, std::move(then)); };
    screens.offerBuilder = [](quarlo::Cell construction, Then then) {
        NotEnoughBuildersPopup::open(construction, std::move(then));
    };
    screens.showLevelUp = LevelupPopup::open;
    screens.showMessage = [](const Message& message) { Popup::open(message); };
}

}  // namespace vandrel
