#include "vandrel/game/clubs/defaultBillboard.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/structures/Billboard.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/DefaultClub.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

namespace vandrel {
namespace {

bool isCell(double x, double y) { return std::abs(x) < 1e6 && std::abs(y) < 1e6; }

bool build(const DefaultClubSettings& settings, quarlo::Cell cell, int rotation) {
    StructureMap& map = getMapController().getMap();
    const auto billboard =
        std::dynamic_pointer_cast<Billboard>(StructureFactory(map).create("billboard_01", rotation));
    if (!billboard) return false;
    if (!map.canPlaceObject(*billboard, cell)) {
        billboard->destroy();
        return false;
    }
    billboard->setBillboardStyle({.text = quarlo::tr(settings.billboardTextKey, settings.billboardText).get(),
                                  .fontIndex = settings.billboardFontIndex,
                                  .styleIndex = settings.billboardStyleIndex});
    city().addMapObject(billboard, cell);
    map.recalculateZOrder();
    return true;
}

}  // namespace

void greetDefaultClub() {
    const DefaultClubSettings& settings = tables().services.defaultClub;
    if (!settings.enabled || isGuesting()) return;
    DefaultClub& club = *gameController().getDefaultClub();
    // Without a connection the request would be lost, and never be made again.
    if (!club.hasJoined() && !settings.id.empty() && gameClient().isLoggedIn()) {
        gameClient().joinClub(settings.id);
        club.setJoined(true);
    }
    club.setId(settings.id);
    if (club.hasBuilt() || settings.billboardText.empty() || settings.billboardTextKey.empty()) return;

    const std::vector<double>& places = settings.billboardPosition;
    for (std::size_t i = 0; i + 2 < places.size(); i += 3) {
        if (!isCell(places[i], places[i + 1])) continue;
        const quarlo::Cell cell{static_cast<int>(places[i]), static_cast<int>(places[i + 1])};
        const int rotation = static_cast<int>(std::clamp(places[i + 2], 1.0, 4.0));
        if (!build(settings, cell, rotation)) continue;
        club.setBuilt(true);
        club.setPosition(cell);
        club.setRotation(rotation);
        return;
    }
}

}  // namespace vandrel
