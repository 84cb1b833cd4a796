#pragma once

#include "quarlo/ui/elements/UIElement.h"

namespace quarlo {

/// Lines its children up, one after the other. They are drawn in this order, whatever their own depths.
class List : public UIElement {
public:
    explicit List(const UIDescription& description);

    /// How long the row is, with its gaps.
    [[nodiscard]] double getContentSize() const { return _contentSize; }

private:
    void layOut(Placing removed) override;
    [[nodiscard]] pelk::Node& childrenParent() override { return _row; }
    [[nodiscard]] pelk::Vec2 alignedLoc() const;

    ListSettings _settings;
    pelk::Node _row;
    double _contentSize = 0;
};

}  // namespace quarlo
