#include "vandrel/ui/hud/buildings/SelectionController.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"
#include "vandrel/game/map/bubbles/UpgradeBubble.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/manipulators/StructureUpgrader.h"
#include "vandrel/game/map/manipulators/builders.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/structures/Banner.h"
#include "vandrel/game/map/structures/Billboard.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/Foundation.h"
#include "vandrel/game/map/structures/Improvement.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/paying.h"
#include "vandrel/ui/hud/HudController.h"
#include "vandrel/ui/hud/buildings/RoadworksPopup.h"
#include "vandrel/ui/hud/buildings/buildingDialogs.h"
#include "vandrel/ui/popups/NotEnoughPremiumPopup.h"

#include <algorithm>
#include <map>
#include <string_view>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

using StructurePointer = std::shared_ptr<Structure>;

constinit const Logger selectionLog("vandrel.ui.hud.buildings.SelectionController");

bool always(const Structure&) { return true; }
bool isQuiet(const Structure& structure) { return !structure.isConstructing(); }

struct Choice {
    const char* id;
    const char *textKey, *text;
    BottomButton::Icon icon;
    bool (*isOffered)(const Structure&);
    void (*onPress)(const StructurePointer&);
    bool (*isEnabled)(const Structure&) = always;
};

const Choice info{.id = "info_button",
                  .textKey = "BOTTOM_BUTTON_INFO",
                  .text = "Info",
                  .icon = {"ui/buttons/icon_info.png"},
                  .isOffered = isQuiet,
                  .onPress = showInfoPopup};
const Choice sell{.id = "sell_button",
                  .textKey = "BOTTOM_BUTTON_SELL",
                  .text = "Sell",
                  .icon = {"ui/buttons/icon_sell.png"},
                  .isOffered = [](const Structure& structure) { return !whyNotSell(structure); },
                  .onPress = showSellPopup};
const Choice customize{.id = "customize_button",
                       .textKey = "BOTTOM_BUTTON_CUSTOMIZE",
                       .text = "Customize",
                       .icon = {"ui/buttons/icon_customize.png"},
                       .isOffered = isQuiet,
                       .onPress = showCustomizeSelection,
                       .isEnabled = [](const Structure& structure) {
                           return whyNotCustomize(structure) != Refusal::nothingToBecome;
                       }};
const Choice upgradeChoice{.id = "upgrade_button",
                           .textKey = "BOTTOM_BUTTON_UPGRADE",
                           .text = "Upgrade",
                           .icon = {"ui/buttons/icon_upgrade.png"},
                           .isOffered =
                               [](const Structure& structure) {
                                   return isQuiet(structure) &&
                                          whyNotUpgrade(structure) != Refusal::nothingToBecome;
                               },
                           .onPress = showUpgradeSelection};
const Choice collect{
    .id = "collect_button",
    .textKey = "BOTTOM_BUTTON_COLLECT",
    .text = "Collect",
    .icon = {"ui/main_screen/resources/coin_icon.png", "icon_coin_collect"},
    .isOffered =
        [](const Structure& structure) {
            return isQuiet(structure) && dynamic_cast<const Venue&>(structure).canCollect();
        },
    .onPress = [](const StructurePointer& venue) { dynamic_cast<Venue&>(*venue).harvestCoins(); }};
const Choice demolish{.id = "demolish_button",
                      .textKey = "BOTTOM_BUTTON_DEMOLISH",
                      .text = "Demolish",
                      .icon = {"ui/buttons/icon_demolish.png"},
                      .isOffered = [](const Structure& structure) { return !whyNotDemolish(structure); },
                      .onPress = showDemolishPopup};
const Choice buildVenue{.id = "build_venue_button",
                        .textKey = "BOTTOM_BUTTON_BUILD_VENUE",
                        .text = "Venue",
                        .icon = {"ui/buttons/icon_venue.png"},
                        .isOffered = always,
                        .onPress = [](const StructurePointer& plot) {
                            getStructureUpgrader().buildFromFoundation(plot, StructureUpgrader::Shell::venue);
                        }};
const Choice buildResidence{.id = "build_residence_button",
                            .textKey = "BOTTOM_BUTTON_BUILD_RESIDENCE",
                            .text = "Residence",
                            .icon = {"ui/buttons/icon_residence.png"},
                            .isOffered = always,
                            .onPress = [](const StructurePointer& plot) {
                                getStructureUpgrader().buildFromFoundation(
                                    plot, StructureUpgrader::Shell::residence);
                            }};

/// By the structure's own class: a venue has other buttons than a residence, although it is a building, too.
std::vector<const Choice*> choicesFor(const Structure& structure) {
    static const std::map<std::string_view, std::vector<const Choice*>> BUILDING_BUTTONS = {
        {Structure::kClassName, {&info}},
        {Building::kClassName, {&info, &demolish, &upgradeChoice, &customize}},
        {Venue::kClassName, {&info, &demolish, &upgradeChoice, &customize, &collect}},
        {Foundation::kClassName, {&buildVenue, &buildResidence}},
        {Improvement::kClassName, {&sell}},
        {Banner::kClassName, {&sell}},
        {Billboard::kClassName, {}},
    };
    const auto found = BUILDING_BUTTONS.find(structure.className());
    if (found != BUILDING_BUTTONS.end()) return found->second;
    selectionLog.error("No buttons are known for", structure.className());
    return {};
}

UIDescription layout() {
    const std::string opening = "appear_1_buttons";
    return {.id = "main_container",
            .position = {center, bottom},
            .children = {
                {.id = "selection_background",
                 .depth = 100,
                 .disabled = true,
                 .method = "ui",
                 .rig = rig({.file = "ui/main_screen/building_selection_bg.json",
                             .animations = {{"idle", opening}, {"appear_1_button", opening}}})},
                {.id = "button_list",
                 .globalId = "button_list",
                 .position = {left, bottom},
                 .size = {0, unpacker().unpack("ui", 100)},
                 .depth = 2000,
                 .list = ListSettings{.alignment = center}},
            }};
}

}  // namespace

SelectionController::SelectionController(const std::shared_ptr<pelk::Layer>& hudLayer)
    : _view(UIFactory(hudLayer).createUI(layout())) {
    _view->analyticsScreen = "Building Selection";
    _view->getElementById("selection_background")->setTouchable(false);
    getStructureSelector().initSelectionController(
        {.show = _whileAlive([this](const StructurePointer& structure) { show(structure); }),
         .hide = _whileAlive([this] { hide(); })});
    events().addEventHandler(*this, {TouchedMapObject::name, TouchedBubble::name});
}

void SelectionController::handleEvent(const Event& event) {
    if (const auto* tapped = event.as<TouchedMapObject>()) {
        const auto roadworks = std::dynamic_pointer_cast<Roadworks>(tapped->object);
        if (roadworks) Screen::open<RoadworksPopup>(roadworks);
    } else if (const auto* touched = event.as<TouchedBubble>()) {
        const auto bubble = std::dynamic_pointer_cast<UpgradeBubble>(touched->bubble);
        const auto building = bubble ? bubble->getOwner<Structure>() : nullptr;
        if (building) showUpgradeSelection(building);
    }
}

void SelectionController::show(const StructurePointer& structure) {
    constexpr std::size_t widestBackground = 4;
    addButtons(structure);
    if (_buttons.empty()) return;
    getHudController().pushBottomHud(_view);
    for (BottomButton& button : _buttons) button.show();
    const auto background = _view->getElementById<Rig>("selection_background");
    const std::size_t width = std::min(_buttons.size(), widestBackground);
    swingOpen(*background, "appear_" + std::to_string(width) + "_buttons");
}

void SelectionController::hide() {
    _priceLoop.stop();
    _completeButton = nullptr;
    getHudController().removeBottomHud(*_view);
}

void SelectionController::addButtons(const StructurePointer& structure) {
    _buttons.clear();
    const auto list = _view->getElementById("button_list");
    list->removeAll();
    for (const Choice* choice : choicesFor(*structure)) {
        if (!choice->isOffered(*structure)) continue;
        // It may have been replaced by a new one since, which then has a row of its own.
        _buttons.emplace_back(choice->id, tr(choice->textKey, choice->text), choice->icon,
                              [choice, waiting = std::weak_ptr(structure)] {
                                  if (const auto still = waiting.lock()) choice->onPress(still);
                              });
        if (!choice->isEnabled(*structure)) _buttons.back().disable();
    }
    if (structure->isConstructing()) addCompleteButton(structure);
    for (const BottomButton& button : _buttons) list->addElement(button.view());
}

void SelectionController::addCompleteButton(const StructurePointer& structure) {
    const std::weak_ptr<Structure> waiting = structure;
    _buttons.emplace_back(
        "complete_button", "ui/main_screen/building_speed_up_construction.json",
        std::map<std::string, LocalizedString>{
            {"BOTTOM_HUD_COMPLETION_TEXT", tr("BOTTOM_HUD_COMPLETION_TEXT", "Complete")}},
        [waiting] {
            const auto still = waiting.lock();
            if (!still) return;
            if (finishForGems(still->getCellPos()) == Gems::tooFew)
                Screen::open<NotEnoughPremiumPopup>([] { getStructureSelector().deselect(); });
        });
    _completeButton = _buttons.back().view();
    _shownPrice.reset();
    refreshPrice(*structure);
    _priceLoop = GameLoop([this, waiting](double) {
        const auto still = waiting.lock();
        const bool isFree =
            still && getCompletionPremiumPrice(*still) <= 0 && hasTrigger(PermanentTriggers::PAY_FOR_RUSHING);
        if (!still || !still->isConstructing() || isFree) return getStructureSelector().deselect();
        refreshPrice(*still);
    });
}

void SelectionController::refreshPrice(const Structure& structure) {
    const int price = getCompletionPremiumPrice(structure);
    if (price == _shownPrice) return;
    _shownPrice = price;
    _completeButton->setString("COST", price > 0 ? LocalizedString(price) : tr("FREE", "Free"));
}

}  // namespace vandrel
