/*
 * Places children along one axis and ranks their depths. layOut adds up lengths and gaps, sets
 * each child at the sum so far, then shifts the row by its alignment and ranks the children. They
 * hang from a node of their own, so alignment leaves their places alone.
 */
#include "quarlo/ui/elements/List.h"

#include <algorithm>
#include <utility>

namespace quarlo {

List::List(const UIDescription& description)
    : UIElement(description), _settings(description.list.value_or(ListSettings{})) {
    _row.setParent(&getTransformation());
}

void List::clear() {
    // The list is empty before the first hide(), so what that sets off can't disturb the loop.
    for (const auto& element : std::exchange(_elements, {})) {
        element->hide();
        element->setParentTransform(nullptr);
        element->setParent(nullptr);
    }
    layOut(Placing::atOnce);
}

void List::removeAll(Layout layout) {
    for (const auto& element : std::exchange(_elements, {})) element->hide();
    if (layout == Layout::atOnce) layOut(Placing::atOnce);
}

void List::layOut(Placing placing) {
    const bool isHorizontal = _settings.orientation == Orientation::horizontal;
    const bool isGliding = placing == Placing::gliding && _settings.smoothRemoval;
    _contentSize = 0;
    for (const auto& element : _elements) {
        // Three children 100 long with a gap of 10 stand at 0, 110 and 220, and the row is 320
        // long. A negative gap counts as 0.
        if (element != _elements.front()) _contentSize += std::max(_settings.spaceBetweenItems, 0.0);
        const UIPosition place = isHorizontal ? UIPosition{_contentSize, 0.0} : UIPosition{0.0, _contentSize};
        if (isGliding) {
            element->seekPosition(place, 0.5);
        } else {
            element->setPosition(place);
        }
        _contentSize += isHorizontal ? element->getSize().width : element->getSize().height;
    }
    _row.setLoc(alignedLoc());
    rankChildren();
}

void List::applyDepth() {
    UIElement::applyDepth();
    rankChildren();
}

void List::rankChildren() {
    // From 4, children with 3, 0 and 2 props get 4, 7 and 8: one without props still takes a rank.
    double depth = getDepthInParent();
    for (const auto& element : _elements) {
        element->rankInList(depth);
        depth += static_cast<double>(std::max<std::size_t>(element->getPropCount(), 1));
    }
}

pelk::Vec2 List::alignedLoc() const {
    const Anchor alignment = _settings.alignment;
    if (_settings.orientation == Orientation::vertical) {
        const double spare = getSize().height - _contentSize;
        return {0, alignment == Anchor::bottom ? -spare : alignment == Anchor::center ? -spare / 2 : 0};
    }
    if (alignment == Anchor::right) return {getSize().width - _contentSize, 0};
    if (alignment != Anchor::center) return {};
    // Skeletons are drawn around the place where their element begins.
    const double firstHalf = _elements.empty() ? 0 : _elements.front()->getSize().width / 2;
    // Three children 100 wide without gaps: 50 - 150 = -100, so they begin at -100, 0 and 100.
    return {firstHalf - _contentSize / 2, 0};
}

}  // namespace quarlo
