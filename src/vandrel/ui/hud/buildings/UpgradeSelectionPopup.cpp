#include "vandrel/ui/hud/buildings/UpgradeSelectionPopup.h"

#include "quarlo/base/Random.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/elements/Scroll.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/base/SoundInView.h"
#include "vandrel/ui/base/WindowController.h"

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr const char* method = "ui_width";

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

/// Three looks of the next level, and one other kind of house.
std::vector<UpgradeData> makeChoices(const Structure& structure) {
    constexpr std::size_t looksOfOwn = 3;
    const Successors successors = getSuccessors(structure.getRecord());
    std::vector<UpgradeData> choices;
    const bool isShell = structure.getLevel() == 0;
    for (const std::string& id : successors.own)
        choices.insert(choices.end(), isShell ? 1 : looksOfOwn, {.upgrade = id});
    if (!successors.different.empty())
        choices.push_back({.upgrade = randomSource().pickRandom(successors.different), .different = true});
    return choices;
}

UIDescription upgradePanel(const Structure& structure) {
    UIDescription panel =
        popupPanel({.file = "ui/popups/popup_upgrade_building.json",
                    .animations = {{"hide", "fade"}},
                    .strings = {{"POPUP_TITLE", sizeTitle(structure)},
                                {"POPUP_UPGRADE_TOLVL",
                                 format(tr("UPGRADE_SELECTION_TOLEVEL", "Upgrade to Level ${level}"),
                                        {{"level", structure.getLevel() + 1}})},
                                {"POPUP_UPGRADE_DESCRIPTION",
                                 tr("UPGRADE_SELECTION_DESCRIPTION", "Please choose the upgrade style")},
                                {"BTN_CANCEL", tr("POPUP_UPGRADE_CLOSE", "Close")}},
                    .highlighting = {{.tappable = {"red_btn"}, .zoom = {"red_btn"}, .sound = {"click"}}}});
    panel.method = method;
    return panel;
}

UIDescription cardsLayout() {
    // As wide as the panel's paper: the next card waits behind its frame.
    constexpr pelk::Size inside{1634, 456};
    constexpr double middle = -56;
    const pelk::Size window = renderService().getWindowSize();
    const pelk::Size size = unpacker().unpack(method, inside);
    const double top = (window.height - size.height) / 2 - unpacker().unpack(method, middle);
    return {.id = "scroller",
            .position = {center, top},
            .size = size,
            .depth = 2000,
            .scroll = ScrollSettings{.centerElements = true}};
}

}  // namespace

UpgradeSelectionPopup::UpgradeSelectionPopup(const std::shared_ptr<Structure>& structure)
    : BuildingSelectionPopup({.name = "Upgrade Selection Popup",
                              .stack = Stack::windows,
                              .openSound = "",
                              .closeSound = "",
                              .children = {blurredArea({left, top}, renderService().getWindowSize()),
                                           upgradePanel(*structure), cardsLayout()}}),
      _cards(std::make_shared<UpgradePopupAdapter>([this](const UpgradeData& choice) { upgrade(choice); })) {
    view().addElement(std::make_shared<SoundInView>());
    onTap("red_btn", [this] { cancel(); });
    const auto list = view().getElementById<Scroll>("scroller");
    list->setScrollable(hasTrigger(PermanentTriggers::CAN_MOVE_SCROLLER));
    const std::vector<UpgradeData> choices = makeChoices(*structure);
    _cards->setStructure(*structure);
    _cards->setElements(choices);
    if (structure->getLevel() == 0) {
        list->setAdapter(_cards);
        return;
    }

    constexpr double margin = 20;
    if (choices.empty()) return;
    const StructureRecord& next = *tables().structures.find(choices.front().upgrade);
    _cards->setColors(getRandomColors(next, choices.size()));
    list->addElement(
        std::make_shared<UIElement>(UIDescription{.size = {unpacker().unpack(method, margin), 0}}));
    for (std::size_t i = 0; i < choices.size(); ++i) list->addElement(_cards->makeCard(i));
}

void UpgradeSelectionPopup::show(std::shared_ptr<pelk::Layer> layer) {
    constexpr double ANIM_DELAY = 0.06;
    Screen::show(std::move(layer));
    double seconds = 0;
    for (const auto& card : view().getElementById("scroller")->getElements()) {
        if (seconds > 0) {
            card->hide();
            pelk::performAfterDelay(seconds, [popup = weak_from_this(), waiting = std::weak_ptr(card)] {
                const auto open = popup.lock();
                const auto hidden = waiting.lock();
                if (open && hidden && open->isShowing()) hidden->show();
            });
        }
        seconds += ANIM_DELAY;
    }
}

}  // namespace vandrel
