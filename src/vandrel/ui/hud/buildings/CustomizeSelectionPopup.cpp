#include "vandrel/ui/hud/buildings/CustomizeSelectionPopup.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/player/paying.h"
#include "vandrel/ui/base/IconLoader.h"
#include "vandrel/ui/base/SoundInView.h"
#include "vandrel/ui/base/onDeliberateTap.h"
#include "vandrel/ui/hud/buildings/looks.h"

#include <algorithm>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr std::size_t RANDOM_ITEMS = 4;
constexpr pelk::Size paletteCardSize{300, 410};

UIDescription customizePanel(const Structure& structure) {
    return popupPanel(
        {.file = "ui/popups/popup_upgrade.json",
         .animations = {{"hide", "fade"}},
         .strings = {{"POPUP_TITLE", structure.getRecord().type == StructureType::venue
                                         ? tr("CUSTOMIZE_SELECTION_TITLE_VENUE", "Customize Venue")
                                         : tr("CUSTOMIZE_SELECTION_TITLE_RESIDENCE", "Customize Residence")},
                     {"POPUP_UPGRADE_TOLVL",
                      format(tr("CUSTOMIZE_SELECTION_TITLE", "Change look for ${name}"),
                             {{"name", structure.getName()}})},
                     {"POPUP_UPGRADE_DESCRIPTION",
                      tr("CUSTOMIZE_SELECTION_DESCRIPTION", "Please choose the new style")}},
         .highlighting = {closeButton()}});
}

UIDescription listLayout() {
    constexpr double middle = -30;
    const double height = unpacker().unpack(popupMethod, paletteCardSize.height);
    const double top =
        (renderService().getWindowSize().height - height) / 2 - unpacker().unpack(popupMethod, middle);
    return {.id = "scroller",
            .position = {center, top},
            .size = {0, height},
            .depth = 2000,
            .list = ListSettings{.alignment = center}};
}

/// As large as it may be without reaching into its name or the price.
void fillCard(SkeletonObject& house) {
    constexpr pelk::Rect room{-125, -72, 125, 116};  // around the slot that shows it
    const auto bounds = house.getMainProp().getBounds();
    if (!bounds) return;
    // Of the room, on the side where it takes most.
    const double taken = std::max({bounds->xMin / room.xMin, bounds->xMax / room.xMax,
                                   bounds->yMin / room.yMin, bounds->yMax / room.yMax});
    if (taken > 0) house.getMainProp().setScl(unpacker().unpack(popupMethod, 1 / taken));
}

std::shared_ptr<Rig> makeCard(const Structure& structure, const Look& look) {
    const auto card =
        UIFactory().createUI<Rig>({.size = unpacker().unpack(popupMethod, paletteCardSize),
                                   .offset = {0, paletteCardSize.height / 2},
                                   .method = popupMethod,
                                   .rig = rig({.file = "ui/popups/popup_upgrade_item.json",
                                               .animations = {{"show", "show"}, {"idle", "idle"}},
                                               .strings = {{"POPUP_UPGRADE_ITEM_NAME", structure.getName()},
                                                           {"POPUP_UPGRADE_ITEM_PRICE", getCustomizePrice()}},
                                               .highlighting = {{.tappable = {"bg"}, .sound = {"click"}}}})});
    card->initDefaultShow();
    const auto icon = UIFactory().createUI(
        IconLoader::getStructureIcon(structure.getId(), {.method = popupMethod, .scale = 0.3}));
    icon->setId("icon");
    if (const auto house = std::dynamic_pointer_cast<Rig>(icon))
        house->addStateCallback(Rig::StateType::show, fillCard);
    paint(*icon, look);
    card->setAttachment("house_icon", "house_icon", std::shared_ptr<SlotGuest>(icon));
    return card;
}

}  // namespace

CustomizeSelectionPopup::CustomizeSelectionPopup(const std::shared_ptr<Structure>& structure)
    : BuildingSelectionPopup({.name = "Customize Selection Popup",
                              .stack = Stack::windows,
                              .backdrop = Backdrop::big,
                              .openSound = "",
                              .closeSound = "",
                              .children = {customizePanel(*structure), listLayout()}}) {
    view().addElement(std::make_shared<SoundInView>());
    for (const Look& look : getRandomColors(structure->getRecord(), RANDOM_ITEMS, lookOf(*structure))) {
        const auto card = makeCard(*structure, look);
        const UpgradeData choice{
            .upgrade = structure->getId(), .colorType = look.family, .index = look.palette};
        // Whoever lacks coins comes back to the same looks.
        onDeliberateTap(*card, "bg", [this, choice] {
            const auto waiting = weak_from_this();
            withCoins(
                getCustomizePrice(),
                [waiting, choice] {
                    if (const auto open = std::static_pointer_cast<CustomizeSelectionPopup>(waiting.lock()))
                        open->upgrade(choice);
                },
                [waiting] {
                    if (const auto open = waiting.lock()) open->hide();
                });
        });
        view().getElementById("scroller")->addElement(card);
    }
}

}  // namespace vandrel
