#include "vandrel/ui/hud/clubs/billboardPlacement.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/clubs/ClubBillboards.h"
#include "vandrel/game/clubs/clubMessages.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/manipulators/builders.h"
#include "vandrel/game/online/notConnected.h"
#include "vandrel/ui/hud/HudController.h"
#include "vandrel/ui/hud/buildings/BuildController.h"
#include "vandrel/ui/hud/friends/ChatWindowController.h"
#include "vandrel/ui/hud/friends/FriendsController.h"
#include "vandrel/ui/hud/market/MarketController.h"

#include <memory>
#include <utility>

namespace vandrel {

using quarlo::tr;
using Obstacle = ClubBillboards::Obstacle;

static quarlo::LocalizedString taskTitle() {
    return tr("FRIENDS_CLUBS_BILLBOARD_PLACE_BILLBOARD", "Billboard placement");
}

bool canPlaceBillboard(const std::string& clubId) {
    const auto obstacle = clubBillboards().whyNotPlace(clubId);
    if (!obstacle) return true;
    if (*obstacle == Obstacle::offline && showNotConnectedPopup()) return false;
    if (*obstacle == Obstacle::visiting) {
        tellAboutClub(taskTitle(),
                      tr("FRIENDS_CLUBS_GO_HOME", "The billboard belongs in your own city. Go home first."));
    } else if (*obstacle == Obstacle::member) {
        tellAboutClub(taskTitle(), tr("FRIENDS_CLUBS_IS_MEMBER", "You are in this club already."));
    } else {
        tellAboutClub(taskTitle(), tr("FRIENDS_CLUBS_BUSY", "First finish what you're doing in your city."));
    }
    return false;
}

PlacementMessages PlacementMessages::toFound() {
    return {.task = tr("FRIENDS_CLUBS_MUST_PLACE_BILLBOARD",
                       "You will now have to place a billboard to finish club creation."),
            .reminder = tr("FRIENDS_CLUBS_BILLBOARD_REQUIREMENT",
                           "You must place a billboard in order to finish club creation.")};
}

PlacementMessages PlacementMessages::toJoin() {
    return {.task = tr("FRIENDS_CLUBS_MUST_PLACE_BILLBOARD_TO_JOIN",
                       "You will now have to place a billboard to join the club."),
            .reminder = tr("FRIENDS_CLUBS_BILLBOARD_REQUIREMENT_TO_JOIN",
                           "You must place a billboard in order to join the club.")};
}

static void startPlacing(int style, const PlacementMessages& messages,
                         std::function<void(Billboard&)> onPlaced) {
    const std::vector<std::string>& skins = tables().social.billboards.variants;
    BuildController& build = buildController();
    if (skins.empty() || !build.startBuying(skins.front(), {.skin = billboardSkin(style)})) return;
    const auto giveBack = [before = build.getOnBuyCallback()] { buildController().setOnBuyCallback(before); };
    build.setOnBuyCallback(
        [onPlaced = std::move(onPlaced), giveBack](const std::shared_ptr<Structure>& placed) {
            giveBack();
            getStructureSelector().deselect();
            if (const auto billboard = std::dynamic_pointer_cast<Billboard>(placed)) onPlaced(*billboard);
        });
    build.setOnCancelCallback([reminder = messages.reminder, giveBack] {
        giveBack();
        getStructureSelector().deselect();
        tellAboutClub(tr("FRIENDS_CLUBS_BILLBOARD_REQUIREMENT_HEADER", "Billboard is necessary"), reminder);
    });
    tellAboutClub(taskTitle(), messages.task);
}

void placeBillboard(int style, const PlacementMessages& messages, std::function<void(Billboard&)> onPlaced) {
    getStructureSelector().deselect();
    friendsController().getChatWindowController().close();
    getHudController().neighbours.market->hide();
    // Whoever places it while all builders are busy would press a button that does nothing.
    withBuilder([=] { startPlacing(style, messages, onPlaced); });
}

}  // namespace vandrel
