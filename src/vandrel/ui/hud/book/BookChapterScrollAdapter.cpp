#include "vandrel/ui/hud/book/BookChapterScrollAdapter.h"

#include "quarlo/ui/UIFactory.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/ui/base/refuseTap.h"
#include "vandrel/ui/hud/book/bookSize.h"

namespace vandrel {
namespace {

using namespace quarlo;

constexpr pelk::Size tileSize{130, 120};
const char* const stars = "ui/magazine/magazine_paginator_stars_";

/// Chapters of the tutorial have all their stars as soon as the next one is open.
int starsOf(int chapter) {
    if (book().hasFinishedFTUELevels()) return book().getChapterScore(chapter).value_or(0);
    return chapter < book().getCurrentChapterIndex() ? 3 : 0;
}

}  // namespace

std::size_t BookChapterScrollAdapter::getElementCount() const { return book().getChapterTable().size(); }

double BookChapterScrollAdapter::tileWidth() { return unpacker().unpack(bookMethod, tileSize.width); }

std::shared_ptr<UIElement> BookChapterScrollAdapter::createElement(const std::string&) {
    return UIFactory().createUI(
        {.size = unpacker().unpack(bookMethod, tileSize),
         .depth = 1100,
         .offset = {tileSize.width / 2, tileSize.height / 2},
         .method = bookMethod,
         .rig = rig({.file = "ui/magazine/magazine_bottom_row_item.json",
                     .skin = "locked",
                     .highlighting = {{.tappable = {"click_area"}, .sound = {"click"}}}})});
}

void BookChapterScrollAdapter::fillElement(UIElement& element, std::size_t index) {
    auto& tile = static_cast<Rig&>(element);
    const int chapter = static_cast<int>(index) + 1;
    const bool isShown = chapter == book().getDesiredChapter();
    const bool isOpen = chapter <= book().getCurrentChapterIndex();
    tile.setId("bottom_row_item_" + std::to_string(chapter));
    tile.setSkin(isShown ? "active" : isOpen ? "inactive" : "locked");
    tile.setString("ACTIVE_STORY_NUMBER", isShown ? LocalizedString(chapter) : "");
    tile.setString("INACTIVE_STORY_NUMBER", isOpen && !isShown ? LocalizedString(chapter) : "");
    tile.switchAnimation(isOpen ? "idle" : "stars_0", Playing::inLoop);
    tile.setAttachment("stars", std::string(stars) + "3_",
                       isOpen ? stars + std::to_string(starsOf(chapter)) + "_.png" : std::string());
    tile.onTap("click_area", [this, chapter, isOpen, &tile] { isOpen ? _open(chapter) : refuseTap(tile); });
}

}  // namespace vandrel
