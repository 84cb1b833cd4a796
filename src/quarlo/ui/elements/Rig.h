#pragma once

#include "pelk/skeleton/SkeletonPose.h"
#include "pelk/time/Task.h"
#include "quarlo/events/Event.h"
#include "quarlo/rig/SkeletonObject.h"
#include "quarlo/ui/elements/UIElement.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace quarlo {

/// A tap on it was handled.
struct TouchedElement {
    static constexpr const char* name = "touch_element";
    std::string element;  ///< its id
    [[nodiscard]] EventArgument argument() const { return element; }
};

/// An animated skeleton on a screen: a panel, a button, an icon, with texts and pictures in its slots.
/// The skeleton is made when the element is first shown. Touches, texts, attachments, skin, shader and offset
/// may be chosen before; everything else is lost until then, and named in the log: `addStateCallback` is the
/// place for it.
class Rig : public UIElement {
public:
    static constexpr const char* kClassName = "quarlo.ui.elements.Rig";

    explicit Rig(const UIDescription& description);
    ~Rig() override;

    /// Shows another skeleton with other settings, from the next time on that the element is shown.
    void setRig(const UIDescription& description);

    // Touches.

    /// A finger was lifted from a slot that it had touched. In a scroll it may only have stopped the strip:
    /// what costs something asks the touch for `canClick`.
    void onTap(const std::string& slotName, std::function<void()> action);
    /// An action for one kind of touch on a slot, or on "all" of the skeleton, in place of the last one. When
    /// it answers true the touch is kept from others.
    void addTouchCallback(const std::string& slotName, Touch::Type type, TouchAction action);
    void removeTouchCallback(const std::string& slotName, Touch::Type type);
    /// For a skeleton of the native runtime, which knows no slots: what happens wherever a finger meets it.
    /// From the next skeleton on that the element makes.
    void setAllActions(SkeletonTouches actions) {
        _allActions = std::make_shared<const SkeletonTouches>(std::move(actions));
    }

    // Texts, by their tags.

    /// Elements made from the same description show it, too, once they are shown.
    void setString(const std::string& tag, const LocalizedString& text);
    void setStringSize(const std::string& tag, double size);
    /// Shows the text letter by letter.
    void spool(const std::string& tag, double lettersPerSecond = 30);
    void revealTextBox(const std::string& tag);
    [[nodiscard]] bool isTextRevealed(const std::string& tag) const;
    /// nullptr until the element was shown, and for slots without text.
    [[nodiscard]] SlotTextBox* getTextBox(const std::string& tag) const;

    // Slots.

    /// Shows a picture, or another element, in place of an attachment. The empty text shows nothing,
    /// `std::nullopt` the slot's own picture.
    void setAttachment(const std::string& slotName, const std::string& attachmentName,
                       std::optional<SlotPicture> picture);
    void setSlotColor(const std::string& slotName, std::optional<pelk::Color> color);
    void setSkin(const std::string& name);
    [[nodiscard]] const std::string& getSkin() const { return _skin; }
    /// nullptr until the element was shown.
    [[nodiscard]] pelk::Prop* getPropBySlot(const std::string& slotName) const;
    /// How the skeleton's file places a picture on a slot, and what the slot shows now. nullptr until the
    /// element was shown, and for what the file lacks.
    [[nodiscard]] const pelk::RegionAttachment* getAttachment(const std::string& slotName,
                                                              const std::string& attachmentName) const;
    [[nodiscard]] const pelk::SkeletonPose::Slot* findSlot(const std::string& slotName) const;

    // Animations, by the names that the description gives them.

    /// Plays "show" whenever the element is shown, and then "idle".
    void initDefaultShow();
    /// Plays "hide" before the element leaves the screen.
    void initDefaultHide();
    void switchAnimation(const std::string& name, Playing playing, std::function<void()> onEnd = {},
                         const std::string& idleAnimation = {});
    [[nodiscard]] std::string getCurrentAnimation() const;
    /// Calls back whenever a single pass of this animation has ended.
    void addAnimationCallback(const std::string& name, std::function<void()> onEnd);
    /// Calls back whenever this animation, named as in the file, passes this time. The first callback of an
    /// id counts.
    void setAnimationCallback(const std::string& id, const std::string& fileAnimation, double seconds,
                              std::function<void()> callback);
    void setForceTime(std::optional<double> seconds);
    void animateToTime(double endTime, double seconds, pelk::Easing easing = pelk::ease::linear);
    void forceUpdate();

    enum class StateType { show, hide };
    using StateCallback = std::function<void(SkeletonObject&)>;
    /// After those that were added before. With one for `hide` the skeleton stays until it is destroyed
    /// there, or in the end of an animation that begins there.
    void addStateCallback(StateType state, StateCallback callback);

    /// Within the element.
    void position(pelk::Vec2 place);
    void setOffset(pelk::Vec2 offset);
    /// nullptr until the element was shown.
    [[nodiscard]] SkeletonObject* getSkeleton() const { return _skeleton.get(); }

    /// With the skeleton's main prop, while it shows.
    [[nodiscard]] std::vector<pelk::Prop*> getProps() const override;
    void setColor(pelk::Color color) override;
    void setShader(const std::shared_ptr<pelk::Shader>& shader) override;
    void setClipping(const std::shared_ptr<pelk::ScissorRect>& rect) override;
    bool handleTouch(const std::shared_ptr<Touch>& touch) override;
    [[nodiscard]] bool isTouchInside(const Touch& touch) const override;
    pelk::Prop& showInSlot(const std::shared_ptr<pelk::Layer>& layer) override;
    /// Skeletons are drawn around their origin.
    [[nodiscard]] pelk::Vec2 middleInSlot() const override { return {}; }
    [[nodiscard]] bool isPlaceholder() const override { return _skeleton && _skeleton->isPlaceholder(); }
    bool updatePlaceholder() override;

private:
    struct Attachment {
        std::string name;
        std::optional<SlotPicture> picture;
    };

    void onShow() override;
    void onHide() override;
    void applyDepth() override;
    void makeSkeleton();
    void reportMistakes() const;
    /// nullptr before the first show, when the call is lost.
    [[nodiscard]] SkeletonObject* shown(const char* call) const;
    [[nodiscard]] bool isOnScreen() const;
    static pelk::Task keepUntilGone(std::shared_ptr<UIElement> root, std::shared_ptr<Rig> rig);

    RigDescription _description;
    std::shared_ptr<SlotActions> _touches = std::make_shared<SlotActions>();
    std::shared_ptr<const SkeletonTouches> _allActions;
    std::shared_ptr<AnimationCallbacks> _animations = std::make_shared<AnimationCallbacks>();
    std::unique_ptr<SkeletonObject> _skeleton;
    StateCallback _onShown, _onHidden;
    std::string _skin;
    std::shared_ptr<pelk::Shader> _shader;
    // By slot, until the element is shown.
    std::map<std::string, Attachment> _attachments;
};

}  // namespace quarlo
