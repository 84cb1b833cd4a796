#include "quarlo/ui/elements/Scroll.h"

#include "pelk/Platform.h"
#include "quarlo/ui/elements/ListDataAdapter.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace quarlo {
namespace {

/// How far a finger goes before it scrolls, and before it drags a child out.
constexpr double DELTA_START_SCROLL = 20, DELTA_START_DRAG_OUT = 60;
/// Along the axis. Lifted within it, the finger still taps the child below it.
constexpr double DELTA_CAN_SELECT = 60;

}  // namespace

Scroll::Scroll(const UIDescription& description)
    : UIElement(description),
      _settings(description.scroll.value_or(ScrollSettings{})),
      _motion(isHorizontal() ? ScrollMotion::Rest::atBeginning : ScrollMotion::Rest::atEnd) {
    setTouchable(true);
    _content.setParent(&getTransformation());
    _clip->setParent(&getTransformation());
    _clip->setRect({0, 0, getSize().width, getSize().height});
    setAdapter(std::exchange(_settings.adapter, nullptr));
}

Scroll::~Scroll() {
    if (_settings.adapter) _settings.adapter->leaveScroll(*this);
}

/// What is in view stays where it is.
void Scroll::setSize(pelk::Size size) {
    const double lower = isHorizontal() ? 0 : getSize().height - size.height;
    std::vector<double> starts;
    const auto children = getItems();
    for (const Child& child : children) starts.push_back(startOf(*child));
    UIElement::setSize(size);
    _clip->setRect({0, 0, size.width, size.height});
    _motion.setEnd(_contentLength - getLength());
    if (lower != 0 && !children.empty()) {
        // A column hangs from the upper edge, which has moved.
        for (std::size_t i = 0; i < children.size(); ++i) place(*children[i], starts[i], Placing::atOnce);
        _motion.shift(lower);
        applyPosition();
    }
    fillEmptyScrollerSpace();
}

void Scroll::setClipping(const std::shared_ptr<pelk::ScissorRect>& rect) {
    _clip->setOuter(rect);
    hideResting();
    UIElement::setClipping(rect);
}

std::shared_ptr<pelk::ScissorRect> Scroll::getChildrenClipping() const {
    return _settings.clipping ? _clip : UIElement::getChildrenClipping();
}

void Scroll::onShow() {
    _isPlaced = false;
    refreshItems();
}

void Scroll::onHide() {
    if (_gesture == Gesture::reordering) finishGesture();
    forgetFinger();
    _journey.stop();
    _motion.hold();
    // On its way back from beyond an end it arrives unseen.
    if (_loop.isBusy()) _motion.settle();
    _loop.stop();
    applyPosition();
    if (!_settings.adapter) return;
    removeAll();
    _settings.adapter->hide();
}

// The content

double Scroll::lengthOf(const UIElement& child) const {
    return isHorizontal() ? child.getSize().width : child.getSize().height;
}

bool Scroll::holdsAlong(const UIElement& child, pelk::Vec2 world) const {
    const pelk::Vec2 place = _content.worldToModel(world) - child.getPosition();
    return isHorizontal() ? place.x > 0 && place.x < lengthOf(child)
                          : place.y > 0 && place.y < lengthOf(child);
}

double Scroll::startOf(const UIElement& child) const {
    const pelk::Vec2 loc = child.getPosition();
    return isHorizontal() ? loc.x : getSize().height - loc.y - child.getSize().height;
}

void Scroll::place(UIElement& child, double start, Placing placing) const {
    const UIPosition position = isHorizontal() ? UIPosition{start, 0.0} : UIPosition{0.0, start};
    if (placing == Placing::gliding) {
        child.seekPosition(position);
    } else {
        child.setPosition(position);
    }
}

void Scroll::setCenterElements(bool center) {
    _settings.centerElements = center;
    updateContent();
}

void Scroll::updateContent(Placing placing) {
    if (_settings.adapter) {
        if (!isShowing()) return;  // the items come anew with it
        _itemStarts.assign(1, 0);
        appendItems();
        letMove();  // it may now end before what is in view
    }
    lineUp(placing);
}

void Scroll::lineUp(Placing placing) {
    if (!_settings.adapter) return arrange(placing);
    arrangeItems(_reordered.empty() ? getItems() : _reordered, placing);
}

void Scroll::layOut(Placing removed) {
    if (_settings.adapter) return;  // items have their places from the beginning
    arrange(Placing::atOnce);
    if (removed == Placing::gliding || _elements.empty()) return;
    const bool isFirst = isShowing() && !std::exchange(_isPlaced, true);
    if (isFirst || _settings.snapEnd) setupStartingPosition();
}

void Scroll::setupStartingPosition() {
    const bool beginsAtFirst = isHorizontal() || _settings.alignToBottom;
    moveTo(_settings.snapEnd == beginsAtFirst ? _motion.getEnd() : 0);
}

void Scroll::scrollToPosition(double position, double seconds, pelk::Easing easing) {
    const double from = getScrollPosition(),
                 way = std::clamp(position, 0.0, std::max(_motion.getEnd(), 0.0)) - from;
    moveTo(seconds > 0 ? from : from + way);
    if (seconds <= 0 || !isShowing()) return;
    _journey = GameLoop([this, from, way, seconds, easing, passed = 0.0](double step) mutable {
        const auto keptAlive = shared_from_this();
        passed = std::min(passed + step, seconds);
        _motion.jumpTo(easing(passed, from, way, seconds));
        applyPosition();
        if (passed >= seconds) _journey.stop();
    });
}

void Scroll::arrange(Placing placing) {
    const double gap = std::max(_settings.spaceBetweenItems, 0.0);
    _contentLength = _elements.empty() ? 0 : -gap;
    for (const auto& child : _elements) _contentLength += lengthOf(*child) + gap;

    const double spare = getLength() - _contentLength;
    double start = _settings.centerElements && spare > 0 ? (spare - gap) / 2 : 0;
    for (const auto& child : _elements) {
        if (child != _heldChild) place(*child, start, placing);
        start += lengthOf(*child) + gap;
    }
    _motion.setEnd(-spare);
}

void Scroll::letMove() {
    if (!_loop.isBusy()) _loop = GameLoop([this](double) { step(); });
}

void Scroll::moveTo(double position) {
    _loop.stop();
    const bool wasHeld = _heldChild != nullptr;
    forgetFinger();
    _reordered.clear();
    if (wasHeld) lineUp(Placing::atOnce);
    jumpTo(position);
}

void Scroll::jumpTo(double position) {
    _journey.stop();
    _motion.jumpTo(position);
    applyPosition();
}

void Scroll::forgetFinger() {
    _touch = nullptr;
    _gesture = Gesture::undecided;
    _touchedChild = _heldChild = nullptr;
}

void Scroll::applyPosition() {
    const double position = _motion.getPosition();
    const pelk::Vec2 loc = isHorizontal() ? pelk::Vec2{-position, 0} : pelk::Vec2{0, position};
    if (_content.getLoc() == loc) return;
    _content.setLoc(loc);
    fillEmptyScrollerSpace();
}

// Items of an adapter

void Scroll::setAdapter(std::shared_ptr<ListDataAdapter> adapter) {
    if (adapter && adapter == _settings.adapter) return refreshItems();
    removeAll();
    if (_settings.adapter) _settings.adapter->leaveScroll(*this);
    _settings.adapter = std::move(adapter);
    if (!_settings.adapter) return;
    _settings.adapter->setScroller(this);
    _settings.adapter->setOnDataChangeCallback([this] { refreshItems(); });
}

void Scroll::refreshItems() {
    if (!_settings.adapter || !isShowing()) return;
    removeAll();
    appendItems();
}

void Scroll::fillEmptyScrollerSpace() {
    if (_settings.adapter && isShowing()) showItemsInView();
}

void Scroll::appendItems() {
    const std::size_t count = _settings.adapter->getElementCount();
    for (std::size_t item = _itemStarts.size() - 1; item < count; ++item) {
        _itemStarts.push_back(_itemStarts.back() + _settings.adapter->getElementLength(item));
    }
    _contentLength = _settings.adapter->getOverallElementSize();
    _motion.setEnd(_contentLength - getLength());
    showItemsInView();
}

std::vector<Scroll::Child> Scroll::getItems() const {
    auto items = _elements;
    std::erase_if(items, [](const Child& child) { return child->ignoredByAdapter; });
    return items;
}

Scroll::Child Scroll::getFirstValidElement() const {
    const auto items = getItems();
    return items.empty() ? nullptr : items.front();
}

Scroll::Child Scroll::getLastValidElement() const {
    const auto items = getItems();
    return items.empty() ? nullptr : items.back();
}

void Scroll::showItemsInView() {
    const double begin = _motion.getPosition(), end = begin + getLength();
    const auto itemsBefore = [&](double place) {
        const auto after = std::lower_bound(_itemStarts.begin(), _itemStarts.end() - 1, place);
        return static_cast<std::size_t>(after - _itemStarts.begin());
    };
    const std::size_t first = std::max<std::size_t>(itemsBefore(begin), 1) - 1, last = itemsBefore(end);

    for (; getFirstValidElement() && _firstItem < first; ++_firstItem) giveBack(_firstItem);
    while (getFirstValidElement() && endOfItems() > last) giveBack(endOfItems() - 1);

    if (!getFirstValidElement()) _firstItem = first;
    std::vector<std::pair<std::size_t, Child>> inserted;
    while (_firstItem > first) {
        const Child child = take(_firstItem - 1);
        if (!child) break;
        inserted.emplace_back(--_firstItem, child);
    }
    while (endOfItems() < last) {
        const std::size_t item = endOfItems();
        const Child child = take(item);
        if (!child) break;
        inserted.emplace_back(item, child);
    }
    for (const auto& [item, child] : inserted) {
        // Who was told before may have changed the items.
        const auto found = std::ranges::find(_elements, child);
        if (found == _elements.end() || !_settings.adapter) continue;
        _settings.adapter->postInsertion(item, static_cast<std::size_t>(found - _elements.begin()), *child);
    }
}

Scroll::Child Scroll::take(std::size_t item) {
    const Child child = _settings.adapter->getElement(item);
    if (!child) return nullptr;
    place(*child, _itemStarts[item], Placing::atOnce);
    child->getTransformation().setVisible(true);
    const std::size_t position =
        _settings.adapter->getInsertPosition(item < _firstItem ? 0 : _elements.size());
    if (std::erase(_resting, child) > 0) {
        const auto before = static_cast<std::ptrdiff_t>(std::min(position, _elements.size()));
        _elements.insert(_elements.begin() + before, child);
    } else {
        insertElement(child, position);
    }
    // Once it shows: a skeleton forgets most of what it is told before.
    _settings.adapter->fillElement(*child, item);
    return child;
}

void Scroll::giveBack(std::size_t item) {
    Child child = _settings.adapter->dismissElement(item);
    // What the adapter doesn't know goes all the same.
    if (!child) child = item == _firstItem ? getFirstValidElement() : getLastValidElement();
    if (std::erase(_elements, child) == 0) return;
    child->getTransformation().setVisible(false);
    _resting.push_back(child);
}

void Scroll::hideResting() {
    for (const Child& child : std::exchange(_resting, {})) child->hide();
}

void Scroll::removeAll() {
    if (_settings.adapter) {
        for (std::size_t item = _firstItem; item < endOfItems(); ++item)
            _settings.adapter->dismissElement(item);
        _settings.adapter->forgetPlaces();
    }
    hideResting();
    std::vector<Child> others;
    if (_settings.adapter) {
        others = _elements;
        std::erase_if(others, [](const Child& child) { return !child->ignoredByAdapter; });
        _elements = getItems();
    }
    UIElement::removeAll();
    _elements = std::move(others);
    _itemStarts.assign(1, 0);
    _firstItem = 0;
    _reordered.clear();
    if (_gesture != Gesture::undecided && _gesture != Gesture::scrolling) return moveTo(0);
    // The finger goes on with what comes now, but pays for nothing that it hasn't chosen.
    if (_touch) _touch->canClick = false;
    _touchedChild = nullptr;
    // What a lifted finger went was meant for what was here before.
    if (_touch && _touch->isDismissed()) forgetFinger();
    jumpTo(0);
}

// The finger

pelk::Vec2 Scroll::wayOf(const Touch& touch) const {
    const pelk::Vec2 way = touch.getWorldPosition(*getLayer()) - _touchStart;
    return isHorizontal() ? pelk::Vec2{-way.x, way.y} : pelk::Vec2{way.y, way.x};
}

bool Scroll::handleTouch(const std::shared_ptr<Touch>& touch) {
    if (!isShowing() || touch->isHandled()) return false;
    // A second finger would tear the child away that the first one moves.
    if (_gesture == Gesture::reordering && touch != _touch) return false;

    const auto keptAlive = shared_from_this();
    const bool isLift = touch->getType() == Touch::Type::up;
    if (!_scrollable) {
        // Whoever tries to move it wants to pay for nothing, either.
        const pelk::Vec2 way = touch->getScreenPosition() - touch->getInitialPosition();
        if (std::abs(isHorizontal() ? way.x : way.y) > DELTA_START_SCROLL) touch->canClick = false;
        return !isLift || passToContent(touch);
    }
    if (!isTouchInside(*touch) || !isTouchable()) return passToContent(touch);
    if (touch->getType() == Touch::Type::down) return startGesture(touch);
    if (isLift && touch == _touch) tapContent(touch);
    return false;
}

bool Scroll::passToContent(const std::shared_ptr<Touch>& touch) {
    if (_settings.clipping && !isTouchInside(*touch)) return false;
    const auto children = _elements;  // a tap may change them
    return std::any_of(children.begin(), children.end(), [&](const Child& child) {
        if (!child->isVisible() || !child->isTouchInside(*touch)) return false;
        touch->setHandled(false);
        return child->handleTouch(touch);
    });
}

void Scroll::tapContent(const std::shared_ptr<Touch>& touch) {
    const pelk::Vec2 way = wayOf(*touch);
    if (_gesture == Gesture::draggedOut || std::abs(way.x) > DELTA_CAN_SELECT) return;
    // The finger may have been faster than the frames.
    const Gesture next = decide(way);
    if (next == Gesture::scrolling || next == Gesture::draggingOut) touch->canClick = false;
    passToContent(touch);
}

bool Scroll::startGesture(const std::shared_ptr<Touch>& touch) {
    if (_touch && _touch->isDismissed()) finishGesture();
    if (!isShowing()) return true;  // what the last finger dragged out has closed the screen
    touch->canClick = _motion.isAtRest();
    _motion.hold();
    _journey.stop();
    _touch = touch;
    _touchStart = touch->getWorldPosition(*getLayer());
    _lastWay = 0;
    // Another finger goes on with what the first one was scrolling.
    if (_gesture != Gesture::scrolling) _gesture = Gesture::undecided;

    const auto touched = std::find_if(_elements.begin(), _elements.end(),
                                      [&](const Child& child) { return holdsAlong(*child, _touchStart); });
    _touchedChild = touched == _elements.end() ? nullptr : *touched;

    letMove();
    touch->setHandled(true);
    return true;
}

void Scroll::step() {
    const auto keptAlive = shared_from_this();  // what is told of the gesture may close the screen
    if (_touch && _touch->isDismissed()) finishGesture();
    if (_touch && _touch->getType() == Touch::Type::move) {
        followFinger();
    } else if (!_motion.glide(pelk::platform().clock.simStep()) && !_touch) {
        _loop.stop();
    }
    applyPosition();
}

void Scroll::followFinger() {
    const pelk::Vec2 way = wayOf(*_touch);
    // It scrolls until it drags a child out; a fast one does both within a frame.
    if (_gesture == Gesture::undecided && std::abs(way.x) > DELTA_START_SCROLL) _gesture = Gesture::scrolling;
    const bool wasScrolling = _gesture == Gesture::scrolling;
    _gesture = decide(way);
    if (_gesture != Gesture::undecided) _touch->canClick = false;
    if (wasScrolling || _gesture == Gesture::scrolling) {
        // The first step makes up for the way that it took to decide.
        _motion.drag(way.x - std::exchange(_lastWay, way.x), pelk::platform().clock.simStep());
    }
    if (_gesture == Gesture::reordering) {
        reorder(way.x);
    } else if (_gesture == Gesture::draggingOut && !isTouchInside(*_touch)) {
        _gesture = Gesture::draggedOut;
        const auto tell = onStartDraggingOut;
        tell(_touch, _touchedChild);
    }
}

Scroll::Gesture Scroll::decide(pelk::Vec2 way) const {
    const bool canDragOut = onStartDraggingOut && std::abs(way.y) > DELTA_START_DRAG_OUT;
    const bool isHeld = _settings.reorderable && _touch->getElapsedTime() >= _settings.reorderEnableTime;
    switch (_gesture) {
        case Gesture::draggedOut:
        case Gesture::reordering:
            return _gesture;
        case Gesture::scrolling:
            return canDragOut ? Gesture::draggingOut : Gesture::scrolling;
        case Gesture::draggingOut:
            // Who brings a child back wants another place for it.
            if (!canDragOut && isHeld) return Gesture::reordering;
            break;
        case Gesture::undecided:
            break;
    }
    if (canDragOut) return Gesture::draggingOut;
    if (std::abs(way.x) > DELTA_START_SCROLL) return Gesture::scrolling;
    return isHeld ? Gesture::reordering : Gesture::undecided;
}

void Scroll::reorder(double way) {
    if (_settings.adapter && _reordered.empty()) _reordered = getItems();
    const bool canMove =
        _touchedChild && !_touchedChild->isReorderLocked() && !_touchedChild->ignoredByAdapter;
    if (!_heldChild && canMove && isTouchInside(*_touch)) {
        _heldChild = _touchedChild;
        _heldFrom = startOf(*_heldChild) + way;
    }
    if (!_heldChild) return;
    place(*_heldChild, _heldFrom - way, Placing::atOnce);
    putInOrder();
}

/// By their places; those that are locked stay behind the others.
void Scroll::putInOrder() {
    // The adapter alone decides in which order its items are.
    std::vector<Child>& order = _settings.adapter ? _reordered : _elements;
    auto ordered = order;
    std::ranges::stable_sort(ordered, {}, [this](const Child& child) {
        return std::pair(child->isReorderLocked(), startOf(*child));
    });
    if (ordered == order && _heldChild) return;
    order = std::move(ordered);
    lineUp(Placing::gliding);
}

void Scroll::arrangeItems(const std::vector<Child>& order, Placing placing) {
    const auto items = getItems();
    double start = _itemStarts[_firstItem];
    for (const Child& child : order) {
        const auto found = std::ranges::find(items, child);
        if (found == items.end()) continue;
        const std::size_t item = _firstItem + static_cast<std::size_t>(found - items.begin());
        if (child != _heldChild) place(*child, start, placing);
        start += _itemStarts[item + 1] - _itemStarts[item];
    }
}

/// The finger may have been faster than the frames: what it went since the last one counts, too.
void Scroll::followToLift() {
    if (_touch->getType() != Touch::Type::up) return;
    const pelk::Vec2 way = wayOf(*_touch);
    const Gesture next = decide(way);
    // One that has only rested doesn't slow the strip down, and a tap picks nothing up.
    if (next == Gesture::scrolling && way.x == _lastWay) return;
    if (next == Gesture::reordering && _gesture == Gesture::undecided) return;
    followFinger();
}

void Scroll::finishGesture() {
    followToLift();
    const Gesture ended = _gesture;
    forgetFinger();
    _motion.letGo();
    if (ended != Gesture::reordering) return;
    putInOrder();
    const auto order = _settings.adapter ? std::exchange(_reordered, {}) : _elements;
    if (const auto tell = onReorderDone) tell(order);
    if (_settings.adapter && isShowing()) lineUp(Placing::gliding);
}

}  // namespace quarlo
