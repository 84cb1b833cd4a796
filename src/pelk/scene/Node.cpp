#include "pelk/scene/Node.h"

#include "pelk/base/guard.h"

#include <algorithm>
#include <numbers>

namespace pelk {

constexpr std::array<Node * Node::*, 4> Node::links{&Node::_parent, &Node::_transformParent,
                                                    &Node::_visibilityParent, &Node::_colorParent};

Node::~Node() {
    for (Node* follower : _followers) {
        if (follower->_transformParent == this) follower->markWorldDirty();
        for (Node* Node::* which : links) {
            if (follower->*which == this) follower->*which = nullptr;
        }
    }
    _followers.clear();
    for (Node* Node::* which : links) link(which, nullptr);
}

void Node::setLoc(Vec2 loc) {
    _loc = loc;
    markWorldDirty();
}

void Node::setRot(double degrees) {
    _rot = degrees;
    markWorldDirty();
}

void Node::setScl(Vec2 scale) {
    _scl = scale;
    markWorldDirty();
}

void Node::setPiv(Vec2 pivot) {
    _piv = pivot;
    markWorldDirty();
}

void Node::setColor(Color color) { _color = color; }

void Node::setVisible(bool visible) { _visible = visible; }

void Node::setParent(Node* parent) {
    if (_inheritsColor && parent) {
        setColorParent(parent);
    } else if (_colorParent == _parent) {
        setColorParent(nullptr);
    }
    setTransformParent(parent);
    setVisibilityParent(parent);
    link(&Node::_parent, parent);
}

void Node::setColorInheritance(bool inherit) {
    _inheritsColor = inherit;
    if (_parent) setColorParent(inherit ? _parent : nullptr);
}

void Node::setTransformParent(Node* parent) {
    link(&Node::_transformParent, parent);
    markWorldDirty();
}

void Node::setVisibilityParent(Node* parent) { link(&Node::_visibilityParent, parent); }

void Node::setColorParent(Node* parent) { link(&Node::_colorParent, parent); }

bool Node::follows(const Node* node) const {
    return _parent == node || _transformParent == node || _visibilityParent == node || _colorParent == node;
}

void Node::link(Node* Node::* which, Node* parent) {
    if (!expect(parent != this, "a node can't be its own parent")) return;
    Node* former = this->*which;
    if (former == parent) return;

    if (parent && !follows(parent)) parent->_followers.push_back(this);
    this->*which = parent;
    if (!former || follows(former)) return;

    // Searched from the end: what came last usually goes first.
    const auto place = std::find(former->_followers.rbegin(), former->_followers.rend(), this);
    *place = former->_followers.back();
    former->_followers.pop_back();
}

// Below a dirty node every node is dirty, so there is nothing to pass on.
void Node::markWorldDirty() {
    if (_worldDirty) return;
    _worldDirty = true;
    for (Node* follower : _followers) {
        if (follower->_transformParent == this) follower->markWorldDirty();
    }
}

void Node::refreshWorld() const {
    const double radians = _rot * (std::numbers::pi / 180);
    const double cosine = _rot == 0 ? 1 : std::cos(radians);
    const double sine = _rot == 0 ? 0 : std::sin(radians);

    Transform local{cosine * _scl.x, sine * _scl.x, -sine * _scl.y, cosine * _scl.y, 0, 0};
    const Vec2 turnedPivot = local(_piv);
    local.tx = _loc.x - turnedPivot.x;
    local.ty = _loc.y - turnedPivot.y;

    _world = _transformParent ? _transformParent->getWorldTransform() * local : local;
    _worldDirty = false;
}

Vec2 Node::getWorldScl() const {
    const Transform& world = getWorldTransform();
    return {std::hypot(world.a, world.b), std::hypot(world.c, world.d)};
}

Color Node::getWorldColor() const { return _colorParent ? _colorParent->getWorldColor() * _color : _color; }

bool Node::isShown() const { return _visible && (!_visibilityParent || _visibilityParent->isShown()); }

}  // namespace pelk
