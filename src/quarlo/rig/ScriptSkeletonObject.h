#pragma once

#include "pelk/skeleton/AnimationState.h"
#include "quarlo/base/GameLoop.h"
#include "quarlo/rig/Skeleton.h"
#include "quarlo/rig/SkeletonObject.h"
#include "quarlo/rig/SlotTouches.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>

namespace quarlo {

/// The skeletons of screens: with texts, buttons and exchangeable pictures.
class ScriptSkeletonObject : public SkeletonObject {
public:
    static constexpr const char* kClassName = "quarlo.rig.ScriptSkeletonObject";

    /// A missing file leaves it empty: it draws nothing, and all that needs the skeleton does nothing.
    ScriptSkeletonObject(std::shared_ptr<pelk::Layer> layer, RigDescription description,
                         RigCallbacks callbacks);

    [[nodiscard]] std::string getCurrentAnimation() const override;
    [[nodiscard]] double getAnimationLength() const override;
    void setStartTime(double seconds) override;
    void update(double seconds) override;
    void forceUpdate() override { update(0); }
    /// While it is culled it is only updated by its owner.
    void setCulling(bool cull);

    [[nodiscard]] pelk::Prop& getMainProp() override { return _skeleton ? _skeleton->root() : _nothing; }
    [[nodiscard]] std::vector<pelk::Prop*> getExtraProps() const override;
    void setPriority(double priority, double step = 2) override;
    void setScissorRect(std::shared_ptr<pelk::ScissorRect> rect) override;
    void setFlip(bool x, bool y) override;
    void setToBindPose() override;
    [[nodiscard]] const pelk::SkeletonPose* getPose() const override {
        return _skeleton ? &std::as_const(*_skeleton).getPose() : nullptr;
    }
    void setSkin(const std::string& name) override;
    void setShader(std::shared_ptr<pelk::Shader> shader) override;
    void hide() override;
    void show(std::shared_ptr<pelk::Layer> layer) override;
    void destroy() override;

    bool handleTouch(const std::shared_ptr<Touch>& touch, UIElement* element) override;
    [[nodiscard]] bool isAtPoint(pelk::Vec2 window, double margin = 0) const override;

    void setString(const std::string& tag, const LocalizedString& text) override;
    void setStringSize(const std::string& tag, double size) override;
    void spool(const std::string& tag, double lettersPerSecond) override;
    void revealTextBox(const std::string& tag) override;
    [[nodiscard]] bool isTextRevealed(const std::string& tag) const override;
    [[nodiscard]] SlotTextBox* getTextBox(const std::string& tag) const override;

    pelk::Prop* setAttachment(const std::string& slotName, const std::string& attachmentName,
                              std::optional<SlotPicture> picture) override;
    [[nodiscard]] pelk::Prop* getPropBySlot(const std::string& slotName) const override;
    void setSlotColor(const std::string& slotName, std::optional<pelk::Color> color) override;
    void setShader(const std::string& slotName, std::shared_ptr<pelk::Shader> shader) override;
    void setColor(std::optional<pelk::Color> color) override;
    [[nodiscard]] std::vector<std::string> findMistakes() const override;

protected:
    bool setAnimation(const std::string& fileAnimation, Playing playing) override;
    void holdAt(std::optional<double> seconds) override;
    void onStart() override;
    /// It plays on until it is destroyed: what goes away often has a last animation.
    void onStop() override {}

private:
    void step(double seconds);
    void showPose();
    /// To whom it may concern: callbacks at a time, and at the end.
    void tellTime();
    void tellTimed();
    /// A text may stand in several slots.
    void eachTextBox(const std::string& tag, const std::function<void(SlotTextBox&)>& visit) const;
    void followLanguage(const std::string& tag, const LocalizedString& text);

    pelk::Prop _nothing;
    std::unique_ptr<Skeleton> _skeleton;
    std::optional<pelk::AnimationState> _state;
    std::unique_ptr<SlotTouches> _touches;
    std::map<std::string, TextCallback> _liveTexts;
    GameLoop _loop;
    bool _isCulled = false;
    double _unseenTime = 0;  // passed since the last step of a skeleton with few updates
};

}  // namespace quarlo
