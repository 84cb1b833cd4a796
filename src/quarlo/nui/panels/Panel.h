#pragma once

#include "pelk/scene/Layer.h"
#include "quarlo/nui/bits.h"
#include "quarlo/nui/visuals/Visual.h"
#include "quarlo/touches/TouchInputService.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {
class RigObject;
}

namespace quarlo::nui {

class Debug;

/// A rectangle that holds others. Its own space begins in its middle, with y upwards. `create` builds a tree
/// of panels; its root takes the touches for all.
class Panel : public TouchReceiver, public std::enable_shared_from_this<Panel> {
public:
    static constexpr const char* kClassName = "quarlo.nui.panels.Panel";

    /// What a panel is made of, in pixels. `create` makes it from a description.
    struct Body {
        std::string id;
        Flags flags = Flags::None;
        Align align = Align::Center;
        std::optional<pelk::Vec2> pos{};
        std::optional<double> width{}, height{};  ///< as large as its content where nothing is given
        pelk::Vec2 pivot{};
        double rot = 0;
        double priority = 1;
        std::optional<bool> clipping{};
        bool touchable = true, visible = true, lock = false;

        std::shared_ptr<Visual> visual{};
        pelk::Size visualSize{};
        Align visualAlign = Align::Center;
        std::shared_ptr<Debug> debug{};
    };
    explicit Panel(Body body);
    ~Panel() override;
    Panel(const Panel&) = delete;
    Panel& operator=(const Panel&) = delete;

    using Child = std::shared_ptr<Panel>;

    // The tree. Each change lays all of it out.

    /// Searches the panel itself, then each child with all that it holds. nullptr when there is none, or when
    /// it is of another kind: `root->find<Scroll>("list")`.
    template <class Kind = Panel>
    [[nodiscard]] std::shared_ptr<Kind> find(const std::string& id) {
        return std::dynamic_pointer_cast<Kind>(search(id));
    }
    [[nodiscard]] const std::string& getId() const { return _id; }
    [[nodiscard]] const std::vector<Child>& getChildren() const { return _children; }
    [[nodiscard]] std::optional<std::size_t> getIndex(const Panel& child) const;
    /// Shows the child where this panel is showing, and hides it where it isn't. It must stand nowhere else;
    /// nullptr adds nothing.
    Panel& add(const Child& child) { return insert({child}, _children.size()); }
    Panel& add(const std::vector<Child>& children) { return insert(children, _children.size()); }
    Panel& insert(const Child& child, std::size_t place) { return insert(std::vector{child}, place); }
    Panel& insert(std::vector<Child> children, std::size_t place);
    /// `place` counts without the child itself.
    Panel& move(const Panel& child, std::size_t place);
    /// Hides it, too. Harmless when it is no child.
    Panel& remove(const Panel& child);
    void removeAll();

    // Showing. Children follow their parent, but for those that were hidden themselves.

    /// On the layer where it was last, when none is given.
    Panel& show(std::shared_ptr<pelk::Layer> layer = nullptr);
    Panel& hide();
    [[nodiscard]] bool isShowing() const { return _showing; }

    // Place and size, in pixels.

    /// Its own, or that of its content.
    [[nodiscard]] pelk::Size getSize() const;
    /// From where its alignment puts it.
    void setPos(pelk::Vec2 pos);
    [[nodiscard]] pelk::Vec2 getPos() const { return _pos.value_or(pelk::Vec2{}); }
    /// Of its middle, or its pivot, in the parent.
    [[nodiscard]] pelk::Vec2 getLoc() const { return _node.getLoc(); }
    /// Carries the panel with all that it holds.
    [[nodiscard]] pelk::Node& getNode() { return _node; }
    /// Lets it follow something else than its parent; nullptr ends that.
    void setPropParent(pelk::Node* node);

    /// Higher ones are in front, and get the touches.
    void setLocalPriority(double priority = 1);
    [[nodiscard]] double getLocalPriority() const { return _priority; }
    /// With those of all parents.
    [[nodiscard]] double getPriority() const { return _node.getPriority(); }

    // What it shows itself.

    [[nodiscard]] const std::shared_ptr<Visual>& getVisual() const { return _visual; }
    [[nodiscard]] pelk::Size getVisualSize() const { return _visualSize; }
    /// nullptr when the panel shows no skeleton.
    [[nodiscard]] RigObject* getRig() const;
    /// The frame with the panel's name; nullptr without `debug`.
    [[nodiscard]] Debug* getDebug() const { return _debugVisual.get(); }

    /// Once a frame, on the root.
    virtual void update(double seconds);

    // Touches.

    /// true when it takes the touch. It may remove or drop any panel, also this one.
    using TouchCallback = std::function<bool(const std::shared_ptr<Touch>&)>;
    Panel& onTouch(Touch::Type phase, TouchCallback callback);
    /// Takes the whole touch, and calls back when it is lifted inside.
    Panel& onTap(std::function<void()> action);
    Panel& clearTouch(std::optional<Touch::Type> phase = {});
    /// With all that it holds: a lift is a cancel from then on.
    void lock(bool locked);
    [[nodiscard]] bool isLocked() const { return _lock; }

    /// For the root alone.
    bool handleTouch(const std::shared_ptr<Touch>& touch) override;
    // For the panel that the finger chose when it came down.
    virtual bool onTouchEnter(const std::shared_ptr<Touch>& touch);
    virtual bool onTouchMove(const std::shared_ptr<Touch>& touch);
    virtual bool onTouchCancel(const std::shared_ptr<Touch>& touch);
    virtual bool onTouchRelease(const std::shared_ptr<Touch>& touch);
    /// Whether lifting the finger here counts for the panel.
    [[nodiscard]] bool isReleasedBy(const Touch& touch) const { return !_lock && isTouchedBy(touch); }

protected:
    // What the kinds of panels replace.

    /// The room that the children take, whose own sizes are known by then.
    [[nodiscard]] virtual pelk::Size measure();
    virtual void placeChildren();
    /// What children hang under.
    [[nodiscard]] virtual pelk::Node& childrenParent() { return _node; }
    /// The panel in front under the finger, itself among them.
    [[nodiscard]] virtual Panel* findTouchable(const Touch& touch);

    // What they use.

    /// Of the whole tree, from its root.
    void updateLayout();
    void layOut(Panel& child) const;
    static void place(Panel& child, pelk::Vec2 loc) { child._node.setLoc(loc); }
    /// Where the child's alignment and offset put it.
    [[nodiscard]] pelk::Vec2 alignedLoc(const Panel& child) const;
    [[nodiscard]] pelk::Size getContentSize() const { return _contentSize; }
    /// What it was given, without its content.
    [[nodiscard]] pelk::Size getOwnSize() const { return {_width.value_or(0), _height.value_or(0)}; }
    /// In the layer.
    [[nodiscard]] pelk::Vec2 getMiddle() const { return _node.modelToWorld({}); }

    // Without layout and without showing.
    void attach(const Child& child, std::size_t place);
    Child detach(std::size_t place);
    /// Off the screen until it is shown, by itself or with a parent.
    static void putAway(Panel& child) { child.disappear(); }

    [[nodiscard]] const std::shared_ptr<pelk::Layer>& getLayer() const { return _layer; }
    /// What cuts the panel off, with its content; nullptr when nothing does.
    [[nodiscard]] const std::shared_ptr<pelk::ScissorRect>& getClip() const { return _clip; }
    [[nodiscard]] Panel* findTouchableChild(const Touch& touch, Panel* best = nullptr) const;
    [[nodiscard]] pelk::Vec2 positionOf(const Touch& touch) const { return touch.getWorldPosition(*_layer); }
    [[nodiscard]] bool canTouch(const Touch& touch) const { return _touchable && isTouchedBy(touch); }
    bool callTouchCallbacks(Touch::Type phase, const std::shared_ptr<Touch>& touch);

private:
    struct TouchHandler {
        Touch::Type phase;
        TouchCallback callback;
    };

    void updateInnerLayout();
    void updateOwnLayout();
    [[nodiscard]] Child search(const std::string& id);
    [[nodiscard]] bool isTouchedBy(const Touch& touch) const;
    void appear(const std::shared_ptr<pelk::Layer>& layer);
    void disappear();
    void updatePriority(double ofParent);
    void updateClipping(std::shared_ptr<pelk::ScissorRect> outer);
    bool deliver(Touch::Type phase, bool (Visual::*toVisual)(const std::shared_ptr<Touch>&),
                 const std::shared_ptr<Touch>& touch);

    std::string _id;
    pelk::Prop _node;
    std::shared_ptr<pelk::Layer> _layer;
    Panel* _parent = nullptr;
    std::vector<Child> _children;

    Flags _flags;
    Align _align;
    std::optional<pelk::Vec2> _pos;
    std::optional<double> _width, _height;
    pelk::Size _contentSize;
    double _priority;

    std::shared_ptr<Visual> _visual;
    pelk::Size _visualSize;
    Align _visualAlign = Align::Center;
    std::shared_ptr<Debug> _debugVisual;

    std::optional<bool> _clipping;
    std::shared_ptr<pelk::ScissorRect> _scissorRect;  // the panel's own
    std::shared_ptr<pelk::ScissorRect> _clip;         // that, or the one around it

    bool _touchable, _visible, _lock;
    bool _showing = false;
    std::vector<std::shared_ptr<TouchHandler>> _touches;
    // On a root: the finger that is down, and the panel that it chose.
    std::shared_ptr<Touch> _touch;
    std::weak_ptr<Panel> _selected;
};

}  // namespace quarlo::nui
