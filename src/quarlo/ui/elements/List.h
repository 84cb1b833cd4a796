#pragma once

#include "quarlo/ui/elements/UIElement.h"

#include <vector>

namespace quarlo {

/// Lines its children up, one after the other. They are drawn in this order, whatever their own depths, and
/// twice as far in front of the list's parent as the list itself.
class List : public UIElement {
public:
    explicit List(const UIDescription& description);

    /// How long the row is, with its gaps.
    [[nodiscard]] double getContentSize() const { return _contentSize; }

    /// Hides all children and lets go of them, so that they can stand elsewhere.
    void clear();
    enum class Layout { atOnce, withNextChild };
    /// `withNextChild` is for who fills the list again at once.
    void removeAll(Layout layout);
    void removeAll() override { removeAll(Layout::atOnce); }
    /// None: what goes over the props of elements leaves the row alone.
    [[nodiscard]] std::vector<pelk::Prop*> getProps() const override { return {}; }
    /// It ranks its own children as always.
    void rankInList(double depth) override { setDepth(depth); }

private:
    void layOut(Placing removed) override;
    void applyDepth() override;
    void rankChildren();
    [[nodiscard]] pelk::Node& childrenParent() override { return _row; }
    [[nodiscard]] pelk::Vec2 alignedLoc() const;

    ListSettings _settings;
    pelk::Node _row;
    double _contentSize = 0;
};

}  // namespace quarlo
