#pragma once

#include "pelk/skeleton/SkeletonProp.h"
#include "pelk/text/TextBox.h"
#include "quarlo/rig/AnySkeleton.h"
#include "quarlo/rig/RigActions.h"
#include "quarlo/rig/RigSettings.h"
#include "quarlo/rig/SkeletonObject.h"
#include "quarlo/touches/Touch.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {

/// A skeleton of the extended runtime: one prop draws it, yet its slots hold texts, pictures, other skeletons
/// and buttons.
class RigObject : public AnySkeleton {
public:
    static constexpr const char* kClassName = "quarlo.rig.RigObject";

    /// Plays "idle". Without a layer it waits to be shown.
    RigObject(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<RigSettings> rig);
    ~RigObject() override;
    RigObject(const RigObject&) = delete;
    RigObject& operator=(const RigObject&) = delete;

    [[nodiscard]] pelk::SkeletonProp& prop() { return _prop; }
    [[nodiscard]] pelk::Prop& getMainProp() override { return _prop; }

    /// Shows the skeleton on this layer, or where it was before.
    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    /// Where the settings say so, only after the animation "hide".
    void hide() override;
    /// Whether it is still playing "hide", after which it leaves the layer.
    [[nodiscard]] bool isHiding() const { return _hiding; }
    void start() override;
    void stop() override { _prop.stop(); }
    void update(double seconds) override;
    /// A locked one takes no taps.
    void lock(bool locked) { _locked = locked; }

    /// Called at the end of each pass for as long as it answers true.
    using PassCallback = std::function<bool(RigObject& skeleton, std::size_t track, int passes)>;
    /// Plays an animation by the settings' name, or the file's own. Tracks count from 0; settings with
    /// several animations use one for each, whatever `track` says.
    void setAnimation(const std::string& name, Playing playing = Playing::inLoop, PassCallback onPass = {},
                      std::size_t track = 0);
    [[nodiscard]] bool hasAnimation(const std::string& name) const override;

    void setSkin(const std::string& name) override;
    /// Changes a text of this skeleton alone; before there is such a text, of all that will be made from the
    /// same settings.
    void setString(const std::string& tag, const LocalizedString& text) override;
    void setShader(std::shared_ptr<pelk::Shader> shader) override;
    void setScissorRect(std::shared_ptr<pelk::ScissorRect> rect) override;

    /// Draws something else in the attachment's place.
    void setAttachment(const RigAttachment& attachment);
    [[nodiscard]] pelk::Prop* getAttachmentProp(const std::string& slot, const std::string& attachment = {});

    /// true when it takes the touch.
    using TouchCallback = std::function<bool(const std::shared_ptr<Touch>&)>;
    /// Calls back for touches on one of the slot's attachments; the one it shows now when no name is given.
    void onTouch(const std::string& slot, const std::string& attachment, Touch::Type type,
                 TouchCallback callback);
    /// Takes the whole touch, and calls back when it is lifted inside.
    void onTap(const std::string& slot, const std::string& attachment, TouchCallback callback);
    /// Forgets the callbacks for touches of one kind, or of all.
    void clearTouch(const std::string& slot, const std::string& attachment = {},
                    std::optional<Touch::Type> type = {});

    bool onTouchEnter(const std::shared_ptr<Touch>& touch);
    bool onTouchMove(const std::shared_ptr<Touch>& touch);
    bool onTouchCancel(const std::shared_ptr<Touch>& touch);
    bool onTouchRelease(const std::shared_ptr<Touch>& touch);
    /// Whether the touch lies on the attachment.
    [[nodiscard]] bool isTouched(const std::string& slot, const std::string& attachment,
                                 const std::shared_ptr<Touch>& touch);

    using Place = pelk::SkeletonProp::Place;
    /// Where one of the slot's attachments is; the one it shows now when no name is given. nullptr when it
    /// has none.
    [[nodiscard]] Place* getInternalAttachment(const std::string& slot, const std::string& attachment = {});
    /// Whether the point of the layer's world lies on it.
    [[nodiscard]] bool isPointInAttachment(const Place& place, pelk::Vec2 world) const;
    /// Everything is drawn by the main prop.
    [[nodiscard]] std::vector<pelk::Prop*> getExtraProps() const { return {}; }
    /// Only panels bring touches to these skeletons.
    bool handleTouch(const std::shared_ptr<Touch>& touch);
    /// Hides the skeleton, and ends its animations once it is gone. `show` builds it anew from its settings.
    void destroy();

private:
    struct TouchHandler {
        Place* place;
        Touch::Type type;
        TouchCallback callback;
    };

    void init();
    void makeTexts();
    void makeText(std::size_t slot, const pelk::RegionAttachment& attachment);
    [[nodiscard]] std::shared_ptr<pelk::Prop> makeGuest(const RigAttachment& attachment,
                                                        pelk::Size size) const;
    void stand(const std::shared_ptr<pelk::Prop>& prop, Place& place);
    void completePass(std::size_t track, int passes);
    void leaveLayer();
    void end();
    [[nodiscard]] bool isPointInAttachment(const Place& place, const std::shared_ptr<Touch>& touch) const;
    bool callHandlers(const Place* place, Touch::Type type, const std::shared_ptr<Touch>& touch);
    using Feedback = void (RigActions::*)(const std::shared_ptr<Touch>&);
    /// Calls the handlers, then lets the buttons feel the finger.
    bool answer(const std::vector<Place*>& places, Touch::Type type, const std::shared_ptr<Touch>& touch,
                Feedback feedback);

    std::shared_ptr<pelk::Layer> _layer;
    std::shared_ptr<RigSettings> _rig;
    bool _locked = false;
    bool _hiding = false, _destroyPending = false;
    bool _initialized = false;
    std::map<std::size_t, PassCallback> _onPass;
    std::map<std::string, std::shared_ptr<pelk::TextBox>> _texts;
    std::map<Place*, std::shared_ptr<pelk::Prop>> _guests;  // texts among them
    std::vector<std::shared_ptr<TouchHandler>> _touchHandlers;
    Place* _selected = nullptr;
    /// Expires with this object, which callbacks may end.
    std::shared_ptr<void> _alive = std::make_shared<char>();
    std::shared_ptr<pelk::ScissorRect> _scissor;
    pelk::SkeletonProp _prop;
    std::vector<RigActions> _actions;
};

}  // namespace quarlo
