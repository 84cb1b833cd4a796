#include "vandrel/ui/avatar/ClothesShelf.h"

#include "pelk/base/contains.h"
#include "pelk/base/findValue.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/ui/base/onDeliberateTap.h"
#include "vandrel/ui/base/popupPlace.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

constexpr std::size_t OPTIONS_SIZE = 4;  // in a row
constexpr double clothesCell = 137.5;
const std::string IMAGE_PATH = "ui/popups/character_creator/";

const DesignerTables::Price* priceOf(const std::string& part) {
    const auto& prices = tables().designer.prices;
    const auto found = prices.find(part);
    return found == prices.end() || persona().isPartUnlocked(part) ? nullptr : &found->second;
}

/// Thumbnails have names of their own, place by place, and some pictures don't follow the rule.
std::string thumbnailOf(const std::string& category, const std::string& part) {
    const DesignerTables& designer = tables().designer;
    std::string name = part;
    const auto parts = designer.allParts.find(category);
    const auto names = designer.thumbnails.find(category);
    if (parts != designer.allParts.end() && names != designer.thumbnails.end()) {
        const auto place = std::ranges::find(parts->second, part) - parts->second.begin();
        if (place < std::ssize(parts->second) && place < std::ssize(names->second))
            name = names->second[static_cast<std::size_t>(place)];
    }
    const auto pictures = designer.thumbnailMap.find(category);
    if (pictures != designer.thumbnailMap.end() && pictures->second.contains(name))
        return pictures->second.at(name);
    return IMAGE_PATH + "icon_" + name + "_.png";
}

UIPosition placeOf(std::size_t column) {
    return {popupSize(clothesCell * static_cast<double>(column), 0).width, 0};
}

UIDescription cellLayout(std::size_t column) {
    return {.position = placeOf(column),
            .size = popupSize(clothesCell, clothesCell),
            .offset = {clothesCell / 2, clothesCell / 2},
            .method = popupMethod,
            .rig = rig({.file = "ui/popups/popup_character_creation_icon.json",
                        .animations = {{"idle", "idle"}},
                        .highlighting = {{.tappable = {"part_clickable"},
                                          .zoom = {"currency", "currency_gem"},
                                          .sound = {"click"}}}})};
}

UIDescription priceLayout(const DesignerTables::Price& price, UIPosition place) {
    return {.id = "price_button",
            .position = place,
            .size = popupSize(clothesCell, clothesCell),
            .depth = 100,
            .offset = {clothesCell / 2, clothesCell / 2},
            .method = popupMethod,
            .comesAndGoes = true,
            .rig = rig({.file = "ui/popups/popup_character_creation_buy_clothes_button.json",
                        .skin = price.currency == Currency::coins ? "coins" : "gems",
                        .animations = {{"show", "appear"}, {"idle", "idle"}, {"hide", "disappear"}},
                        .strings = {{"PRICE", roundToMillion(price.price, {.thousands = 10})}},
                        .highlighting = {{.tappable = {"colour_button_clickable"},
                                          .highlight = {"colour_additive"},
                                          .zoom = {"colour_graphic"},
                                          .sound = {"click"}}}})};
}

}  // namespace

ClothesShelf::ClothesShelf(Choose onChoose, Choose onBuy)
    : _onChoose(std::move(onChoose)), _onBuy(std::move(onBuy)) {}

void ClothesShelf::showCategory(const std::string& category, const std::string& chosen) {
    _category = category;
    _chosen = chosen;
    _parts = tables().designer.allParts.at(category);
    // Prices come once the player earns something.
    if (!hasTrigger(PermanentTriggers::SHOW_BOOK_BTN)) {
        const auto& prices = tables().designer.prices;
        std::erase_if(_parts, [&](const std::string& part) { return prices.contains(part); });
    }
    reportChange();
}

void ClothesShelf::choose(const std::string& part) {
    _chosen = part;
    refreshElements();
}

/// The last row stays empty, so that the one before it can be moved clear of the edge.
std::size_t ClothesShelf::getElementCount() const {
    return (_parts.size() + OPTIONS_SIZE - 1) / OPTIONS_SIZE + 1;
}

double ClothesShelf::getElementLength(std::size_t /*index*/) const {
    return popupSize(0, clothesCell).height;
}

std::shared_ptr<UIElement> ClothesShelf::createElement(const std::string& /*kind*/) {
    const auto row = UIFactory().createUI({.size = popupSize(clothesCell * OPTIONS_SIZE, clothesCell)});
    for (std::size_t column = 0; column < OPTIONS_SIZE; ++column) {
        row->addElement(UIFactory().createUI(cellLayout(column)));
    }
    return row;
}

void ClothesShelf::fillElement(UIElement& row, std::size_t index) {
    const auto cells = row.getElements();
    for (std::size_t column = 0; column < OPTIONS_SIZE; ++column) {
        auto& filled = static_cast<Rig&>(*cells[column]);
        const std::size_t part = index * OPTIONS_SIZE + column;
        filled.setVisible(part < _parts.size());
        if (filled.isVisible()) {
            filled.show();
            fillCell(filled, _parts[part]);
        } else {
            filled.hide();
        }
    }
    showPrice(row, index);
}

void ClothesShelf::fillCell(Rig& filled, const std::string& part) {
    const std::string picture = thumbnailOf(_category, part);
    if (filled.getId() != "thumbnail_" + part) {
        filled.setId("thumbnail_" + part);
        filled.setAttachment("part_icon", "part_icon", picture);
        filled.onTap("part_clickable", [this, part] { _onChoose(part); });
    }
    filled.setSkin(pelk::findValue(tables().designer.skinMap, _category).value_or("default"));
    const DesignerTables::Price* price = priceOf(part);
    const char* const look = part == _chosen                      ? "active"
                             : !price                             ? "inactive"
                             : price->currency == Currency::coins ? "inactive_coins"
                                                                  : "inactive_premium_currency";
    if (filled.getCurrentAnimation() != look) filled.switchAnimation(look, Playing::inLoop);
}

/// In front of the chosen cell, for a skeleton keeps touches from what it holds.
void ClothesShelf::showPrice(UIElement& row, std::size_t index) {
    const auto chosen = static_cast<std::size_t>(std::ranges::find(_parts, _chosen) - _parts.begin());
    const DesignerTables::Price* price = priceOf(_chosen);
    const bool isWanted = price && chosen / OPTIONS_SIZE == index;
    const bool isHere = pelk::contains(row.getElements(), _price);
    if (isHere && isWanted && _pricedPart == _chosen) return;
    if (isHere || isWanted) removePrice();
    if (!isWanted) return;
    _pricedPart = _chosen;
    _price = UIFactory().createUI<Rig>(priceLayout(*price, placeOf(chosen % OPTIONS_SIZE)));
    onDeliberateTap(*_price, "colour_button_clickable", [this] { _onBuy(_chosen); });
    row.addElement(_price);
}

void ClothesShelf::removePrice() {
    const auto former = std::exchange(_price, nullptr);
    if (const auto row = former ? former->getParent() : nullptr) row->removeElement(former);
}

}  // namespace vandrel
