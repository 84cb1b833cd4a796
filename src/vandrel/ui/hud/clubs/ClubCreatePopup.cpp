#include "vandrel/ui/hud/clubs/ClubCreatePopup.h"

#include "vandrel/game/map/manipulators/builders.h"
#include "vandrel/ui/hud/clubs/ClubBillboardPopup.h"
#include "vandrel/ui/hud/clubs/ClubFriendsPopup.h"
#include "vandrel/ui/hud/clubs/ClubNameDescriptionPopup.h"
#include "vandrel/ui/hud/clubs/billboardPlacement.h"
#include "vandrel/ui/hud/friends/ChatWindowController.h"
#include "vandrel/ui/hud/friends/FriendsController.h"

#include <utility>

namespace vandrel {

void ClubCreatePopup::show() {
    if (!canPlaceBillboard()) return;
    if (!_step) askForName();
    open();
}

void ClubCreatePopup::open() {
    friendsController().getChatWindowController().setStep(_step);
    _step->show();
}

void ClubCreatePopup::hide() {
    if (isShowing()) _step->hide();
}

void ClubCreatePopup::reset() {
    hide();
    _step.reset();
}

void ClubCreatePopup::enter(const std::shared_ptr<ClubStep>& step) {
    step->onCancel = [this] { reset(); };
    _step = step;
}

void ClubCreatePopup::askForName() {
    _club = {};
    const auto step = std::make_shared<ClubNameDescriptionPopup>(ClubStep::Of::newClub);
    step->onNext = [this, asked = step.get()] {
        _club.name = asked->getName();
        _club.description = asked->getDesc();
        askForBillboard();
        open();
    };
    enter(step);
}

void ClubCreatePopup::askForBillboard() {
    const auto step = std::make_shared<ClubBillboardPopup>(ClubStep::Of::newClub);
    step->onNext = [this, asked = step.get()] {
        _club.billboard = asked->getBillboard();
        askForFriends();
        open();
    };
    enter(step);
}

void ClubCreatePopup::askForFriends() {
    const auto step = std::make_shared<ClubFriendsPopup>();
    step->isPossible = [] { return canPlaceBillboard(); };
    step->onNext = [this, asked = step.get()] {
        _club.invited.clear();
        for (const ClubFriendsPopup::Friend& invited : asked->getSelectedFriends())
            _club.invited.push_back(invited.userId);
        // Who would rather wait for a builder finds this step again, with all that was entered.
        withBuilder([this] { placeBillboard(); });
    };
    enter(step);
}

void ClubCreatePopup::placeBillboard() {
    reset();
    const NewClub club = std::exchange(_club, {});
    vandrel::placeBillboard(club.billboard.styleIndex, PlacementMessages::toFound(),
                            [club](Billboard& placed) { clubBillboards().found(club, placed); });
}

}  // namespace vandrel
