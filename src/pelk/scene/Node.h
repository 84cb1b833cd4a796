#pragma once

#include "pelk/base/geometry.h"
#include "pelk/time/Move.h"

#include <array>
#include <functional>
#include <memory>
#include <vector>

namespace pelk {

/// A place in the scene. What it shows follows up to three parents, each link on its own: the place
/// (transform), the visibility and the colour. Nodes are members of the object that shows them; a dying node
/// leaves its parents, children, layer and moves by itself.
class Node {
public:
    Node() = default;
    virtual ~Node();
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;

    void setLoc(Vec2 loc);
    void setLoc(double x, double y) { setLoc({x, y}); }
    [[nodiscard]] Vec2 getLoc() const { return _loc; }
    void addLoc(Vec2 step) { setLoc(_loc + step); }
    /// Degrees, counter-clockwise.
    void setRot(double degrees);
    [[nodiscard]] double getRot() const { return _rot; }
    void setScl(Vec2 scale);
    void setScl(double scale) { setScl({scale, scale}); }
    [[nodiscard]] Vec2 getScl() const { return _scl; }
    /// The point, in the node's own frame, that `loc` places and around which it turns and grows.
    void setPiv(Vec2 pivot);
    void setColor(Color color);
    void setColor(float r, float g, float b, float a = 1) { setColor(Color{r, g, b, a}); }
    [[nodiscard]] Color getColor() const { return _color; }
    void setVisible(bool visible);
    /// The node's own switch; `isShown` also asks the parents.
    [[nodiscard]] bool getVisible() const { return _visible; }

    /// Links place and visibility, and the colour where the kind inherits it. nullptr unlinks from that
    /// parent.
    void setParent(Node* parent);
    [[nodiscard]] Node* getParent() const { return _parent; }
    /// Text boxes and emitters keep their own colour unless this is switched on.
    void setColorInheritance(bool inherit);
    void setTransformParent(Node* parent);
    void setVisibilityParent(Node* parent);
    void setColorParent(Node* parent);

    [[nodiscard]] const Transform& getWorldTransform() const {
        if (_worldDirty) refreshWorld();
        return _world;
    }
    [[nodiscard]] Vec2 getWorldLoc() const { return getWorldTransform()(_piv); }
    /// Lengths, so a mirrored node has the same as a plain one.
    [[nodiscard]] Vec2 getWorldScl() const;
    [[nodiscard]] Vec2 worldToModel(Vec2 world) const { return getWorldTransform().inverse()(world); }
    [[nodiscard]] Vec2 modelToWorld(Vec2 model) const { return getWorldTransform()(model); }
    [[nodiscard]] Color getWorldColor() const;
    [[nodiscard]] bool isShown() const;

    // Eased moves. `seek` ends at the given value, `move` goes that far.
    Move seekLoc(Vec2 loc, double seconds, Easing easing = ease::smooth);
    Move moveLoc(Vec2 step, double seconds, Easing easing = ease::smooth);
    Move seekScl(Vec2 scale, double seconds, Easing easing = ease::smooth);
    Move seekColor(Color color, double seconds, Easing easing = ease::smooth);

protected:
    /// A move that ends with this node.
    Move startMove(double seconds, Easing easing, std::function<void(double part)> apply);

    bool _inheritsColor = true;

private:
    static const std::array<Node * Node::*, 4> links;

    void link(Node* Node::* which, Node* parent);
    [[nodiscard]] bool follows(const Node* node) const;
    void markWorldDirty();
    void refreshWorld() const;

    Vec2 _loc, _scl{1, 1}, _piv;
    double _rot = 0;
    Color _color;
    bool _visible = true;
    Node* _parent = nullptr;
    Node* _transformParent = nullptr;
    Node* _visibilityParent = nullptr;
    Node* _colorParent = nullptr;
    std::vector<Node*> _followers;  // each once, whatever links it has
    mutable Transform _world;
    mutable bool _worldDirty = true;
    std::shared_ptr<void> _alive;  // moves hold it weakly; made with the first move
};

}  // namespace pelk
