#pragma once

#include "quarlo/map/GameObject.h"

namespace vandrel {

/// A soft light on the coloring layer: where it shines the city has its colours.
class FunCircle : public quarlo::GameObject {
public:
    explicit FunCircle(std::shared_ptr<pelk::Layer> coloringLayer);

    /// Moves along with the owner, for whatever lies or walks on the street.
    void shineAround(quarlo::GameObject& owner);
    void setScale(double scale) { getProp().setScl(scale); }
    /// The part of the map on which it shines, also while it is hidden.
    [[nodiscard]] pelk::Rect getArea() const;
    /// Fades to this opacity, from 0 to 1, in half a second.
    void setVisibility(double alpha);

private:
    pelk::Move _fade;
    double _visibility = 1;
};

}  // namespace vandrel
