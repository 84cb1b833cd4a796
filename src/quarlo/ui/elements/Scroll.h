#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/ui/elements/ScrollMotion.h"
#include "quarlo/ui/elements/UIElement.h"

#include <cstddef>
#include <functional>
#include <memory>
#include <vector>

namespace quarlo {

/// A row or column that a finger moves. Taps go through to the children; a child can be dragged out of the
/// scroll, or to another place in it.
class Scroll : public UIElement {
public:
    explicit Scroll(const UIDescription& description);
    ~Scroll() override;

    using Child = std::shared_ptr<UIElement>;
    /// A finger left the scroll sideways; with the child that it had touched, or nullptr. From then on the
    /// finger is no longer the scroll's.
    std::function<void(const std::shared_ptr<Touch>&, const Child&)> onStartDraggingOut;
    /// With the children in their new order. Items of an adapter go back to their places, unless it reports
    /// them in that order now.
    std::function<void(const std::vector<Child>&)> onReorderDone;

    /// Empties the scroll. The adapter's items come when the scroll shows next, or when the adapter reports a
    /// change.
    void setAdapter(std::shared_ptr<ListDataAdapter> adapter);
    [[nodiscard]] const std::shared_ptr<ListDataAdapter>& getAdapter() const { return _settings.adapter; }
    /// Begins anew with the adapter's first item.
    void refreshItems();
    /// Shows the adapter's items that are in view now.
    void fillEmptyScrollerSpace();
    void removeAll() override;
    // Of those that are there now; nullptr while there is none.
    [[nodiscard]] Child getFirstValidElement() const;
    [[nodiscard]] Child getLastValidElement() const;

    /// Without it touches stay here, but the children still hear of lifts.
    void setScrollable(bool scrollable) { _scrollable = scrollable; }
    void setCenterElements(bool center);
    /// Lays the children out anew, after they have changed their sizes. The content stays where it is.
    void updateContent(Placing placing = Placing::atOnce);
    /// How far the content was moved from its beginning.
    [[nodiscard]] double getScrollPosition() const { return _motion.getPosition(); }
    void resetScrollPosition() { moveTo(0); }
    /// To where the content stands when it is first seen.
    void setupStartingPosition();
    /// So far from the content's beginning, or as far as it goes. A finger ends the way there.
    void scrollToPosition(double position, double seconds = 0, pelk::Easing easing = pelk::ease::smooth);
    /// What the content is cut off by.
    [[nodiscard]] const std::shared_ptr<pelk::ScissorRect>& getScissorRect() const { return _clip; }
    /// Cuts off an element as if it were a child; one that isn't clipped here shows as a whole.
    void clip(UIElement& element) const { element.setClipping(_settings.clipping ? _clip : nullptr); }

    void setSize(pelk::Size size) override;
    void setClipping(const std::shared_ptr<pelk::ScissorRect>& rect) override;
    bool handleTouch(const std::shared_ptr<Touch>& touch) override;

private:
    enum class Gesture { undecided, scrolling, draggingOut, draggedOut, reordering };

    void onShow() override;
    void onHide() override;
    void layOut(Placing removed) override;
    void arrange(Placing placing);
    /// Gives all that is there its place.
    void lineUp(Placing placing);
    [[nodiscard]] pelk::Node& childrenParent() override { return _content; }
    [[nodiscard]] std::shared_ptr<pelk::ScissorRect> getChildrenClipping() const override;

    // Along the axis, from the scroll's beginning.
    [[nodiscard]] bool isHorizontal() const { return _settings.orientation == Orientation::horizontal; }
    [[nodiscard]] double getLength() const { return isHorizontal() ? getSize().width : getSize().height; }
    [[nodiscard]] double lengthOf(const UIElement& child) const;
    [[nodiscard]] double startOf(const UIElement& child) const;
    [[nodiscard]] bool holdsAlong(const UIElement& child, pelk::Vec2 world) const;
    /// x along the axis, y across.
    [[nodiscard]] pelk::Vec2 wayOf(const Touch& touch) const;
    void place(UIElement& child, double start, Placing placing) const;

    void letMove();
    void moveTo(double position);
    /// The finger, if any, goes on from there.
    void jumpTo(double position);
    void applyPosition();

    // Items of an adapter: those in view have elements.
    friend class ListDataAdapter;
    void appendItems();
    void showItemsInView();
    /// nullptr where the adapter has nothing to show.
    Child take(std::size_t item);
    void giveBack(std::size_t item);
    void hideResting();
    [[nodiscard]] std::vector<Child> getItems() const;
    [[nodiscard]] std::size_t endOfItems() const { return _firstItem + getItems().size(); }
    void arrangeItems(const std::vector<Child>& order, Placing placing);

    // The finger.
    bool startGesture(const std::shared_ptr<Touch>& touch);
    bool passToContent(const std::shared_ptr<Touch>& touch);
    void tapContent(const std::shared_ptr<Touch>& touch);
    void step();
    void followFinger();
    [[nodiscard]] Gesture decide(pelk::Vec2 way) const;
    void reorder(double way);
    void putInOrder();
    void followToLift();
    void finishGesture();
    void forgetFinger();

    ScrollSettings _settings;
    bool _scrollable = true;
    pelk::Node _content;
    std::shared_ptr<pelk::ScissorRect> _clip = std::make_shared<pelk::ScissorRect>();
    ScrollMotion _motion;
    GameLoop _loop;     // runs while something moves
    GameLoop _journey;  // to where somebody has sent the content
    double _contentLength = 0;
    bool _isPlaced = false;  // whether the content has got its first place since it shows

    std::vector<double> _itemStarts{0};  // one more than there are items: the last one is the end
    std::size_t _firstItem = 0;          // of those that have elements
    /// Elements of items that have left the view. They stay on the screen, unseen, because leaving it and
    /// coming back is what costs.
    std::vector<Child> _resting;
    std::vector<Child> _reordered;  // the items as a finger has put them

    std::shared_ptr<Touch> _touch;
    pelk::Vec2 _touchStart;
    Gesture _gesture = Gesture::undecided;
    double _lastWay = 0;  // how far along the finger was when it scrolled last
    Child _touchedChild;
    Child _heldChild;      // that the finger moves to another place
    double _heldFrom = 0;  // where it would begin without the finger's way
};

}  // namespace quarlo
