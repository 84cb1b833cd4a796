#pragma once

#include "pelk/scene/Node.h"

namespace pelk {

/// Cuts off what its props draw outside of it. Moves with its parent; an outer rectangle clips it in turn.
class ScissorRect : public Node {
public:
    ScissorRect() = default;
    explicit ScissorRect(Rect rect) : _rect(rect) {}

    void setRect(Rect rect) { _rect = rect; }
    [[nodiscard]] const Rect& getRect() const { return _rect; }
    void setOuter(const std::shared_ptr<ScissorRect>& outer) { _outer = outer; }
    [[nodiscard]] const std::shared_ptr<ScissorRect>& getOuter() const { return _outer; }

    /// Whether the world point lies in it and in all outer ones.
    [[nodiscard]] bool contains(Vec2 world) const;

private:
    Rect _rect;
    std::shared_ptr<ScissorRect> _outer;
};

}  // namespace pelk
