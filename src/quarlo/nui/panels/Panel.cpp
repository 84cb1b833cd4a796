#include "quarlo/nui/panels/Panel.h"

#include "quarlo/nui/visuals/Debug.h"
#include "quarlo/nui/visuals/Rig.h"

#include <algorithm>
#include <cassert>
#include <utility>

namespace quarlo::nui {
namespace {

/// How far the alignment moves something out of the middle of what holds it.
pelk::Vec2 calculateAlign(Align align, pelk::Size size, pelk::Size around) {
    const double x = (around.width - size.width) / 2, y = (around.height - size.height) / 2;
    return {has(align, Align::Left)    ? -x
            : has(align, Align::Right) ? x
                                       : 0,
            has(align, Align::Top)      ? y
            : has(align, Align::Bottom) ? -y
                                        : 0};
}

}  // namespace

Panel::Panel(Body body)
    : _id(std::move(body.id)),
      _flags(body.flags),
      _align(body.align),
      _pos(body.pos),
      _width(body.width),
      _height(body.height),
      _priority(body.priority),
      _visual(std::move(body.visual)),
      _visualSize(body.visualSize),
      _visualAlign(body.visualAlign),
      _debugVisual(std::move(body.debug)),
      _clipping(body.clipping),
      _touchable(body.touchable),
      _visible(body.visible),
      _lock(body.lock) {
    _node.setPiv(body.pivot);
    _node.setRot(body.rot);
    if (_clipping == true) {
        _scissorRect = std::make_shared<pelk::ScissorRect>();
        _scissorRect->setParent(&_node);
    }
    if (_visual) _visual->lock(_lock);
    updateClipping(nullptr);
}

Panel::~Panel() {
    if (_showing) disappear();
    // Whoever still holds a child may use it elsewhere.
    for (const Child& child : _children) {
        child->_parent = nullptr;
        child->updateClipping(nullptr);
    }
}

// The tree

Panel::Child Panel::search(const std::string& id) {
    if (_id == id) return shared_from_this();
    for (const Child& child : _children) {
        if (auto found = child->search(id)) return found;
    }
    return nullptr;
}

std::optional<std::size_t> Panel::getIndex(const Panel& child) const {
    const auto found = std::ranges::find(_children, &child, &Child::get);
    if (found == _children.end()) return std::nullopt;
    return static_cast<std::size_t>(found - _children.begin());
}

void Panel::attach(const Child& child, std::size_t place) {
    assert(!child->_parent);
    child->_parent = this;
    child->updateClipping(_clip);
    child->_node.setParent(&childrenParent());
    _children.insert(_children.begin() + static_cast<std::ptrdiff_t>(place), child);
}

Panel::Child Panel::detach(std::size_t place) {
    const auto entry = _children.begin() + static_cast<std::ptrdiff_t>(place);
    Child child = std::move(*entry);
    _children.erase(entry);
    child->_parent = nullptr;
    child->updateClipping(nullptr);
    child->_node.setParent(nullptr);
    return child;
}

Panel& Panel::insert(std::vector<Child> children, std::size_t place) {
    std::erase(children, nullptr);
    for (const Child& child : children) attach(child, place++);
    updateLayout();
    for (const Child& child : children) {
        if (_showing && !child->_showing) {
            child->show(_layer);
        } else if (!_showing && child->_showing) {
            child->hide();
        }
    }
    return *this;
}

Panel& Panel::move(const Panel& child, std::size_t place) {
    const auto from = getIndex(child);
    if (!from) return *this;
    const auto entry = _children.begin() + static_cast<std::ptrdiff_t>(*from);
    const auto to = _children.begin() + static_cast<std::ptrdiff_t>(place);
    if (to < entry) {
        std::rotate(to, entry, entry + 1);
    } else {
        std::rotate(entry, entry + 1, to + 1);
    }
    updateLayout();
    return *this;
}

Panel& Panel::remove(const Panel& child) {
    const auto place = getIndex(child);
    if (!place) return *this;
    const pelk::Vec2 world = child._node.getWorldLoc();
    const Child removed = detach(*place);
    removed->_node.setLoc(world);  // a skeleton goes with an animation, which plays where it stood
    if (removed->_showing) removed->hide();
    updateLayout();
    return *this;
}

void Panel::removeAll() {
    while (!_children.empty()) remove(*_children.back());
}

// Showing

Panel& Panel::show(std::shared_ptr<pelk::Layer> layer) {
    if (layer) _layer = std::move(layer);
    _visible = true;
    if (_layer) appear(_layer);
    return *this;
}

void Panel::appear(const std::shared_ptr<pelk::Layer>& layer) {
    _layer = layer;
    if (!_visible) return;
    _layer->insert(_node);
    _showing = true;
    if (_debugVisual) _debugVisual->show(_layer);  // below the other
    if (_visual) _visual->show(_layer);
    for (const Child& child : _children) child->appear(_layer);
}

Panel& Panel::hide() {
    if (!_layer) return *this;
    _visible = false;
    disappear();
    return *this;
}

void Panel::disappear() {
    if (!_layer) return;
    _layer->remove(_node);
    _showing = false;
    if (_visual) _visual->hide(_layer);
    if (_debugVisual) _debugVisual->hide(_layer);
    for (const Child& child : _children) child->disappear();
}

// Place and size

pelk::Size Panel::getSize() const {
    return {_width.value_or(_contentSize.width), _height.value_or(_contentSize.height)};
}

void Panel::setPos(pelk::Vec2 pos) {
    _pos = pos;
    updateLayout();
}

void Panel::setPropParent(pelk::Node* node) {
    if (!node && _parent) node = &_parent->childrenParent();
    _node.setParent(node);
}

void Panel::setLocalPriority(double priority) {
    _priority = priority;
    updateLayout();
}

void Panel::updatePriority(double ofParent) {
    _node.setPriority(has(_flags, Flags::AbsolutePriority) ? _priority : _priority + ofParent);
}

/// The rectangle that clips the panel is its own, standing in the outer one, or the outer one itself.
void Panel::updateClipping(std::shared_ptr<pelk::ScissorRect> outer) {
    if (_scissorRect) _scissorRect->setOuter(outer);
    _clip = _scissorRect ? _scissorRect : _clipping == false ? nullptr : std::move(outer);
    if (_visual) _visual->updateClipping(_clip);
    if (_debugVisual) _debugVisual->updateClipping(_clip);
    for (const Child& child : _children) child->updateClipping(_clip);
}

void Panel::updateLayout() {
    Panel* root = this;
    while (root->_parent) root = root->_parent;
    root->updateInnerLayout();
}

void Panel::layOut(Panel& child) const {
    child.updatePriority(getPriority());
    child.updateInnerLayout();
}

void Panel::updateInnerLayout() {
    if (!_parent) updatePriority(0);
    for (const Child& child : _children) layOut(*child);
    updateOwnLayout();
    placeChildren();
}

/// What depends on the panel's own size.
void Panel::updateOwnLayout() {
    _contentSize = measure();
    if (_scissorRect) _scissorRect->setRect(pelk::Rect::centered(getSize()));
    if (_debugVisual) _debugVisual->updateLayout(*this, {});
    if (_visual) _visual->updateLayout(*this, calculateAlign(_visualAlign, _visualSize, getSize()));
}

pelk::Size Panel::measure() {
    pelk::Size largest;
    for (const Child& child : _children) {
        const pelk::Size size = child->getSize();
        largest = {std::max(largest.width, size.width), std::max(largest.height, size.height)};
    }
    return largest;
}

void Panel::placeChildren() {
    if (!_parent && _pos) _node.setLoc(*_pos);
    for (const Child& child : _children) place(*child, alignedLoc(*child));
}

pelk::Vec2 Panel::alignedLoc(const Panel& child) const {
    return child.getPos() + calculateAlign(child._align, child.getSize(), getSize());
}

// What it shows itself

RigObject* Panel::getRig() const {
    const auto skeleton = std::dynamic_pointer_cast<Rig>(_visual);
    return skeleton ? &skeleton->getRig() : nullptr;
}

void Panel::update(double seconds) {
    // By number, because what moves may add and remove panels.
    for (std::size_t i = 0; i < _children.size(); ++i) {
        const Child child = _children[i];
        child->update(seconds);
    }
    if (const auto visual = _visual) visual->update(seconds);
}

// Touches

Panel& Panel::onTouch(Touch::Type phase, TouchCallback callback) {
    _touches.push_back(std::make_shared<TouchHandler>(TouchHandler{phase, std::move(callback)}));
    return *this;
}

Panel& Panel::onTap(std::function<void()> action) {
    const TouchCallback take = [](const std::shared_ptr<Touch>&) { return true; };
    for (const Touch::Type phase : {Touch::Type::down, Touch::Type::move, Touch::Type::cancel}) {
        onTouch(phase, take);
    }
    return onTouch(Touch::Type::up, [action = std::move(action)](const std::shared_ptr<Touch>&) {
        action();
        return true;
    });
}

Panel& Panel::clearTouch(std::optional<Touch::Type> phase) {
    std::erase_if(_touches, [phase](const auto& handler) { return !phase || handler->phase == phase; });
    return *this;
}

void Panel::lock(bool locked) {
    _lock = locked;
    if (_visual) _visual->lock(locked);
    for (const Child& child : _children) child->lock(locked);
}

Panel* Panel::findTouchable(const Touch& touch) {
    return findTouchableChild(touch, canTouch(touch) ? this : nullptr);
}

Panel* Panel::findTouchableChild(const Touch& touch, Panel* best) const {
    for (const Child& child : _children) {
        Panel* found = child->findTouchable(touch);
        if (found && (!best || found->getPriority() > best->getPriority())) best = found;
    }
    return best;
}

bool Panel::isTouchedBy(const Touch& touch) const {
    if (!_showing) return false;
    return pelk::Rect::centered(getSize()).contains(positionOf(touch) - getMiddle());
}

bool Panel::handleTouch(const std::shared_ptr<Touch>& touch) {
    const Child keptAlive = shared_from_this();  // and below: a tap may close what it was made on
    if (!_touchable || !_showing) return false;
    if (touch->getType() == Touch::Type::down) {
        Panel* found = findTouchable(*touch);
        if (!found) return false;
        const Child selected = found->shared_from_this();
        // One finger at a time: the last one's panel must not wait for a lift that it will never hear of.
        if (const auto left = std::exchange(_selected, {}).lock()) left->onTouchCancel(_touch);
        _touch = touch;
        _selected = selected;
        return selected->onTouchEnter(touch);
    }

    const Child selected = _selected.lock();
    if (!selected || touch != _touch) return false;
    if (touch->getType() == Touch::Type::move) return selected->onTouchMove(touch);
    _selected.reset();
    const bool isLifted = touch->getType() == Touch::Type::up && selected->isReleasedBy(*touch);
    return isLifted ? selected->onTouchRelease(touch) : selected->onTouchCancel(touch);
}

bool Panel::callTouchCallbacks(Touch::Type phase, const std::shared_ptr<Touch>& touch) {
    bool isTaken = false;
    // A copy: callbacks may register others, or clear them.
    for (const auto& handler : std::vector(_touches)) {
        if (handler->phase == phase) isTaken |= handler->callback(touch);
    }
    return isTaken;
}

bool Panel::deliver(Touch::Type phase, bool (Visual::*toVisual)(const std::shared_ptr<Touch>&),
                    const std::shared_ptr<Touch>& touch) {
    const auto visual = _visual;
    if (visual && (*visual.*toVisual)(touch)) return true;
    return callTouchCallbacks(phase, touch) || has(_flags, Flags::TouchBlock);
}

bool Panel::onTouchEnter(const std::shared_ptr<Touch>& touch) {
    return deliver(Touch::Type::down, &Visual::onTouchEnter, touch);
}
bool Panel::onTouchMove(const std::shared_ptr<Touch>& touch) {
    return deliver(Touch::Type::move, &Visual::onTouchMove, touch);
}
bool Panel::onTouchCancel(const std::shared_ptr<Touch>& touch) {
    return deliver(Touch::Type::cancel, &Visual::onTouchCancel, touch);
}
bool Panel::onTouchRelease(const std::shared_ptr<Touch>& touch) {
    return deliver(Touch::Type::up, &Visual::onTouchRelease, touch);
}

}  // namespace quarlo::nui
