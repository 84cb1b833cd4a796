#include "vandrel/ui/hud/buildings/UpgradeSelectionPopup.h"

#include "pelk/Platform.h"
#include "quarlo/base/Random.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/elements/Scroll.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/manipulators/StructureUpgrader.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/base/SoundInView.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/hud/buildings/UpgradePopupAdapter.h"
#include "vandrel/ui/hud/buildings/looks.h"

#include <map>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

LocalizedString sizeTitle(const Structure& structure) {
    const bool isVenue = structure.getRecord().type == StructureType::venue;
    switch (structure.getCellSize().width) {
        case 2:
            return isVenue ? tr("UPGRADE_SMALL_VENUE", "Small Venue")
                           : tr("UPGRADE_SMALL_RESIDENCE", "Small Residence");
        case 3:
            return isVenue ? tr("UPGRADE_MEDIUM_VENUE", "Medium Venue")
                           : tr("UPGRADE_MEDIUM_RESIDENCE", "Medium Residence");
        case 4:
            return isVenue ? tr("UPGRADE_LARGE_VENUE", "Large Venue")
                           : tr("UPGRADE_LARGE_RESIDENCE", "Large Residence");
        default:
            return {};
    }
}

std::vector<UpgradeData> makeOffers(const Structure& structure) {
    constexpr std::size_t looksOfOwn = 3;
    const Successors successors = getSuccessors(structure.getRecord());
    std::vector<UpgradeData> offers;
    if (structure.getLevel() == 0) {
        for (const std::string& id : successors.own) offers.push_back({.upgrade = id});
        for (const std::string& id : successors.different)
            offers.push_back({.upgrade = id, .different = true});
        return offers;
    }
    for (const std::string& id : successors.own) {
        offers.insert(offers.end(), looksOfOwn, {.upgrade = id});
        if (!successors.different.empty())
            offers.push_back({.upgrade = randomSource().pick(successors.different), .different = true});
        const std::vector<Look> looks = pickLooks(*tables().structures.find(id), offers.size());
        for (std::size_t i = 0; i < looks.size(); ++i) {
            offers[i].colorType = looks[i].family;
            offers[i].index = looks[i].palette;
        }
    }
    return offers;
}

/// What the player should know before choosing: that it is too early, or that this town still builds fast.
/// Otherwise a later house seems to take long for no reason.
LocalizedString adviceFor(const Structure& structure) {
    if (whyNotUpgrade(structure) == Refusal::fun)
        return tr("UPGRADE_SELECTION_FUN_FIRST", "It can grow once its heart is full of fun!");
    const double headStart = StructureUpgrader::getHeadStart();
    const bool isLesson = structureUpgrader().getTutorialTime().has_value();
    if (headStart <= 1 || isLesson) return {};
    return format(tr("UPGRADE_SELECTION_HEAD_START",
                     "The first ${houses} houses of a town are built ${times} times as fast!"),
                  {{"houses", tables().misc.decreasedConstructTimeWithBuidings}, {"times", headStart}});
}

LocalizedString invitationFor(const Structure& structure) {
    const LocalizedString choose = tr("UPGRADE_SELECTION_DESCRIPTION", "Please choose the upgrade style");
    const LocalizedString advice = adviceFor(structure);
    if (advice.get().empty()) return choose;
    return format("${choose}. ${advice}", {{"choose", choose}, {"advice", advice}});
}

UIDescription panelLayout(const Structure& structure) {
    return popupPanel({.file = "ui/popups/popup_upgrade_building.json",
                       .animations = {{"hide", "fade"}},
                       .strings = {{"POPUP_TITLE", sizeTitle(structure)},
                                   {"POPUP_UPGRADE_TOLVL",
                                    format(tr("UPGRADE_SELECTION_TOLEVEL", "Upgrade to Level ${level}"),
                                           {{"level", structure.getLevel() + 1}})},
                                   {"POPUP_UPGRADE_DESCRIPTION", invitationFor(structure)},
                                   {"BTN_CANCEL", tr("POPUP_UPGRADE_CLOSE", "Close")}},
                       .highlighting = {{.tappable = {"red_btn"}, .zoom = {"red_btn"}, .sound = {"click"}}}});
}

UIDescription cardsLayout() {
    // As wide as the panel's paper: the next card waits behind its frame.
    constexpr pelk::Size inside{1422, 476};
    constexpr double middle = -56;
    const pelk::Size window = renderService().getWindowSize();
    const pelk::Size size = unpacker().unpack(popupMethod, inside);
    const double top = (window.height - size.height) / 2 - unpacker().unpack(popupMethod, middle);
    return {.id = "scroller",
            .position = {center, top},
            .size = size,
            .depth = 2000,
            .scroll = ScrollSettings{.centerElements = true}};
}

}  // namespace

UpgradeSelectionPopup::UpgradeSelectionPopup(const std::shared_ptr<Structure>& structure)
    : Screen({.name = "Upgrade Selection Popup",
              .stack = Stack::windows,
              .openSound = "",
              .closeSound = "",
              .children = {blurredArea({left, top}, renderService().getWindowSize()), panelLayout(*structure),
                           cardsLayout()}}),
      _structure(structure) {
    view().addElement(std::make_shared<SoundInView>());
    onTap("red_btn", [this] { hide(); });
    const auto cards = view().getElementById<Scroll>("scroller");
    cards->setScrollable(hasTrigger(PermanentTriggers::CAN_MOVE_SCROLLER));
    std::vector<UpgradePopupAdapter::Offer> offers;
    const auto* building = dynamic_cast<const Building*>(structure.get());
    for (const UpgradeData& upgrade : makeOffers(*structure)) {
        const double fun = tables().structures.find(upgrade.upgrade)->funCapacity;
        offers.push_back({.upgrade = upgrade,
                          .buildTime = structureUpgrader().getBuildTime(*structure, upgrade),
                          .funCapacity = building ? building->adjustedMaxFun(fun) : 0});
    }
    cards->setAdapter(std::make_shared<UpgradePopupAdapter>(
        std::move(offers), [this](const UpgradeData& upgrade) { choose(upgrade); }));
}

void UpgradeSelectionPopup::show(std::shared_ptr<pelk::Layer> layer) {
    constexpr double delay = 0.06;
    Screen::show(std::move(layer));
    double seconds = 0;
    for (const auto& card : view().getElementById("scroller")->getElements()) {
        if (seconds > 0) {
            card->hide();
            pelk::after(seconds, [popup = weak_from_this(), waiting = std::weak_ptr(card)] {
                const auto open = popup.lock();
                const auto hidden = waiting.lock();
                if (open && hidden && open->isShowing()) hidden->show();
            });
        }
        seconds += delay;
    }
}

void UpgradeSelectionPopup::choose(const UpgradeData& upgrade) {
    const auto keptAlive = shared_from_this();
    if (!isShowing()) return;
    hide();
    const auto structure = _structure.lock();
    if (!structure) return;
    if (whyNotUpgrade(*structure, upgrade) != Refusal::fun)
        return structureUpgrader().startUpgrade(structure, upgrade);
    screens().showMessage({.title = tr("UPGRADE_POPUP_NOFUN_TITLE", "Not enough fun"),
                           .text = tr("UPGRADE_POPUP_NOFUN_DESCRIPTION",
                                      "This building does not have a full Fun meter. Build decorations "
                                      "nearby or run parades to spread "
                                      "fun."),
                           .buttons = {{.title = tr("OK", "OK"), .skin = Message::Style::red}}});
}

}  // namespace vandrel
