#include "vandrel/ui/popups/NotEnoughBuildersPopup.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/map/manipulators/builders.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/paying.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/popups/NotEnoughPremiumPopup.h"

namespace vandrel {
namespace {

using quarlo::tr;

quarlo::UIDescription buildersLayout() {
    return popupPanel(
        {.file = "ui/popups/popup_not_enough_builders.json",
         .strings = {{"POPUP_TITLE_NOT_ENOUGH_BUILDERS", tr("BUSY_BUILDERS_CAP_TITLE", "Builders are busy")},
                     {"ALL_YOUR_BUILDERS_ARE_BUSY_3_LINES",
                      tr("BUSY_BUILDERS_DESCRIPTION",
                         "All your builders are currently busy!\nWould you like to speed them up to become "
                         "available for this construction?")},
                     {"BTN_BUY_BUILDER", tr("BUSY_BUILDERS_BUY", "Buy")}},
         .highlighting = {closeButton(), pressableArea("buy_builder_clickable",
                                                       {"buy_builder_graphic", "buy_builder_additive"})}});
}

}  // namespace

NotEnoughBuildersPopup::NotEnoughBuildersPopup(quarlo::Cell construction, Then onSuccess, Then onEnterShop)
    : Screen({.name = "Not Enough Builders Popup", .children = {buildersLayout()}}),
      _construction(construction),
      _onSuccess(std::move(onSuccess)),
      _onEnterShop(std::move(onEnterShop)) {
    onTap("buy_builder_clickable", [this] { buy(); });
    refreshPrice();
    _priceLoop = quarlo::GameLoop([this](double) { refreshPrice(); });
}

void NotEnoughBuildersPopup::refreshPrice() {
    const auto structure = city().structureAt(_construction);
    const int price = structure ? getCompletionPremiumPrice(*structure) : 0;
    if (price == _shownPrice) return;
    _shownPrice = price;
    panel().setString("DOGECOIN_COST", price);
}

void NotEnoughBuildersPopup::buy() {
    const auto keptAlive = shared_from_this();
    if (!isShowing()) return;
    hide();
    if (finishForGems(_construction) == Gems::tooFew) {
        Screen::open<NotEnoughPremiumPopup>(_onEnterShop);
    } else if (crew().canUseBuilders()) {
        _onSuccess();
    }
}

}  // namespace vandrel
