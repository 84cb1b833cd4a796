#include "quarlo/ui/elements/ListDataAdapter.h"

#include "quarlo/ui/elements/Scroll.h"

#include <algorithm>

namespace quarlo {

void ListDataAdapter::reportChange() {
    if (_scroller && _scroller->isShowing()) _scroller->refreshItems();
}

void ListDataAdapter::reportGrowth() {
    if (_scroller && _scroller->isShowing()) _scroller->appendItems();
}

void ListDataAdapter::leaveScroll(const Scroll& scroller) {
    if (_scroller == &scroller) _scroller = nullptr;
}

void ListDataAdapter::refreshElements() {
    const auto rows = _rows;
    for (const Row& row : rows) {
        if (row.isShown) fillElement(*row.element, *row.index);
    }
}

std::shared_ptr<UIElement> ListDataAdapter::findElement(std::size_t index) const {
    const auto found =
        std::ranges::find_if(_rows, [&](const Row& row) { return row.isShown && row.index == index; });
    return found == _rows.end() ? nullptr : found->element;
}

std::shared_ptr<UIElement> ListDataAdapter::getElement(std::size_t index) {
    auto row =
        std::ranges::find_if(_rows, [&](const Row& old) { return !old.isShown && old.index == index; });
    if (row == _rows.end()) {
        const std::string kind = getElementKind(index);
        row = std::ranges::find_if(_rows, [&](const Row& old) { return !old.isShown && old.kind == kind; });
        if (row == _rows.end()) {
            const auto element = createElement(kind);
            if (!element) return nullptr;
            row = _rows.insert(_rows.end(), Row{.kind = kind, .element = element, .index = {}});
        }
    }
    row->index = index;
    row->isShown = true;
    return row->element;
}

std::shared_ptr<UIElement> ListDataAdapter::dismissElement(std::size_t index) {
    const auto row =
        std::ranges::find_if(_rows, [&](const Row& shown) { return shown.isShown && shown.index == index; });
    if (row == _rows.end()) return nullptr;
    row->isShown = false;
    return row->element;
}

void ListDataAdapter::dismissAll() {
    for (Row& row : _rows) {
        row.isShown = false;
        row.index.reset();
    }
}

}  // namespace quarlo
