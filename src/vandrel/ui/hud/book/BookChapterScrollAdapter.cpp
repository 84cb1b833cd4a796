#include "vandrel/ui/hud/book/BookChapterScrollAdapter.h"

#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/ui/hud/book/bookSize.h"

namespace vandrel {
namespace {

using namespace quarlo;

constexpr pelk::Size tileSize{130, 55};
constexpr double tileMiddle = 85;
const char* const stars = "ui/magazine/magazine_paginator_stars_";

/// Chapters of the tutorial have all their stars as soon as the next one is open.
int starsOf(int chapter) {
    if (getBook().hasFinishedFTUELevels()) return getBook().getChapterScore(chapter).value_or(0);
    return chapter < getBook().getCurrentChapterIndex() ? 3 : 0;
}

}  // namespace

void BookChapterScrollAdapter::setElements(const std::vector<Chapter>& chapters) {
    count = chapters.size();
    reportChange();
}

double BookChapterScrollAdapter::getElementLength(std::size_t) const {
    return unpacker().unpack(UI_METHOD, tileSize.width);
}

std::shared_ptr<UIElement> BookChapterScrollAdapter::createElement(const std::string&) {
    return UIFactory(getLayer())
        .createUI({.size = unpacker().unpack(UI_METHOD, tileSize),
                   .depth = 1100,
                   .offset = {tileMiddle, 0},
                   .method = UI_METHOD,
                   .rig = rig({.file = "ui/magazine/magazine_bottom_row_item.json", .skin = "locked"})});
}

void BookChapterScrollAdapter::fillElement(UIElement& element, std::size_t index) {
    auto& tile = static_cast<Rig&>(element);
    const int chapter = static_cast<int>(index) + 1;
    tile.setId("bottom_row_item_" + std::to_string(chapter));
    updateChapterState(tile, chapter);
    tile.onTap("click_area", [this, chapter] { _open(chapter); });
}

void BookChapterScrollAdapter::updateChapterState(Rig& tile, int chapter) const {
    const bool isShown = chapter == getBook().getDesiredChapter();
    const bool isOpen = chapter <= getBook().getCurrentChapterIndex();
    tile.setSkin(isShown ? "active" : isOpen ? "inactive" : "locked");
    tile.setString("ACTIVE_STORY_NUMBER", isShown ? LocalizedString(chapter) : "");
    tile.setString("INACTIVE_STORY_NUMBER", isOpen && !isShown ? LocalizedString(chapter) : "");
    tile.switchAnimation(isOpen ? "idle" : "stars_0", Playing::inLoop);
    tile.setAttachment("stars", std::string(stars) + "3_",
                       isOpen ? stars + std::to_string(starsOf(chapter)) + "_.png" : std::string());
}

}  // namespace vandrel
