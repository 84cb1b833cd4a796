#include "quarlo/ui/elements/UIElement.h"

#include "pelk/Platform.h"
#include "pelk/base/guard.h"
#include "pelk/scene/Painter.h"
#include "quarlo/log/Logger.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/elements/ElementRegistry.h"

#include <algorithm>
#include <utility>

namespace quarlo {
namespace {

constinit const Logger uiElementLog(UIElement::kClassName);

pelk::Task clickWhenLifted(std::weak_ptr<UIElement> element, std::shared_ptr<Touch> touch) {
    do co_await pelk::nextFrame();
    while (!touch->isDismissed());
    const auto touched = element.lock();
    if (!touched || !touched->onClick) co_return;
    const Owner owner = touched->getOwner();
    const auto keptAlive = owner.hold();
    if (owner.hasGone()) co_return;
    // A copy: the click may give the element another one.
    const auto onClick = touched->onClick;
    onClick(touch);
}

}  // namespace

UIElement::UIElement(const UIDescription& description)
    : _id(description.id),
      _globalId(description.globalId),
      _size(description.size),
      _depth(description.depth),
      _color(description.color.value_or(pelk::Color{})),
      _touchable(description.touchable),
      _disabled(description.disabled),
      _blur(description.blur),
      _reorderLock(description.reorderLock),
      _insertToBeginning(description.insertToBeginning),
      _debugEnabled(description.debug) {
    setPosition(description.position);
}

UIElement::~UIElement() = default;

std::shared_ptr<UIElement> UIElement::search(const std::string& id) {
    if (id.empty()) return nullptr;
    if (_id == id) return shared_from_this();
    const auto child = std::find_if(_elements.rbegin(), _elements.rend(),
                                    [&](const auto& element) { return element->_id == id; });
    if (child != _elements.rend()) return *child;
    for (const auto& element : _elements) {
        if (auto found = element->search(id)) return found;
    }
    return nullptr;
}

void UIElement::reportMissing(const std::string& id) const {
    uiElementLog.once(LogLevel::error, "Element not found:", id, "on", getScreenName());
}

void UIElement::setGlobalId(const std::string& id) {
    if (_isShowing && !_globalId.empty()) elementRegistry().leave(_globalId, *this);
    _globalId = id;
    if (_isShowing && !_globalId.empty()) elementRegistry().enter(_globalId, shared_from_this());
}

Owner UIElement::getOwner() const {
    const auto parent = _parent.lock();
    return _owner.isSet() || !parent ? _owner : parent->getOwner();
}

std::string UIElement::getScreenName() const {
    if (!analyticsScreen.empty()) return analyticsScreen;
    if (const auto parent = _parent.lock()) return parent->getScreenName();
    return _id.empty() ? "a screen without a name" : _id;
}

void UIElement::show(std::shared_ptr<pelk::Layer> layer) {
    if (_isShowing || (!layer && !_layer)) return;
    if (layer) _layer = std::move(layer);
    _isShowing = true;
    if (_blur && _layer->blur) _blurring = _layer->blur->start();
    for (const auto& prop : _props) getDrawingLayer()->insert(*prop);
    onShow();
    applyDepth();
    if (_debugEnabled) showDebug(true);
    const auto elements = _elements;  // which may change while they are shown
    for (const auto& element : elements) {
        if (!_isShowing) return;  // one of them has closed the screen
        if (element->_visible) element->show(_layer);
    }
    if (_isShowing && !_globalId.empty()) elementRegistry().enter(_globalId, shared_from_this());
}

void UIElement::hide() {
    const auto keptAlive = shared_from_this();
    if (_isShowing) {
        _isShowing = false;
        _blurring = nullptr;
        _debug = nullptr;
        for (const auto& prop : _props) getDrawingLayer()->remove(*prop);
        onHide();
        if (!_globalId.empty()) elementRegistry().leave(_globalId, *this);
    }
    const auto elements = _elements;
    for (const auto& element : elements) element->hide();
}

std::shared_ptr<pelk::Layer> UIElement::getDrawingLayer() const {
    return _blur && _layer && _layer->blur ? _layer->blur : _layer;
}

pelk::Prop& UIElement::showInSlot(const std::shared_ptr<pelk::Layer>& layer) {
    show(layer);
    return _transformation;
}

void UIElement::addElement(const std::shared_ptr<UIElement>& element) {
    if (!pelk::expect(element != nullptr, "Adding a nil element")) return;
    adopt(element, _insertToBeginning ? 0 : _elements.size());
    if (_isShowing && _visible) element->show(_layer);
}

void UIElement::insertElement(const std::shared_ptr<UIElement>& element, std::size_t place) {
    if (!pelk::expect(element != nullptr, "Adding a nil element")) return;
    adopt(element, place);
    if (_isShowing) element->show(_layer);
}

void UIElement::adopt(const std::shared_ptr<UIElement>& element, std::size_t place) {
    _elements.insert(_elements.begin() + static_cast<std::ptrdiff_t>(std::min(place, _elements.size())),
                     element);
    element->_transformation.setParent(&childrenParent());
    element->setParent(shared_from_this());
    element->setClipping(getChildrenClipping());
    layOut(Placing::atOnce);
}

void UIElement::removeElement(const std::shared_ptr<UIElement>& element) {
    const auto removed = element;  // the reference may point into the list
    const auto found = std::find(_elements.begin(), _elements.end(), removed);
    if (found != _elements.end()) _elements.erase(found);
    // It keeps its parent, so that it can leave the screen from where it stands.
    removed->hide();
    layOut(Placing::gliding);
}

void UIElement::removeAll() {
    for (const auto& element : std::exchange(_elements, {})) element->hide();
    layOut(Placing::atOnce);
}

void UIElement::clearAllElements() {
    _elements.clear();
    layOut(Placing::atOnce);
}

std::optional<std::size_t> UIElement::getElementPosition(const UIElement& element) const {
    const auto found = std::ranges::find(_elements, &element, [](const auto& child) { return child.get(); });
    if (found == _elements.end()) return std::nullopt;
    return static_cast<std::size_t>(found - _elements.begin());
}

void UIElement::setParent(const std::shared_ptr<UIElement>& parent) {
    _parent = parent;
    refresh();
}

pelk::Vec2 UIElement::locOf(UIPosition position) const {
    const auto parent = _parent.lock();
    const pelk::Size outer = parent ? parent->_size : renderService().getWindowSize();
    const pelk::Vec2 loc{position.x.resolve(outer.width, _size.width),
                         outer.height - position.y.resolve(outer.height, _size.height) - _size.height};
    // The origin of the window is its middle, that of an element its lower left corner.
    return parent ? loc : loc - pelk::Vec2{outer.width / 2, outer.height / 2};
}

void UIElement::setPosition(UIPosition position) {
    _seekingPosition.stop();
    _position = position;
    _transformation.setLoc(locOf(position));
}

pelk::Move UIElement::seekLoc(UIPosition position, double seconds, pelk::Easing easing) {
    _position = position;
    return _transformation.seekLoc(locOf(position), seconds, easing);
}

void UIElement::seekPosition(UIPosition position, double seconds) {
    _seekingPosition.stop();
    _seekingPosition = seekLoc(position, seconds);
}

void UIElement::setWorldPosition(pelk::Vec2 world) {
    const pelk::Node* outer = _transformation.getParent();
    _transformation.setLoc(outer ? outer->worldToModel(world) : world);
}

void UIElement::setSize(pelk::Size size) {
    _size = size;
    refresh();
}

pelk::Size UIElement::getWorldSize() const {
    const pelk::Vec2 scale = _transformation.getWorldScl();
    return {_size.width * scale.x, _size.height * scale.y};
}

void UIElement::addProp(std::shared_ptr<pelk::Prop> prop, PropPlace place) {
    if (!prop) return;
    if (place == PropPlace::withElement) prop->setParent(&_transformation);
    _props.push_back(std::move(prop));
}

std::vector<pelk::Prop*> UIElement::getProps() const {
    std::vector<pelk::Prop*> props;
    for (const auto& prop : _props) props.push_back(prop.get());
    return props;
}

void UIElement::setColor(pelk::Color color) {
    _color = color;
    for (const auto& prop : _props) prop->setColor(color);
}

void UIElement::fade(pelk::Color color, double seconds, pelk::Easing easing) {
    for (const auto& element : _elements) element->fade(color, seconds, easing);
    for (pelk::Prop* prop : getProps()) prop->seekColor(color, seconds, easing);
}

void UIElement::showDebug(bool shown) {
    _debug = nullptr;
    if (!shown || !_isShowing) return;
    const auto draw = [this](pelk::Painter& painter) {
        onDrawDebug(painter, getWorldPosition(), getWorldSize());
    };
    _debug = std::make_unique<pelk::Prop>(std::make_shared<pelk::CallbackDeck>(pelk::Rect{}, draw));
    _debug->setPriority(getDepth());
    _layer->insert(*_debug);
}

void UIElement::onDrawDebug(pelk::Painter& painter, pelk::Vec2 worldPosition, pelk::Size worldSize) const {
    const pelk::Vec2 along{worldSize.width, 0}, up{0, worldSize.height};
    const pelk::Vec2 corners[] = {worldPosition, worldPosition + along, worldPosition + along + up,
                                  worldPosition + up};
    for (std::size_t i = 0; i < 4; ++i) painter.line(corners[i], corners[(i + 1) % 4], 1, {1, 0, 0, 1});
}

void UIElement::applyDepth() {
    for (const auto& prop : _props) prop->setPriority(getDepth());
}

void UIElement::setDepth(double depth) {
    _depth = depth;
    if (!_isShowing) return;
    applyDepth();
    // They stay in front of it.
    for (const auto& element : _elements) element->setDepth(element->_depth);
}

void UIElement::rankInList(double depth) {
    constexpr double step = 0.00001;
    setDepth(depth);
    for (const auto& element : _elements) element->rankInList(step);
}

double UIElement::getDepth() const {
    if (const auto parent = _parent.lock()) return parent->getDepth() + _depth * getDepthScale();
    return _slot ? _slot->priority : _depth;
}

double UIElement::getDepthScale() const {
    if (const auto parent = _parent.lock()) return parent->getDepthScale();
    return _slot ? _slot->depthScale : 1;
}

void UIElement::rankInSlot(double priority, double room) {
    constexpr double deepest = 1000;
    _slot = {priority, room / deepest};
    setDepth(_depth);
}

void UIElement::bringToFront() {
    const auto parent = _parent.lock();
    if (!parent) return;
    double foremost = getDepth();
    for (const auto& element : parent->_elements) foremost = std::max(foremost, element->getDepth());
    setDepth(foremost);
}

void UIElement::setShader(const std::shared_ptr<pelk::Shader>& shader) {
    for (const auto& prop : _props) prop->setShader(shader);
    for (const auto& element : _elements) element->setShader(shader);
}

void UIElement::setClipping(const std::shared_ptr<pelk::ScissorRect>& rect) {
    _clipping = rect;
    for (const auto& prop : _props) prop->setScissorRect(rect);
    if (_internalScissorRect) _internalScissorRect->setOuter(rect);
    for (const auto& element : _elements) element->setClipping(getChildrenClipping());
}

void UIElement::setInternalScissorRect(std::shared_ptr<pelk::ScissorRect> rect) {
    _internalScissorRect = std::move(rect);
    if (_internalScissorRect) _internalScissorRect->setOuter(_clipping);
}

bool UIElement::isTouchInside(const Touch& touch) const {
    if (!_layer) return false;
    const pelk::Vec2 place = touch.getWorldPosition(*_layer) - getWorldPosition();
    return place.x >= 0 && place.x < _size.width && place.y >= 0 && place.y < _size.height;
}

bool UIElement::handleTouch(const std::shared_ptr<Touch>& touch) {
    if (!_isShowing) return false;
    const auto keptAlive = shared_from_this();  // a button may close the screen that it stands on
    touch->setHandled(offerToChildren(touch));
    // Who waits for clicks answers for itself, also where a child took the touch.
    if (!_isShowing || !_touchable || !isTouchInside(*touch)) return touch->isHandled();
    if (!_disabled) return onTouch(touch);
    touch->setHandled(true);
    return true;
}

bool UIElement::offerToChildren(const std::shared_ptr<Touch>& touch) {
    touch->setHandled(false);
    auto foremostFirst = _elements;
    std::reverse(foremostFirst.begin(), foremostFirst.end());
    std::stable_sort(foremostFirst.begin(), foremostFirst.end(),
                     [](const auto& a, const auto& b) { return a->_depth > b->_depth; });
    return std::any_of(foremostFirst.begin(), foremostFirst.end(),
                       [&](const auto& element) { return element->_visible && element->handleTouch(touch); });
}

bool UIElement::onTouch(const std::shared_ptr<Touch>& touch) {
    if (touch->getType() != Touch::Type::down) return false;
    pelk::start(clickWhenLifted(weak_from_this(), touch));
    touch->setHandled(true);
    return true;
}

}  // namespace quarlo
