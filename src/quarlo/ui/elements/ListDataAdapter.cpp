/*
 * Lends elements to a scroll and uses them again. getElement marks a row as shown and
 * dismissElement frees it, but a freed row remembers its item, so the same item can get its old
 * element back. Reports of changed data go the other way, from the adapter to the scroll that was
 * set last.
 */
#include "quarlo/ui/elements/ListDataAdapter.h"

#include "quarlo/ui/elements/Scroll.h"

#include <algorithm>
#include <utility>

namespace quarlo {

double ListDataAdapter::getElementLength(std::size_t /*index*/) const {
    return _scroller && !_scroller->isHorizontal() ? height : width;
}

double ListDataAdapter::getOverallElementSize() const {
    double size = 0;
    for (std::size_t item = 0; item < getElementCount(); ++item) size += getElementLength(item);
    return size;
}

void ListDataAdapter::reportChange() {
    if (_onDataChange) _onDataChange();
}

void ListDataAdapter::reportGrowth() {
    if (_scroller && _scroller->isShowing()) _scroller->appendItems();
}

void ListDataAdapter::leaveScroll(const Scroll& scroller) {
    // Another scroll may have taken over by now, and one that leaves late must not cut it off.
    if (_scroller != &scroller) return;
    _scroller = nullptr;
    _onDataChange = nullptr;
}

void ListDataAdapter::refreshElements() {
    // A copy, because fillElement is virtual and may make rows come or go while the loop runs.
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
    // First the free row that showed this item last, then a free one of its kind, then a new one.
    // When item 0 has left and item 5 of the same kind comes, the row of item 0 is taken and no
    // element is made.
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

void ListDataAdapter::forgetPlaces() {
    // Shown rows must be dismissed before: dismissElement finds them by their index, and
    // refreshElements reads it without asking whether there is one.
    for (Row& row : _rows) row.index.reset();
}

void ListDataAdapter::cacheItem(Cache& cache, Element element) {
    if (element) cache.push_back(std::move(element));
}

ListDataAdapter::Element ListDataAdapter::getCachedItem(Cache& cache,
                                                        const std::function<Element()>& create) {
    if (cache.empty()) return create();
    Element last = std::move(cache.back());
    cache.pop_back();
    return last;
}

ListDataAdapter::Element ListDataAdapter::getCachedItemByKey(
    std::map<std::string, Element>& cache, const std::string& key,
    const std::function<Element(const std::string& key)>& create) {
    const auto known = cache.find(key);
    // create runs once for a key, and whatever it answers is kept.
    return known != cache.end() ? known->second : cache.emplace(key, create(key)).first->second;
}

}  // namespace quarlo
