#include "quarlo/ui/elements/ListDataAdapter.h"

#include "quarlo/ui/elements/Scroll.h"

#include <utility>

namespace quarlo {

void ListDataAdapter::reportChange() {
    if (_scroller && _scroller->isShowing()) _scroller->refreshItems();
}

void ListDataAdapter::leaveScroll(const Scroll& scroller) {
    if (_scroller == &scroller) _scroller = nullptr;
}

void ListDataAdapter::refreshElements() {
    const auto shown = _shown;
    for (const auto& [index, row] : shown) fillElement(*row.element, index);
}

std::shared_ptr<UIElement> ListDataAdapter::findElement(std::size_t index) const {
    const auto found = _shown.find(index);
    return found == _shown.end() ? nullptr : found->second.element;
}

std::shared_ptr<UIElement> ListDataAdapter::getElement(std::size_t index) {
    Shown row{.kind = getElementKind(index), .element = nullptr};
    auto& unused = _unused[row.kind];
    if (unused.empty()) {
        row.element = createElement(row.kind);
    } else {
        row.element = std::move(unused.back());
        unused.pop_back();
    }
    if (!row.element) return nullptr;
    _shown[index] = row;
    return row.element;
}

std::shared_ptr<UIElement> ListDataAdapter::dismissElement(std::size_t index) {
    const auto node = _shown.extract(index);
    if (node.empty()) return nullptr;
    _unused[node.mapped().kind].push_back(node.mapped().element);
    return node.mapped().element;
}

}  // namespace quarlo
