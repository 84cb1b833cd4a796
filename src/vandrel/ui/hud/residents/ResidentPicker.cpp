#include "vandrel/ui/hud/residents/ResidentPicker.h"

#include "quarlo/ui/UIFactory.h"
#include "vandrel/ui/base/onDeliberateTap.h"
#include "vandrel/ui/base/popupPlace.h"
#include "vandrel/ui/hud/residents/playerCard.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

constexpr pelk::Size cardSize{306, 374};
constexpr pelk::Size rowSize{1200, 450};

UIDescription cardLayout(const Candidate& candidate) {
    RigSettings look{.file = "ui/popups/popup_invite_resident_item.json",
                     .animations = {{"show", "appear"}, {"idle", "animation"}},
                     .highlighting = {{.tappable = {"bg02"}, .zoom = {"bg02"}, .sound = {"click"}}}};
    showPlayer(look, profileOf(candidate.record));
    return {.id = "friend_selection",
            .size = popupSize(cardSize.width, cardSize.height),
            .offset = {150, 150},
            .method = popupMethod,
            .rig = rig(std::move(look))};
}

}  // namespace

UIDescription ResidentPicker::rowLayout(pelk::Vec2 corner, double width) {
    return {.id = "scroll_container",
            .position = popupPlace(corner.x, corner.y),
            .size = popupSize(rowSize.width, rowSize.height),
            .depth = 2000,
            .children = {
                {.id = "scroller", .size = popupSize(width, rowSize.height), .scroll = ScrollSettings{}}}};
}

double ResidentPicker::cardWidth() { return popupSize(cardSize.width, 0).width; }

std::shared_ptr<UIElement> ResidentPicker::makeCard(const Candidate& candidate) {
    const auto card = UIFactory().createUI<Rig>(cardLayout(candidate));
    card->initDefaultShow();
    onDeliberateTap(*card, "bg02", [this, candidate] { select(candidate); });
    return card;
}

void ResidentPicker::addCard(const Candidate& candidate) {
    view().getElementById("scroller")->addElement(makeCard(candidate));
}

void ResidentPicker::removeCards() { view().getElementById("scroller")->removeAll(); }

void ResidentPicker::select(const Candidate& candidate) {
    const auto keptAlive = shared_from_this();
    if (!isShowing()) return;
    hide();
    if (onSelection) onSelection(candidate);
}

}  // namespace vandrel
