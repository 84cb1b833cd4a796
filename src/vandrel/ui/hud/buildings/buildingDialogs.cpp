#include "vandrel/ui/hud/buildings/buildingDialogs.h"

#include "pelk/base/contains.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/bubbles/DecayBubble.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/manipulators/StructureSeller.h"
#include "vandrel/game/map/manipulators/StructureUpgrader.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/ui/hud/buildings/CustomizeSelectionPopup.h"
#include "vandrel/ui/hud/buildings/MayorHousePopup.h"
#include "vandrel/ui/hud/buildings/UpgradePopup.h"
#include "vandrel/ui/hud/buildings/UpgradeSelectionPopup.h"

namespace vandrel {

using quarlo::tr;
using StructurePointer = std::shared_ptr<Structure>;

void showInfoPopup(const StructurePointer& structure) {
    if (pelk::contains(tables().map.mayorsHouse, structure->getId())) {
        Screen::open<MayorHousePopup>();
    } else if (const auto building = std::dynamic_pointer_cast<Building>(structure)) {
        Screen::open<UpgradePopup>(building);
    }
}

static void upgrade(const StructurePointer& structure, const UpgradeData& choice) {
    if (whyNotUpgrade(*structure, choice) != Refusal::fun)
        return getStructureUpgrader().startUpgrade(structure, choice);
    screens().showMessage(
        {.title = tr("UPGRADE_POPUP_NOFUN_TITLE", "Not enough fun"),
         .text =
             tr("UPGRADE_POPUP_NOFUN_DESCRIPTION",
                "This building does not have a full Fun meter. Build decorations nearby or run parades to "
                "spread fun."),
         .buttons = {{.title = tr("OK", "OK"), .skin = Message::Style::red}}});
}

void showUpgradeSelection(const StructurePointer& structure) {
    getStructureSelector().select(structure);
    const WhyNot no = whyNotUpgrade(*structure);
    if (no == Refusal::sad) return DecayBubble::showPopup();
    // Without enough fun the player may still look.
    if (no && *no != Refusal::fun) return;
    const auto chooser = Screen::open<UpgradeSelectionPopup>(structure);
    chooser->setOnUpgradeCallback(
        [&chooser = *chooser, waiting = std::weak_ptr(structure)](const auto& choice) {
            chooser.hide();
            if (const auto still = waiting.lock()) upgrade(still, choice);
        });
}

void showCustomizeSelection(const StructurePointer& structure) {
    const WhyNot no = whyNotCustomize(*structure);
    if (no == Refusal::sad) return DecayBubble::showPopup();
    if (no && !isShortage(*no)) return;
    const auto chooser = Screen::open<CustomizeSelectionPopup>(structure);
    chooser->setOnUpgradeCallback(
        [&chooser = *chooser, waiting = std::weak_ptr(structure)](const auto& choice) {
            chooser.hide();
            if (const auto still = waiting.lock())
                getStructureUpgrader().customize(still, *choice.colorType, *choice.index);
        });
}

void showDemolishPopup(const StructurePointer& structure) {
    screens().showMessage(
        {.title = tr("POPUP_DEMOLISH_CONFIRMATION_TITLE", "Demolish Building"),
         .text =
             tr("POPUP_DEMOLISH_CONFIRMATION_DESC",
                "Are you sure you want to demolish this building? It will lose any fun the building has."),
         .buttons = {{.title = tr("POPUP_DEMOLISH_CONFIRMATION_CANCEL", "Cancel")},
                     {.title = tr("POPUP_DEMOLISH_CONFIRMATION_DEMOLISH", "Demolish"),
                      .skin = Message::Style::red,
                      .onPress =
                          [waiting = std::weak_ptr(structure)] {
                              if (const auto still = waiting.lock()) getStructureUpgrader().demolish(still);
                          }}},
         .closeButton = false});
}

void showSellPopup(const StructurePointer& structure) {
    screens().showMessage(
        {.title = tr("STRUCTURE_SELL_POPUP_TITLE", "Selling"),
         .text = format(
             tr("STRUCTURE_SELL_POPUP_CONTENT", "Do you want to sell this ${building} for\n${coins} coins?"),
             {{"building", structure->getName()}, {"coins", getRefund(*structure)}}),
         .buttons = {{.title = tr("STRUCTURE_SELL_POPUP_YES", "Yes, sell it"),
                      .onPress =
                          [waiting = std::weak_ptr(structure)] {
                              if (const auto still = waiting.lock()) StructureSeller::sell(still);
                          }},
                     {.title = tr("STRUCTURE_SELL_POPUP_NO", "No, keep it"), .skin = Message::Style::red}}});
}

}  // namespace vandrel
