#pragma once

#include "pelk/scene/Layer.h"
#include "quarlo/base/Owner.h"
#include "quarlo/rig/SlotPicture.h"
#include "quarlo/ui/UIDescription.h"
#include "quarlo/ui/Window.h"

#include <cstddef>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace pelk {
class Painter;
}

namespace quarlo {

/// A part of a screen that holds others. Every screen is a tree of these; UIFactory builds it from its
/// description.
class UIElement : public Window, public SlotGuest, public std::enable_shared_from_this<UIElement> {
public:
    static constexpr const char* kClassName = "quarlo.ui.elements.UIElement";

    explicit UIElement(const UIDescription& description = {});
    ~UIElement() override;
    UIElement(const UIElement&) = delete;
    UIElement& operator=(const UIElement&) = delete;

    /// Searches the element itself, then its children, then those below them. nullptr, and a line in the log,
    /// when there is none of that kind: `view->getElementById<Rig>("panel")`.
    template <class Element = UIElement>
    [[nodiscard]] std::shared_ptr<Element> getElementById(const std::string& id) {
        auto found = std::dynamic_pointer_cast<Element>(search(id));
        if (!found) reportMissing(id);
        return found;
    }
    void setId(std::string id) { _id = std::move(id); }
    [[nodiscard]] const std::string& getId() const { return _id; }
    /// The name by which others find the element while it shows.
    void setGlobalId(const std::string& id);

    /// Whose callbacks the element and all that it holds will call. Once he has gone nothing is called any
    /// more, while the screen that he dropped plays its last animations.
    void setOwner(std::weak_ptr<const void> owner) { _owner = Owner(std::move(owner)); }
    [[nodiscard]] Owner getOwner() const;
    /// What log lines call the screen on which it stands.
    [[nodiscard]] std::string getScreenName() const;

    // Showing. Children follow their parent.

    /// Shows the element; on the layer where it was last, when none is given. Twice is harmless.
    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    void hide() override;
    [[nodiscard]] bool isShowing() const { return _isShowing; }
    void setLayer(std::shared_ptr<pelk::Layer> layer) { _layer = std::move(layer); }
    [[nodiscard]] const std::shared_ptr<pelk::Layer>& getLayer() const { return _layer; }
    /// Invisible ones are left out the next time that their parent is shown, and get no touches.
    void setVisible(bool visible) { _visible = visible; }
    [[nodiscard]] bool isVisible() const { return _visible; }

    // The tree.

    /// The child is shown at once where this element is showing, unless this one was made invisible since.
    void addElement(const std::shared_ptr<UIElement>& element);
    /// As `addElement`, but whoever chooses the place wants to see it: the child is shown in any case.
    void insertElement(const std::shared_ptr<UIElement>& element, std::size_t place);
    /// Takes a child out and hides it.
    void removeElement(const std::shared_ptr<UIElement>& element);
    virtual void removeAll();
    /// Lets go of all children without hiding them: who still holds one keeps it on the screen.
    void clearAllElements();
    [[nodiscard]] const std::vector<std::shared_ptr<UIElement>>& getElements() const { return _elements; }
    [[nodiscard]] std::size_t getElementsCount() const { return _elements.size(); }
    [[nodiscard]] std::optional<std::size_t> getElementPosition(const UIElement& element) const;
    [[nodiscard]] std::shared_ptr<UIElement> getParent() const { return _parent.lock(); }
    /// The element takes its position in the parent's size. `addElement` does this, too.
    void setParent(const std::shared_ptr<UIElement>& parent);

    // Place and size. Words are followed when sizes change.

    enum class Placing { atOnce, gliding };
    void setPosition(UIPosition position);
    pelk::Move seekLoc(UIPosition position, double seconds, pelk::Easing easing = pelk::ease::smooth);
    /// Moves there as `seekLoc` does, but ends the last move that is still under way.
    void seekPosition(UIPosition position, double seconds = 0.2);
    /// Stands where its position says again, after its parent has changed its size.
    void refresh() { setPosition(_position); }
    pelk::Move moveLoc(pelk::Vec2 step, double seconds, pelk::Easing easing = pelk::ease::smooth) {
        return _transformation.moveLoc(step, seconds, easing);
    }
    /// The place of the lower left corner in the parent, y upwards.
    [[nodiscard]] pelk::Vec2 getPosition() const { return _transformation.getLoc(); }
    [[nodiscard]] pelk::Vec2 getWorldPosition() const { return _transformation.getWorldLoc(); }
    void setWorldPosition(pelk::Vec2 world);
    /// Follows another node than its parent's. The parent stays the one whose size its position is based on.
    void setParentTransform(pelk::Node* node) { _transformation.setParent(node); }
    virtual void setSize(pelk::Size size);
    [[nodiscard]] pelk::Size getSize() const { return _size; }
    [[nodiscard]] double getWidth() const { return _size.width; }
    [[nodiscard]] double getHeight() const { return _size.height; }
    [[nodiscard]] pelk::Size getWorldSize() const;
    void setScale(pelk::Vec2 scale) { _transformation.setScl(scale); }
    [[nodiscard]] pelk::Vec2 getScale() const { return _transformation.getScl(); }
    [[nodiscard]] pelk::Vec2 getWorldScale() const { return _transformation.getWorldScl(); }
    pelk::Move seekScl(pelk::Vec2 scale, double seconds, pelk::Easing easing = pelk::ease::smooth) {
        return _transformation.seekScl(scale, seconds, easing);
    }
    /// Carries the element with all that it holds. Others may follow it or move it.
    [[nodiscard]] pelk::Prop& getTransformation() { return _transformation; }

    // Look.

    enum class PropPlace { withElement, onItsOwn };
    /// Something that the element draws itself, from the next time on that it is shown.
    void addProp(std::shared_ptr<pelk::Prop> prop, PropPlace place = PropPlace::withElement);
    /// What it draws now, without its children.
    [[nodiscard]] virtual std::vector<pelk::Prop*> getProps() const;
    [[nodiscard]] std::size_t getPropCount() const { return getProps().size(); }
    /// How far the element stands in front of its parent.
    void setDepth(double depth);
    /// For one that a list lines up: the depths that the descriptions give to it and to what it holds count
    /// no more.
    virtual void rankInList(double depth);
    /// Draw priority, with the depths of all parents.
    [[nodiscard]] double getDepth() const;
    /// Brings the element in front of its siblings, as far as its parent stands in front.
    void bringToFront();
    /// The colour of what the element draws itself.
    virtual void setColor(pelk::Color color);
    [[nodiscard]] pelk::Color getColor() const { return _color; }
    /// Changes the colour of the element with all that it holds.
    pelk::Move seekColor(pelk::Color color, double seconds, pelk::Easing easing = pelk::ease::smooth) {
        return _transformation.seekColor(color, seconds, easing);
    }
    /// Colours each thing that it and its children draw by itself, whatever colour each had before.
    void fade(pelk::Color color, double seconds, pelk::Easing easing = pelk::ease::smooth);
    /// A shader for all that the element holds; nullptr gives the plain look back.
    virtual void setShader(const std::shared_ptr<pelk::Shader>& shader);
    /// Cuts off all that it holds; nullptr ends that.
    virtual void setClipping(const std::shared_ptr<pelk::ScissorRect>& rect);
    /// A rectangle of the element's own, which is cut off by the one around it. Its user gives it to props.
    void setInternalScissorRect(std::shared_ptr<pelk::ScissorRect> rect);
    [[nodiscard]] const std::shared_ptr<pelk::ScissorRect>& getInternalScissorRect() const {
        return _internalScissorRect;
    }
    /// A red outline, for whoever looks for an element's place. From the next time on that it is shown.
    void setDebug(bool enabled) { _debugEnabled = enabled; }
    /// Shows or hides the red outline at once.
    void showDebug(bool shown);

    // Touches.

    bool handleTouch(const std::shared_ptr<Touch>& touch) override;
    /// Called when the finger that touched the element is lifted, wherever it is by then.
    std::function<void(const std::shared_ptr<Touch>&)> onClick;
    void setTouchable(bool touchable) { _touchable = touchable; }
    [[nodiscard]] bool isTouchable() const { return _touchable; }
    void setDisabled(bool disabled) { _disabled = disabled; }
    [[nodiscard]] bool isDisabled() const { return _disabled; }
    [[nodiscard]] virtual bool isTouchInside(const Touch& touch) const;
    [[nodiscard]] bool isReorderLocked() const { return _reorderLock; }

    /// In a scroll that an adapter fills: this is none of its items. It stands where its position says, and
    /// stays when the items go.
    bool ignoredByAdapter = false;

    // In a skeleton's slot, whose y grows downwards. There the slot decides how far in front it is.
    pelk::Prop& showInSlot(const std::shared_ptr<pelk::Layer>& layer) override;
    void leaveSlot() override { hide(); }
    void rankInSlot(double priority, double room) override;
    void clipInSlot(const std::shared_ptr<pelk::ScissorRect>& rect) override { setClipping(rect); }
    [[nodiscard]] pelk::Vec2 middleInSlot() const override { return {_size.width / 2, _size.height / 2}; }

    /// Whether it shows something else until its pictures are downloaded.
    [[nodiscard]] virtual bool isPlaceholder() const { return false; }
    /// Tries again to show what was still being downloaded. true when there is nothing left to wait for.
    virtual bool updatePlaceholder() { return true; }

protected:
    // What the kinds of elements add. All are called at the right moment by what stands above.

    /// Once the element is on its layer, before its children.
    virtual void onShow() {}
    virtual void onHide() {}
    /// Gives what the element draws its draw priority.
    virtual void applyDepth();
    /// Draws the outline, in the frame of the layer.
    virtual void onDrawDebug(pelk::Painter& painter, pelk::Vec2 worldPosition, pelk::Size worldSize) const;
    /// After children came or went.
    virtual void layOut(Placing /*removed*/) {}
    /// What children hang under.
    [[nodiscard]] virtual pelk::Node& childrenParent() { return _transformation; }
    [[nodiscard]] virtual std::shared_ptr<pelk::ScissorRect> getChildrenClipping() const { return _clipping; }
    virtual bool onTouch(const std::shared_ptr<Touch>& touch);

    [[nodiscard]] double getDepthInParent() const { return _depth; }
    /// How much priority a unit of depth makes: less in a slot, where little room is left.
    [[nodiscard]] double getDepthScale() const;
    /// Where the element draws: the layer, or the one that blurs it.
    [[nodiscard]] std::shared_ptr<pelk::Layer> getDrawingLayer() const;

    std::vector<std::shared_ptr<UIElement>> _elements;

private:
    [[nodiscard]] std::shared_ptr<UIElement> search(const std::string& id);
    void reportMissing(const std::string& id) const;
    bool offerToChildren(const std::shared_ptr<Touch>& touch);
    [[nodiscard]] pelk::Vec2 locOf(UIPosition position) const;
    void adopt(const std::shared_ptr<UIElement>& element, std::size_t place);

    pelk::Prop _transformation;
    std::vector<std::shared_ptr<pelk::Prop>> _props;
    std::unique_ptr<pelk::Prop> _debug;
    std::weak_ptr<UIElement> _parent;
    Owner _owner;
    std::shared_ptr<pelk::Layer> _layer;
    std::shared_ptr<void> _blurring;
    std::shared_ptr<pelk::ScissorRect> _clipping, _internalScissorRect;

    std::string _id, _globalId;
    UIPosition _position;
    pelk::Size _size;
    double _depth;
    struct Slot {
        double priority, depthScale;
    };
    std::optional<Slot> _slot;
    pelk::Color _color;
    pelk::Move _seekingPosition;

    bool _touchable, _disabled, _blur, _reorderLock, _insertToBeginning, _debugEnabled;
    bool _visible = true;
    bool _isShowing = false;
};

}  // namespace quarlo
