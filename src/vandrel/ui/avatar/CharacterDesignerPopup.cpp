#include "vandrel/ui/avatar/CharacterDesignerPopup.h"

#include "quarlo/base/hexToRgb.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/ui/UIFactory.h"
#include "quarlo/ui/elements/Scroll.h"
#include "vandrel/game/base/EventOf.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/paying.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/game/player/people/outfit.h"
#include "vandrel/ui/base/SoundInView.h"
#include "vandrel/ui/base/popupPlace.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/popups/NotEnoughPremiumPopup.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr pelk::Vec2 figurePlace{-80, -310};
constexpr pelk::Size tab{454, 70};
constexpr pelk::Size swatch{62.5, 60};
constexpr int COLORS_SIZE = 8;

struct TabLabel {
    const char *category, *key, *text;
};
// clang-format off
constexpr TabLabel LOCALISATIONS[] = {
    {"hat", "CHARACTER_DESIGNER_TAB_HAT", "Hat"},
    {"shoes", "CHARACTER_DESIGNER_TAB_SHOES", "Shoes"},
    {"physique", "CHARACTER_DESIGNER_TAB_PHYSIQUE", "Physique"},
    {"back", "CHARACTER_DESIGNER_TAB_BACK", "Back"},
    {"face", "CHARACTER_DESIGNER_TAB_FACE", "Face"},
    {"accessories", "CHARACTER_DESIGNER_TAB_ACCESSORIES", "Accessories"},
    {"hand_accessory", "CHARACTER_DESIGNER_TAB_HAND", "Hand"},
    {"glasses", "CHARACTER_DESIGNER_TAB_GLASSES", "Glasses"},
    {"wrist", "CHARACTER_DESIGNER_TAB_WRIST", "Wrist"},
    {"scarf", "CHARACTER_DESIGNER_TAB_SCARF", "Scarf"},
    {"purse", "CHARACTER_DESIGNER_TAB_PURSE", "Purse"},
    {"head", "CHARACTER_DESIGNER_TAB_HEAD", "Head"},
    {"body", "CHARACTER_DESIGNER_TAB_BODY", "Body"},
    {"eyes", "CHARACTER_DESIGNER_TAB_EYES", "Eyes"},
    {"hair", "CHARACTER_DESIGNER_TAB_HAIR", "Hair"},
    {"pants", "CHARACTER_DESIGNER_TAB_BOTTOMS", "Bottoms"},
    {"lips", "CHARACTER_DESIGNER_TAB_LIPS", "Lips"},
    {"nose", "CHARACTER_DESIGNER_TAB_NOSE", "Nose"},
    {"shirt", "CHARACTER_DESIGNER_TAB_TOPS", "Tops"},
    {"generic", "CHARACTER_DESIGNER_TAB_GENERIC", "Generic"},
};
// clang-format on

LocalizedString labelOf(const std::string& category) {
    const auto* const label = std::ranges::find(LOCALISATIONS, category, &TabLabel::category);
    return label == std::end(LOCALISATIONS) ? LocalizedString() : tr(label->key, label->text);
}

UIDescription panelLayout() {
    UIDescription panel =
        popupPanel({.file = "ui/popups/popup_character_creation.json",
                    .animations = {{"idle", "idle"}},
                    .strings = {{"POPUP_TITLE", tr("CHARACTER_DESIGNER_POPUP_TITLE", "Your Character")},
                                {"SUBTITLE", tr("CHARACTER_DESIGNER_POPUP_SUBTITLE", "What's your style?")},
                                {"POPUP_DESCRIPION", tr("CHARACTER_DESIGNER_DESC", "")},
                                {"LOADING", tr("SPINNER_LOADING", "Loading...")},
                                {"SAVE", tr("CHARACTER_DESIGNER_SAVE", "Save")}},
                    .highlighting = {{.tappable = {"cancel"}, .sound = {"click"}},
                                     {.tappable = {"top_tabs_icon_clothes"}, .sound = {"click"}},
                                     {.tappable = {"top_tabs_icon_head"}, .sound = {"click"}},
                                     {.tappable = {"top_tabs_icon_accessories"}, .sound = {"click"}},
                                     pressable("save")}},
                   "main_designer_popup");
    panel.globalId = "main_designer_popup";
    return panel;
}

std::vector<UIDescription> layout() {
    return {panelLayout(),
            {.id = "tabs_list",
             .position = popupPlace(-480 - tab.width / 2, 38 + tab.height / 2),
             .size = popupSize(tab.width, 608),
             .depth = 2000,
             .list = ListSettings{.orientation = Orientation::vertical}},
            {.id = "colors_list",
             .position = popupPlace(144, -224),
             .size = popupSize(COLORS_SIZE * swatch.width, 2 * swatch.height),
             .depth = 2000},
            {.id = "options_list",
             .position = popupPlace(119, 279),
             .size = popupSize(600, 490),
             .depth = 2000,
             .scroll = ScrollSettings{.orientation = Orientation::vertical}}};
}

UIDescription tabLayout(const std::string& category) {
    return {.id = category,
            .size = popupSize(tab.width, tab.height),
            .offset = {tab.width / 2, tab.height / 2},
            .method = popupMethod,
            .rig = rig({.file = "ui/popups/popup_character_creation_tab.json",
                        .skin = "inactive",
                        .animations = {{"idle", "idle"}},
                        .strings = {{"POPUP_CHARACTER_TAB", labelOf(category)}},
                        .highlighting = {{.tappable = {"clickable"}, .sound = {"click"}}}})};
}

UIDescription swatchLayout(int number) {
    const int column = (number - 1) % COLORS_SIZE, row = (number - 1) / COLORS_SIZE;
    const pelk::Size place = popupSize(swatch.width * column, swatch.height * row);
    return {.id = "color_item_" + std::to_string(number),
            .position = {place.width, place.height},
            .size = popupSize(swatch.width, swatch.height),
            .offset = {swatch.width / 2, swatch.height / 2},
            .method = popupMethod,
            .rig = rig({.file = "ui/popups/popup_character_creation_colour_button.json",
                        .animations = {{"idle", "idle"}},
                        .highlighting = {{.tappable = {"colour_clickable"}, .sound = {"click"}}}})};
}

std::size_t mostSwatches() {
    std::size_t most = 0;
    for (const auto& [category, colors] : tables().designer.colors) most = std::max(most, colors.size());
    for (const auto& [part, colors] : tables().designer.itemColors) most = std::max(most, colors.size());
    return most;
}

}  // namespace

CharacterDesignerPopup::CharacterDesignerPopup()
    : Screen({.name = "Character Designer Popup",
              .backdrop = Backdrop::big,
              .openSound = "",
              .closeSound = "",
              .children = layout()}),
      _shelf(std::make_shared<ClothesShelf>([this](const std::string& part) { choose(part); },
                                            [this](const std::string& part) { buy(part); })) {
    view().addElement(std::make_shared<SoundInView>());
    // A message that covered the designer has closed: the open group's icon stands out again.
    panel().addStateCallback(Rig::StateType::show, [this](quarlo::SkeletonObject& skeleton) {
        if (!_groupAnimation.empty()) skeleton.switchAnimation(_groupAnimation, Playing::inLoop);
    });
    onTap("top_tabs_icon_clothes", [this] { openGroup("body", "switch_to_tab_1"); });
    onTap("top_tabs_icon_head", [this] { openGroup("face", "switch_to_tab_2"); });
    onTap("top_tabs_icon_accessories", [this] { openGroup("accessories", "switch_to_tab_3"); });
    onTap("save", [this] { save(); });
    panel().addAnimationCallback("show", [this] { _isOpen = true; });
}

CharacterDesignerPopup::~CharacterDesignerPopup() { _settingUp.stop(); }

void CharacterDesignerPopup::show(std::shared_ptr<pelk::Layer> layer) {
    Screen::show(std::move(layer));
    _settingUp = pelk::start(setUp());
}

/// Once the panel has come in, and spread over several frames. The pictures are read meanwhile.
pelk::Task CharacterDesignerPopup::setUp() {
    const TextureData clothes =
        deckService().getTextureData("peeps/avatar/lids/closed.png", Keep::whileUsed, Decode::later);
    const TextureData thumbnails = deckService().getTextureData(
        "ui/popups/character_creator/icon_hat_none_.png", Keep::whileUsed, Decode::later);
    while (!_isOpen) co_await pelk::nextFrame();
    for (const TextureData& page : {clothes, thumbnails}) {
        while (!page.texture->isReady() && !page.texture->failed()) co_await pelk::nextFrame();
    }

    _figure = std::make_shared<AvatarFigure>(loadAvatar(), AvatarFigure::Options{.offset = figurePlace});
    _keptParts = _figure->getAvatar().parts;
    view().addElement(_figure);
    setActionState(ActionStates::CharacterDesigner);
    co_await pelk::nextFrame();
    _shades.resize(mostSwatches());
    for (std::size_t i = 1; i <= mostSwatches(); ++i) {
        const int color = static_cast<int>(i);
        const auto& item = _colors.emplace_back(UIFactory().createUI<Rig>(swatchLayout(color)));
        item->onTap("colour_clickable", [this, color] { pickColor(color); });
        // A message may lie above the screen by now, so that it is shown later.
        item->addStateCallback(Rig::StateType::show, [this, i](quarlo::SkeletonObject& swatch) {
            swatch.setSlotColor("colour", _shades[i - 1]);
        });
        view().getElementById("colors_list")->addElement(item);
    }
    co_await pelk::nextFrame();
    view().getElementById<Scroll>("options_list")->setAdapter(_shelf);
    openGroup("body", "switch_to_tab_1");
    co_await pelk::nextFrame();
    sendByConfig("customize_avatar");
    panel().setString("LOADING", "");
    events().fire(EventOf<CharacterDesignerPopup, GameEvents::OpenedCharacterDesigner>{*this});
}

// Tabs

void CharacterDesignerPopup::openGroup(const std::string& group, const std::string& animation) {
    const DesignerTables& designer = tables().designer;
    const auto tabs = designer.parts.find(group);
    const auto first = designer.defaultSubcategory.find(group);
    if (!_figure || tabs == designer.parts.end() || first == designer.defaultSubcategory.end()) return;

    _groupAnimation = animation;
    panel().switchAnimation(animation, Playing::inLoop);
    // So that `selectTab` takes nothing off: what was tried on in another group stays on.
    _category.clear();
    const auto list = view().getElementById("tabs_list");
    list->removeAll();
    for (const std::string& category : tabs->second) {
        const auto item = UIFactory().createUI<Rig>(tabLayout(category));
        item->onTap("clickable", [this, category] { selectTab(category); });
        list->addElement(item);
    }
    selectTab(first->second);
}

void CharacterDesignerPopup::selectTab(const std::string& category) {
    if (category == _category || !tables().designer.allParts.contains(category)) return;
    leaveTab();
    _category = category;
    for (const auto& item : view().getElementById("tabs_list")->getElements()) {
        std::static_pointer_cast<Rig>(item)->setSkin(item->getId() == category ? "active" : "inactive");
    }
    _shelf->showCategory(category, _figure->getAvatar().parts.at(category));
    showColors(Swatches::keepColor);
}

/// Takes off what was only tried on.
void CharacterDesignerPopup::leaveTab() {
    if (_category.empty()) return;
    const std::string& kept = _keptParts[_category];
    if (_figure->getAvatar().parts.at(_category) != kept) _figure->wear(_category, kept);
}

// Clothes

void CharacterDesignerPopup::choose(const std::string& part) {
    if (part == _figure->getAvatar().parts.at(_category)) return;
    tryOn(part);
    events().fire(EventOf<CharacterDesignerPopup, GameEvents::AppearanceChanged>{*this});
}

void CharacterDesignerPopup::tryOn(const std::string& part) {
    if (persona().isPartUnlocked(part)) _keptParts[_category] = part;
    _figure->wear(_category, part);
    _shelf->choose(part);
    showColors(Swatches::startAnew);
}

void CharacterDesignerPopup::buy(const std::string& part) {
    const auto price = tables().designer.prices.find(part);
    if (price == tables().designer.prices.end() || persona().isPartUnlocked(part)) return;
    const double amount = price->second.price;
    const bool isForCoins = price->second.currency == Currency::coins;
    const std::weak_ptr open = std::static_pointer_cast<CharacterDesignerPopup>(shared_from_this());

    const bool canPay = isForCoins ? wallet().hasCoins(amount) : wallet().hasPremium(amount);
    if (!canPay && !hasTrigger(PermanentTriggers::ALLOW_GO_TO_SHOP)) return hide();
    const Then leave = [open] {
        if (const auto designer = open.lock()) designer->hide();
    };
    if (!canPay && !isForCoins) return void(Screen::open<NotEnoughPremiumPopup>(leave));
    const auto pay = [=, category = _category] {
        if (persona().isPartUnlocked(part)) return;
        persona().unlockPart(part);
        isForCoins ? wallet().payCoins(amount) : wallet().payPremium(amount);
        // Who bought coins for it wants to wear it.
        if (!canPay) persona().setAvatarConfigPart(category, part);
        events().fire(WorthSaving());
        if (const auto designer = open.lock()) designer->takeBought(category, part);
    };
    isForCoins ? withCoins(amount, pay, leave) : pay();
}

void CharacterDesignerPopup::takeBought(const std::string& category, const std::string& part) {
    if (_figure->getAvatar().parts.at(category) == part) _keptParts[category] = part;
    if (_category == category) _shelf->choose(_figure->getAvatar().parts.at(category));
}

void CharacterDesignerPopup::save() {
    for (const auto& [category, part] : _keptParts) persona().setAvatarConfigPart(category, part);
    hide();
    // Not before: the save would open the designer again at the next start.
    events().fire(WorthSaving());
}

// Colours

void CharacterDesignerPopup::showColors(Swatches swatches) {
    const DesignerTables& designer = tables().designer;
    const bool hasChoice = designer.colorEnabled.contains(_category);
    const auto& colors = swatchesOf(_category, _figure->getAvatar().parts.at(_category));
    const std::size_t count = hasChoice ? colors.size() : 0;
    for (std::size_t i = 0; i < _colors.size(); ++i) {
        _colors[i]->setVisible(i < count);
        if (i >= count) {
            _colors[i]->hide();
            continue;
        }
        _shades[i] = hexToRgb(colors[i].button);
        if (_colors[i]->getSkeleton()) _colors[i]->setSlotColor("colour", _shades[i]);
        _colors[i]->show();
    }
    if (count == 0) return;
    const auto& chosen = _figure->getAvatar().colors;
    const auto color = chosen.find(_category);
    const bool isAnew = swatches == Swatches::startAnew && !designer.maintainColor.contains(_category);
    const bool isThere =
        color != chosen.end() && color->second >= 1 && color->second <= static_cast<int>(count);
    pickColor(isThere && !isAnew ? color->second : 1);
}

void CharacterDesignerPopup::pickColor(int color) {
    _figure->tint(_category, color);
    persona().setAvatarColorConfig(_category, color);
    if (const auto linked = tables().designer.colorLinks.find(_category);
        linked != tables().designer.colorLinks.end()) {
        for (const std::string& other : linked->second) {
            if (tables().designer.colorEnabled.contains(other)) persona().setAvatarColorConfig(other, color);
        }
    }
    for (std::size_t i = 0; i < _colors.size(); ++i) {
        if (!_colors[i]->isShowing()) continue;
        const char* const look = static_cast<int>(i) + 1 == color ? "idle_selected" : "idle";
        if (_colors[i]->getCurrentAnimation() != look) _colors[i]->switchAnimation(look, Playing::inLoop);
    }
}

void CharacterDesignerPopup::hide() {
    const auto keptAlive = shared_from_this();
    _settingUp.stop();
    Screen::hide();
    setActionState();
    events().fire(EventOf<CharacterDesignerPopup, GameEvents::ClosedCharacterDesigner>{*this});
}

}  // namespace vandrel
