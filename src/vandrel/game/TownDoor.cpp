#include "vandrel/game/TownDoor.h"

#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/inThisCity.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/player/LevelUps.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/save/CityLoader.h"

#include <algorithm>
#include <utility>

namespace vandrel {

/// The player sees the town, nothing there is half done, and no lesson wants to be alone. A parade's result
/// and the level that it brought belong together, although the town shows for a second in between.
bool isTownFree(Where where) {
    const bool isThere = where == Where::here || !isGuesting();
    return isThere && townDoor().view.isOpen() && !townDoor().isHeld() && !getStructureBuyer().isBuying() &&
           !parade().flotilla() && !levelUps().hasNews();
}

void whenTownIsFree(std::function<void()> work, Where where) { townDoor().wait(std::move(work), where); }

TownDoor::TownDoor() { gameLoops().addFastUIObject(*this); }

void TownDoor::wait(std::function<void()> work, Where where) {
    _waiting.push_back({std::move(work), where, cityOnMap(), cityLoader().countReloads()});
}

void TownDoor::update(double /*seconds*/) {
    std::erase_if(_waiting, [](const Caller& caller) { return !isStillDue(caller); });
    if (view.isSomebodySpeaking()) return;
    const auto next =
        std::ranges::find_if(_waiting, [](const Caller& caller) { return isTownFree(caller.where); });
    if (next == _waiting.end()) return;
    const auto work = std::move(next->work);
    _waiting.erase(next);  // first, for it may bring others
    work();
}

bool TownDoor::isStillDue(const Caller& caller) {
    return caller.where == Where::here ? caller.town.lock() == cityOnMap()
                                       : caller.reloads == cityLoader().countReloads();
}

}  // namespace vandrel
