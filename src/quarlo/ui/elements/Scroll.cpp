#include "quarlo/ui/elements/Scroll.h"

#include "pelk/Platform.h"
#include "quarlo/ui/elements/ListDataAdapter.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace quarlo {
namespace {

/// How far a finger goes before it scrolls, where it could else tap a child, and before it drags a child out.
constexpr double startScrolling = 20, startDraggingOut = 60;
/// Seconds after which a finger that stays where it is presses a button.
constexpr double rest = 0.1;
/// Part of the way before scrolling that is made up for, a second.
constexpr double catchUp = 15;
/// Touching a strip that glides faster than this only stops it.
constexpr double fast = 100;
/// Lifts a child that is moved above its neighbours.
constexpr double raised = 1000;

}  // namespace

Scroll::Scroll(const UIDescription& description)
    : UIElement(description), _settings(description.scroll.value_or(ScrollSettings{})) {
    setTouchable(true);
    _content.setParent(&getTransformation());
    _clip->setParent(&getTransformation());
    _clip->setRect({0, 0, getSize().width, getSize().height});
    setAdapter(std::exchange(_settings.adapter, nullptr));
}

Scroll::~Scroll() {
    if (_settings.adapter) _settings.adapter->leaveScroll(*this);
}

void Scroll::setSize(pelk::Size size) {
    UIElement::setSize(size);
    _clip->setRect({0, 0, size.width, size.height});
    updateContent();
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
    if (_settings.adapter) refreshItems();
}

void Scroll::onHide() {
    _loop.stop();
    _touch = nullptr;
    _touchedChild = nullptr;
    _motion.hold();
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

void Scroll::updateContent() {
    if (!_settings.adapter) return arrange(Placing::atOnce);
    if (isShowing()) refreshItems();
}

void Scroll::layOut(Placing placing) {
    if (_settings.adapter) return;  // items have their places from the beginning
    arrange(placing);
    const bool hasGrown = placing == Placing::atOnce;
    if (_settings.snapEnd && hasGrown) moveTo(isHorizontal() ? _motion.getEnd() : 0);
}

void Scroll::arrange(Placing placing) {
    const double gap = std::max(_settings.spaceBetweenItems, 0.0);
    double contentLength = _elements.empty() ? 0 : -gap;
    for (const auto& child : _elements) contentLength += lengthOf(*child) + gap;

    const double spare = getLength() - contentLength;
    double start = _settings.centerElements && spare > 0 ? spare / 2 : 0;
    for (const auto& child : _elements) {
        const bool isHeld = _gesture == Gesture::reordering && child == _touchedChild;
        if (!isHeld) place(*child, start, placing);
        start += lengthOf(*child) + gap;
    }
    _motion.setEnd(-spare);
    if (_motion.getPosition() > _motion.getEnd()) letMove();
}

void Scroll::letMove() {
    if (!_loop.isBusy()) _loop = GameLoop([this](double) { step(); });
}

void Scroll::moveTo(double position) {
    _loop.stop();
    _touch = nullptr;
    _motion.jumpTo(position);
    applyPosition();
}

void Scroll::showItem(std::size_t item) {
    if (item + 1 >= _itemStarts.size()) return;
    const double middle = (_itemStarts[item] + _itemStarts[item + 1]) / 2;
    const double end = std::max(_itemStarts.back() - getLength(), 0.0);
    moveTo(std::clamp(middle - getLength() / 2, 0.0, end));
}

void Scroll::applyPosition() {
    const double position = _motion.getPosition();
    const pelk::Vec2 loc = isHorizontal() ? pelk::Vec2{-position, 0} : pelk::Vec2{0, position};
    if (_content.getLoc() == loc) return;
    _content.setLoc(loc);
    if (_settings.adapter && isShowing()) showItemsInView();
}

// Items of an adapter

void Scroll::setAdapter(std::shared_ptr<ListDataAdapter> adapter) {
    removeAll();
    if (_settings.adapter) _settings.adapter->leaveScroll(*this);
    _settings.adapter = std::move(adapter);
    if (!_settings.adapter) return;
    _settings.adapter->_scroller = this;
    if (isShowing()) refreshItems();
}

void Scroll::refreshItems() {
    removeAll();
    appendItems();
}

void Scroll::appendItems() {
    const std::size_t count = _settings.adapter->getElementCount();
    for (std::size_t item = _itemStarts.size() - 1; item < count; ++item) {
        _itemStarts.push_back(_itemStarts.back() + _settings.adapter->getElementLength(item));
    }
    _motion.setEnd(_itemStarts.back() - getLength());
    showItemsInView();
}

void Scroll::showItemsInView() {
    const double begin = _motion.getPosition(), end = begin + getLength();
    const auto itemsBefore = [&](double place) {
        const auto after = std::lower_bound(_itemStarts.begin(), _itemStarts.end() - 1, place);
        return static_cast<std::size_t>(after - _itemStarts.begin());
    };
    const std::size_t first = std::max<std::size_t>(itemsBefore(begin), 1) - 1, last = itemsBefore(end);

    for (; !_elements.empty() && _firstItem < first; ++_firstItem) giveBack(_firstItem);
    while (!_elements.empty() && endOfItems() > last) giveBack(endOfItems() - 1);

    if (_elements.empty()) _firstItem = first;
    const std::size_t oldFirst = _firstItem, oldEnd = endOfItems();
    while (_firstItem > first && take(_firstItem - 1)) --_firstItem;
    while (endOfItems() < last && take(endOfItems())) {
    }
    // May change the items.
    const std::size_t newFirst = _firstItem, newEnd = endOfItems();
    for (std::size_t item = newFirst; item < newEnd; ++item) {
        if (item < oldFirst || item >= oldEnd) _settings.adapter->postInsertion(item);
    }
}

bool Scroll::take(std::size_t item) {
    const Child child = _settings.adapter->getElement(item);
    if (!child) return false;
    place(*child, _itemStarts[item], Placing::atOnce);
    child->getTransformation().setVisible(true);
    const bool isFirst = item < _firstItem;
    if (std::erase(_resting, child) > 0) {
        _elements.insert(isFirst ? _elements.begin() : _elements.end(), child);
    } else {
        insertElement(child, isFirst ? 0 : _elements.size());
    }
    // Once it shows: a skeleton forgets most of what it is told before.
    _settings.adapter->fillElement(*child, item);
    return true;
}

void Scroll::giveBack(std::size_t item) {
    const Child child = _settings.adapter->dismissElement(item);
    if (!child || std::erase(_elements, child) == 0) return;
    child->getTransformation().setVisible(false);
    _resting.push_back(child);
}

void Scroll::hideResting() {
    for (const Child& child : std::exchange(_resting, {})) child->hide();
}

void Scroll::removeAll() {
    if (_settings.adapter) _settings.adapter->dismissAll();
    hideResting();
    UIElement::removeAll();
    _itemStarts.assign(1, 0);
    moveTo(0);
}

// The finger

pelk::Vec2 Scroll::wayOf(const Touch& touch) const {
    const pelk::Vec2 way = touch.getWorldPosition(*getLayer()) - _touchStart;
    return isHorizontal() ? pelk::Vec2{-way.x, way.y} : pelk::Vec2{way.y, way.x};
}

bool Scroll::handleTouch(const std::shared_ptr<Touch>& touch) {
    if (!isShowing() || touch->handled) return false;
    const auto keptAlive = shared_from_this();
    const bool isInside = isTouchInside(*touch);
    const bool isSecondFinger = _touch && !_touch->dismissed && _touch != touch;
    if (isSecondFinger) return isInside;
    if (!_scrollable && touch->getType() != Touch::Type::up) return isInside;
    if (!_scrollable || !isInside || !isTouchable()) return passToContent(touch);

    if (touch->getType() == Touch::Type::down) return startGesture(touch);
    // What has scrolled is no tap, also when the finger was faster than the frames.
    const bool isTap = touch->getType() == Touch::Type::up && _gesture == Gesture::undecided &&
                       !_stoppedGlide && std::abs(wayOf(*touch).x) <= startScrolling;
    if (!isTap) return false;
    press();
    passToContent(touch);
    return false;
}

/// The children hear of the finger when it rests or is lifted: until then it may want to scroll.
void Scroll::press() {
    if (!_touch || std::exchange(_isPressing, true)) return;
    const auto touch = _touch;
    const Touch::Type type = touch->getType();
    touch->setType(Touch::Type::down);
    passToContent(touch);
    touch->setType(type);
    touch->handled = true;
}

void Scroll::takePressBack() {
    if (!std::exchange(_isPressing, false)) return;
    const auto touch = _touch;
    const Touch::Type type = touch->getType();
    touch->canClick = false;
    touch->setType(Touch::Type::cancel);
    const auto children = _elements;
    for (const Child& child : children) {
        touch->handled = false;
        child->handleTouch(touch);
    }
    touch->setType(type);
    touch->handled = true;
}

bool Scroll::passToContent(const std::shared_ptr<Touch>& touch) {
    if (_settings.clipping && !isTouchInside(*touch)) return false;
    const auto children = _elements;  // a tap may change them
    return std::any_of(children.begin(), children.end(), [&](const Child& child) {
        if (!child->isVisible() || !child->isTouchInside(*touch)) return false;
        touch->handled = false;
        return child->handleTouch(touch);
    });
}

bool Scroll::startGesture(const std::shared_ptr<Touch>& touch) {
    _stoppedGlide = std::abs(_motion.getSpeed()) > fast;
    _motion.hold();
    _touch = touch;
    _touchStart = touch->getWorldPosition(*getLayer());
    _gesture = Gesture::undecided;
    _isPressing = false;
    _lastWay = _behind = 0;

    const auto touched = std::find_if(_elements.begin(), _elements.end(),
                                      [&](const Child& child) { return holdsAlong(*child, _touchStart); });
    _touchedChild = touched == _elements.end() ? nullptr : *touched;
    if (_touchedChild) _touchedChildStart = startOf(*_touchedChild);

    letMove();
    touch->handled = true;
    return true;
}

void Scroll::step() {
    const auto keptAlive = shared_from_this();  // what is told of the gesture may close the screen
    if (_touch && _touch->dismissed) finishGesture();
    if (_touch) {
        followFinger();
    } else if (!_motion.glide(pelk::platform().clock.simStep())) {
        _loop.stop();
    }
    applyPosition();
}

void Scroll::followFinger() {
    const double seconds = pelk::platform().clock.simStep();
    const pelk::Vec2 way = wayOf(*_touch);
    const double step = way.x - std::exchange(_lastWay, way.x);
    const Gesture before = std::exchange(_gesture, decide(way));
    if (_gesture != Gesture::undecided) {
        takePressBack();
    } else if (!_stoppedGlide && _touch->getElapsedTime() >= rest) {
        press();
        if (!_touch) return;  // the press has closed the screen
    }

    if (_gesture == Gesture::scrolling) {
        // The way that decided for scrolling is made up for softly: the strip would jump otherwise.
        if (before != _gesture) _behind = std::clamp(way.x - step, -startScrolling, startScrolling);
        const double caughtUp = _behind * std::min(catchUp * seconds, 1.0);
        _behind -= caughtUp;
        _motion.drag(step + caughtUp, seconds);
    } else if (_gesture == Gesture::reordering) {
        if (before != _gesture) raise(*_touchedChild, raised);
        reorder(_touchedChildStart - way.x);
    } else if (_gesture == Gesture::draggingOut && !isTouchInside(*_touch)) {
        _gesture = Gesture::draggedOut;
        const auto tell = onStartDraggingOut;
        tell(_touch, _touchedChild);
    }
}

Scroll::Gesture Scroll::decide(pelk::Vec2 way) const {
    const bool canDragOut = onStartDraggingOut && std::abs(way.y) > startDraggingOut;
    switch (_gesture) {
        case Gesture::draggedOut:
        case Gesture::reordering:
            return _gesture;
        case Gesture::scrolling:
            return canDragOut ? Gesture::draggingOut : Gesture::scrolling;
        case Gesture::draggingOut:
        case Gesture::undecided:
            break;
    }
    if (canDragOut) return Gesture::draggingOut;
    if (_touch->getType() != Touch::Type::move) return Gesture::undecided;
    if (std::abs(way.x) > startScrolling) return Gesture::scrolling;
    const bool isHeld =
        _settings.reorderEnableTime && _touch->getElapsedTime() >= *_settings.reorderEnableTime;
    const bool canMove = _touchedChild && !_touchedChild->isReorderLocked() && !_settings.adapter;
    return isHeld && canMove ? Gesture::reordering : Gesture::undecided;
}

void Scroll::raise(UIElement& child, double by) const { child.setDepth(child.getDepth() - getDepth() + by); }

void Scroll::reorder(double start) {
    place(*_touchedChild, start, Placing::atOnce);
    const auto middleOf = [&](const UIElement& child) { return startOf(child) + lengthOf(child) / 2; };
    const double middle = middleOf(*_touchedChild);
    const auto held = std::find(_elements.begin(), _elements.end(), _touchedChild);
    if (held == _elements.end()) return;

    // One neighbour a frame makes room.
    const auto next = held + 1;
    if (next != _elements.end() && !(*next)->isReorderLocked() && middle > middleOf(**next)) {
        std::iter_swap(held, next);
    } else if (held != _elements.begin() && !(*(held - 1))->isReorderLocked() &&
               middle < middleOf(**(held - 1))) {
        std::iter_swap(held, held - 1);
    } else {
        return;
    }
    arrange(Placing::gliding);
}

void Scroll::finishGesture() {
    _touch = nullptr;
    const Child touched = std::exchange(_touchedChild, nullptr);
    const Gesture ended = std::exchange(_gesture, Gesture::undecided);
    if (ended == Gesture::scrolling) _motion.letGo();
    if (ended != Gesture::reordering) return;
    raise(*touched, -raised);
    arrange(Placing::gliding);
    if (const auto tell = onReorderDone) tell(_elements);
}

}  // namespace quarlo
