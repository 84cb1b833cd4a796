#include "quarlo/nui/panels/List.h"

#include "quarlo/nui/Extent.h"

#include <algorithm>
#include <utility>

namespace quarlo::nui {

List::List(Body body, const std::string& scaler, const Settings& settings)
    : Panel(std::move(body)), _row(Row::along(settings.flow)), _gap(settings.gap * factorOf(scaler)) {}

pelk::Size List::measure() {
    if (!_row || getChildren().empty()) return {};
    double length = -_gap, breadth = 0;
    for (const Child& child : getChildren()) {
        length += _gap + _row->lengthOf(child->getSize());
        breadth = std::max(breadth, _row->breadthOf(child->getSize()));
    }
    return _row->sizeOf(length, breadth);
}

void List::placeChildren() {
    if (!_row) return;
    double start = -_row->lengthOf(getContentSize()) / 2;
    for (const Child& child : getChildren()) {
        const double length = _row->lengthOf(child->getSize());
        place(*child, alignedLoc(*child) + _row->pointAt(start + length / 2));
        start += length + _gap;
    }
}

}  // namespace quarlo::nui
