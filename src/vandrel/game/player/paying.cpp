#include "vandrel/game/player/paying.h"

#include "vandrel/game/Game.h"
#include "vandrel/game/inThisCity.h"

namespace vandrel {

void withCoins(double price, Then then) {
    if (player().hasCoins(price)) {
        then();
    } else {
        screens().offerCoins(price, inThisCity(std::move(then)));
    }
}

}  // namespace vandrel
