#pragma once

#include "pelk/scene/Layer.h"
#include "pelk/skeleton/SkeletonAnimation.h"
#include "pelk/time/Move.h"
#include "pelk/time/Timer.h"
#include "quarlo/base/Owner.h"
#include "quarlo/rig/AnySkeleton.h"
#include "quarlo/rig/RigSettings.h"
#include "quarlo/rig/TouchActions.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace pelk {
class SkeletonPose;
}

namespace quarlo {

class SlotTextBox;
using pelk::Playing;

/// Run when an animation of that name, as the code knows it, has ended after a single pass.
using AnimationCallbacks = std::map<std::string, std::function<void()>>;

/// What a skeleton is told by its owner. The owner may change the tables while the skeleton lives.
struct RigCallbacks {
    std::shared_ptr<const SlotActions> touches{};
    std::shared_ptr<const AnimationCallbacks> animations{};
    /// When he has gone nothing is called any more, and the skeleton goes at the end of its animation.
    Owner owner{};
    /// Native runtime: its touches, when `touches` has an entry for the whole skeleton or this is given.
    std::shared_ptr<const SkeletonTouches> allActions{};
};

/// An animated skeleton on a screen or on the map, whoever draws it. What a runtime can't do does nothing.
/// It stands still until it is started.
class SkeletonObject : public AnySkeleton {
public:
    ~SkeletonObject() override;
    SkeletonObject(const SkeletonObject&) = delete;
    SkeletonObject& operator=(const SkeletonObject&) = delete;

    /// Plays "idle" when no animation was chosen yet. Twice is harmless.
    void start() override;
    void stop() override;
    [[nodiscard]] bool isRunning() const { return _running; }

    // Animations, by the names that the settings give them.

    /// Plays an animation. After a single pass `onEnd` runs, also when the file has no such animation. Unless
    /// that chooses another one, `idleAnimation` follows, or else the last loop.
    void switchAnimation(const std::string& name, Playing playing, std::function<void()> onEnd = {},
                         const std::string& idleAnimation = {});
    /// Whether the settings name it; the file may have more.
    [[nodiscard]] bool hasAnimation(const std::string& name) const override;
    /// The current animation's name in the file; empty before the first one.
    [[nodiscard]] virtual std::string getCurrentAnimation() const = 0;
    /// Seconds that the current one takes.
    [[nodiscard]] virtual double getAnimationLength() const = 0;
    /// Begins the current animation at this time.
    virtual void setStartTime(double seconds) = 0;
    /// Holds it at this time until the next animation; `std::nullopt` lets it go on.
    void setForceTime(std::optional<double> seconds);
    /// Moves the held time there. On a skeleton that doesn't run it is there at once.
    void animateToTime(double endTime, double duration, pelk::Easing easing = pelk::ease::linear);
    /// Runs the callback each time that the animation, named as in the file, passes this time. The first one
    /// of an id counts.
    void setAnimationCallback(const std::string& id, const std::string& fileAnimation, double seconds,
                              std::function<void()> callback);
    /// Lets time pass for one that nobody has started. A running one would only play faster.
    void update(double seconds) override = 0;
    /// Takes the pose of this moment now, for whoever asks where something is.
    virtual void forceUpdate() = 0;

    // Place and look.

    /// Moves, tints and ranks the whole skeleton; the same one for as long as this lives.
    [[nodiscard]] pelk::Prop& getMainProp() override = 0;
    /// Places the skeleton's origin, `offset` away from here.
    void position(pelk::Vec2 place) { getMainProp().setLoc(place + getScaledOffset()); }
    pelk::Move animatePosition(pelk::Vec2 place, double duration, pelk::Easing easing = pelk::ease::smooth);
    /// Counts from the next `position` on.
    void setOffset(pelk::Vec2 offset) { _description.offset = offset; }
    /// Slots that are props of their own are drawn one `step` above the other.
    virtual void setPriority(double priority, double step = 2) = 0;
    virtual void setFlip(bool x, bool y) = 0;
    virtual void setToBindPose() = 0;
    /// How its bones and slots stand; nullptr where nobody can tell.
    [[nodiscard]] virtual const pelk::SkeletonPose* getPose() const { return nullptr; }
    /// More textures for the shader, in the units behind that of the skeleton's own pictures.
    virtual void setTextureUnits(std::vector<std::shared_ptr<pelk::TextureSource>> /*textures*/) {}
    // The main prop's own place, without the offset, and what it hangs on.
    void setLoc(pelk::Vec2 place) { getMainProp().setLoc(place); }
    [[nodiscard]] pelk::Vec2 getLoc() { return getMainProp().getLoc(); }
    void setParent(pelk::Node* parent) { getMainProp().setParent(parent); }
    [[nodiscard]] pelk::Node* getParent() { return getMainProp().getParent(); }
    /// What stands in the layer beside the main prop.
    [[nodiscard]] virtual std::vector<pelk::Prop*> getExtraProps() const { return {}; }
    /// Hidden ones keep their layer.
    void setVisible(bool visible) { getMainProp().setVisible(visible); }
    [[nodiscard]] bool isVisible() { return getMainProp().getVisible(); }

    /// Out of the layer, and back into it or into another one.
    void hide() override = 0;
    void show(std::shared_ptr<pelk::Layer> layer) override = 0;
    void show() { show(_layer); }
    /// Stops and hides it. It may be shown again.
    virtual void destroy();
    [[nodiscard]] const std::shared_ptr<pelk::Layer>& getLayer() const { return _layer; }

    // Touches.

    virtual bool handleTouch(const std::shared_ptr<Touch>& touch, UIElement* element) = 0;
    /// Whether something of the skeleton lies under this point of the window, or that near, in units of its
    /// own.
    [[nodiscard]] virtual bool isAtPoint(pelk::Vec2 window, double margin = 0) const = 0;

    // Texts, by their tags.

    /// A live text goes on changing with the language.
    void setString(const std::string& /*tag*/, const LocalizedString& /*text*/) override {}
    virtual void setStringSize(const std::string& /*tag*/, double /*size*/) {}
    /// Shows the text letter by letter, so many a second.
    virtual void spool(const std::string& /*tag*/, double /*lettersPerSecond*/) {}
    virtual void revealTextBox(const std::string& /*tag*/) {}
    [[nodiscard]] virtual bool isTextRevealed(const std::string& /*tag*/) const { return true; }
    [[nodiscard]] virtual SlotTextBox* getTextBox(const std::string& /*tag*/) const { return nullptr; }

    // Slots.

    /// Puts an attachment on a slot and shows `picture` in its stead; `std::nullopt` gives its own
    /// picture back. Answers the prop that shows it, or nullptr when the skeleton is hidden or its skin has
    /// no such attachment.
    virtual pelk::Prop* setAttachment(const std::string& /*slotName*/, const std::string& /*attachmentName*/,
                                      std::optional<SlotPicture> /*picture*/) {
        return nullptr;
    }
    /// What the slot shows, or showed last.
    [[nodiscard]] virtual pelk::Prop* getPropBySlot(const std::string& /*slotName*/) const { return nullptr; }
    /// A colour in place of the slot's own, which `std::nullopt` gives back.
    virtual void setSlotColor(const std::string& /*slotName*/, std::optional<pelk::Color> /*color*/) {}
    using AnySkeleton::setShader;
    virtual void setShader(const std::string& /*slotName*/, std::shared_ptr<pelk::Shader> /*shader*/) {}
    /// The colour of all slots.
    virtual void setColor(std::optional<pelk::Color> /*color*/) {}

    /// The settings' scale on this screen.
    [[nodiscard]] static double scaleOf(const RigDescription& description);

    /// What its owner asks of it in vain, in words for the log.
    [[nodiscard]] virtual std::vector<std::string> findMistakes() const { return {}; }

    // Pictures that are still being downloaded.

    /// Whether it shows something else until its pictures are there.
    [[nodiscard]] virtual bool isPlaceholder() const { return false; }
    /// Looks for them again. true when they have come; the skeleton is then to be started anew.
    virtual bool updatePlaceholder() { return false; }

protected:
    SkeletonObject(std::shared_ptr<pelk::Layer> layer, RigDescription description, RigCallbacks callbacks);

    [[nodiscard]] const std::shared_ptr<RigSettings>& getRig() const { return _description.rig; }
    [[nodiscard]] const RigDescription& getDescription() const { return _description; }
    [[nodiscard]] const RigCallbacks& getCallbacks() const { return _callbacks; }
    [[nodiscard]] double scale() const { return scaleOf(_description); }
    [[nodiscard]] pelk::Vec2 getScaledOffset() const;

    /// `fileAnimation` is its name in the file. false when its end will never come.
    virtual bool setAnimation(const std::string& fileAnimation, Playing playing) = 0;
    /// Holds the animation there, or lets it go on.
    virtual void holdAt(std::optional<double> seconds) = 0;
    virtual void onStart() = 0;
    virtual void onStop() = 0;

    /// After a single pass has ended.
    void animationComplete();
    /// Whether the last loop already plays again when the end of a single pass is told. Else whoever hears of
    /// the end may choose what follows.
    [[nodiscard]] virtual bool loopsBeforeEnd() const { return false; }
    /// After time has passed in the current animation.
    void updateTimedAnimationCallbacks(const std::string& fileAnimation, double seconds);

    /// Expires with this object, which callbacks may end.
    [[nodiscard]] std::weak_ptr<void> getLife() const { return _alive; }

    std::shared_ptr<pelk::Layer> _layer;
    bool _isHeld = false;

private:
    struct TimedCallback {
        std::string animation;
        double seconds;
        std::function<void()> callback;
        bool fired = false;
    };

    RigDescription _description;
    RigCallbacks _callbacks;
    bool _running = false;
    bool _animationAssigned = false;  // whether an animation was chosen
    bool _animationLooping = false;
    std::string _previousLoopedAnimation;
    std::function<void()> _animationFinishedCallback;
    double _pastTime = -1;
    pelk::Move _timeMove;
    pelk::Timer _missedEnd;
    std::map<std::string, TimedCallback> _timedCallbacks;
    double _timeInPass = 0;  // when they were last looked at
    std::shared_ptr<void> _alive = std::make_shared<char>();
};

}  // namespace quarlo
