#include "quarlo/nui/panels/ListView.h"

#include "pelk/base/contains.h"
#include "quarlo/nui/Extent.h"

#include <algorithm>
#include <utility>

namespace quarlo::nui {

// The adapter

void ListView::Adapter::addObserver(const void* owner, std::function<void()> callback) {
    removeObserver(owner);
    _observers.push_back({owner, std::move(callback)});
}

void ListView::Adapter::removeObserver(const void* owner) {
    std::erase_if(_observers, [owner](const Observer& observer) { return observer.owner == owner; });
}

void ListView::Adapter::reportChange() {
    // An observer may go, or others may come, while the panels are filled.
    for (const Observer& observer : std::vector(_observers)) {
        const bool isThere = pelk::contains(_observers, observer.owner, &Observer::owner);
        if (isThere) observer.callback();
    }
}

// The list

ListView::ListView(Body body, const std::string& scaler, const Settings& settings)
    : Panel(std::move(body)), _row(Row::along(settings.flow)), _gap(settings.gap * factorOf(scaler)) {
    setAdapter(settings.adapter);
}

ListView::~ListView() { setAdapter(nullptr); }

void ListView::setAdapter(std::shared_ptr<Adapter> adapter) {
    if (_adapter) _adapter->removeObserver(this);
    _adapter = std::move(adapter);
    if (_adapter) _adapter->addObserver(this, [this] { refill(); });
    _isMeasured = false;
}

void ListView::refill() {
    while (!_items.empty()) cacheChild(_items.size() - 1);
    _window = {};
    _isMeasured = false;
    updateLayout();
}

/// Asks for every item, so only after a change.
void ListView::measureItems() {
    if (!_row || !_adapter) return;
    const std::size_t count = _adapter->getCount();
    if (std::exchange(_isMeasured, true) && _starts.size() == count + 1) return;
    _starts.assign(1, 0);
    _starts.reserve(count + 1);
    _breadth = 0;
    for (std::size_t i = 0; i < count; ++i) {
        const pelk::Size size = _adapter->getSize(_adapter->getType(i));
        _starts.push_back(_starts.back() + _row->lengthOf(size) + _gap);
        _breadth = std::max(_breadth, _row->breadthOf(size));
    }
}

double ListView::getLength() const { return _starts.size() > 1 ? _starts.back() - _gap : 0; }

pelk::Size ListView::measure() {
    measureItems();
    return _row ? _row->sizeOf(getLength(), _breadth) : pelk::Size{};
}

/// Before its first frame nobody knows where the list will stand.
void ListView::placeChildren() {
    if (_seen) showWindow();
}

ListView::Sight ListView::look() const {
    return {getMiddle(), getClip()->modelToWorld({}), getClip()->getRect()};
}

/// An item counts as seen as soon as the gap beside it touches the rectangle.
ListView::Window ListView::findWindow() const {
    const Sight sight = look();
    const double middle = _row->placeOf(sight.clipLoc - sight.loc) + getLength() / 2;
    const double half = _row->lengthOf({sight.clip.width(), sight.clip.height()}) / 2;
    const auto first = std::lower_bound(_starts.begin() + 1, _starts.end(), middle - half);
    const auto last = std::upper_bound(_starts.begin(), _starts.end() - 1, middle + half + _gap);
    const Window window{static_cast<std::size_t>(first - _starts.begin()) - 1,
                        static_cast<std::size_t>(last - _starts.begin())};
    return window.first < window.last ? window : Window{};
}

void ListView::showWindow() {
    if (!_row || !_adapter || !getClip()) return;
    measureItems();
    const Window window = findWindow();
    if (window == _window) return;
    const auto holds = [](const Window& range, std::size_t item) {
        return item >= range.first && item < range.last;
    };
    for (std::size_t place = _items.size(); place-- > 0;) {
        if (!holds(window, _items[place].index)) cacheChild(place);
    }
    const Window before = std::exchange(_window, window);
    for (std::size_t item = window.first; item < window.last; ++item) {
        if (!holds(before, item)) showItem(item);
    }
}

void ListView::showItem(std::size_t index) {
    const int type = _adapter->getType(index);
    std::vector<Child>& idle = _cache[type];
    Child panel;
    if (idle.empty()) {
        panel = _adapter->getPanel(index, nullptr);
    } else {
        panel = std::move(idle.back());
        idle.pop_back();
        _adapter->getPanel(index, panel);
    }
    const double middle = _starts[index] + _row->lengthOf(_adapter->getSize(type)) / 2 - getLength() / 2;
    // Across the row it stays where its own layout put it.
    place(*panel, panel->getLoc() + _row->pointAt(middle - _row->placeOf(panel->getLoc())));
    attach(panel, _items.size());
    _items.push_back({type, index});
    layOut(*panel);
    if (isShowing()) panel->show(getLayer());
}

void ListView::cacheChild(std::size_t place) {
    _adapter->cachePanel(*getChildren()[place]);
    const Child panel = detach(place);
    putAway(*panel);  // it may be needed again before the list is shown
    _cache[_items[place].type].push_back(panel);
    _items.erase(_items.begin() + static_cast<std::ptrdiff_t>(place));
}

void ListView::update(double seconds) {
    if (getClip()) {
        const Sight sight = look();
        if (!_seen || *_seen != sight) {
            _seen = sight;
            showWindow();
        }
    }
    Panel::update(seconds);
}

}  // namespace quarlo::nui
