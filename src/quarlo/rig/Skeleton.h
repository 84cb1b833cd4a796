#pragma once

#include "pelk/scene/Layer.h"
#include "pelk/skeleton/SkeletonPose.h"
#include "quarlo/rig/SlotPicture.h"
#include "quarlo/rig/SlotProp.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace quarlo {

struct RigSettings;

/// A skeleton whose slots are props of their own in a layer, so that texts, touches and other things can
/// stand in them. Each prop is made when its attachment is first seen.
class Skeleton {
public:
    static constexpr const char* kClassName = "quarlo.rig.Skeleton";

    /// Starts in the setup pose, with the settings' skin and flip.
    Skeleton(std::shared_ptr<const pelk::SkeletonData> data, std::shared_ptr<pelk::Layer> layer,
             std::shared_ptr<RigSettings> rig, double scale);
    ~Skeleton();

    /// Shows the pose as it is now; or goes there from the one that is shown.
    void update(double seconds = 0);
    /// What animations change.
    [[nodiscard]] pelk::SkeletonPose& getPose() { return _pose; }
    [[nodiscard]] const pelk::SkeletonPose& getPose() const { return _pose; }

    /// Moves, tints and hides the whole skeleton.
    [[nodiscard]] pelk::Prop& root() { return _root; }
    [[nodiscard]] const std::shared_ptr<pelk::Layer>& getLayer() const { return _layer; }
    void removeFromLayer();
    void addToLayer(std::shared_ptr<pelk::Layer> layer);
    /// The first slot is drawn a step above, the next one two.
    void setPriority(double priority, double step);
    void setScissorRect(std::shared_ptr<pelk::ScissorRect> rect);

    void setSkin(const std::string& name);
    /// A shader for all slots, or for one, whatever it shows later. A text's slot answers to the text's tag,
    /// too.
    void setShader(const std::shared_ptr<pelk::Shader>& shader);
    void setShader(const std::string& slotName, const std::shared_ptr<pelk::Shader>& shader);
    /// Puts the attachment on its slot and makes its prop anew, with this picture in place of its own.
    /// nullptr, and nothing changes, when the skin has no such attachment; nullptr also while the skeleton is
    /// in no layer.
    pelk::Prop* renewAttachment(const std::string& slotName, const std::string& attachmentName,
                                std::optional<SlotPicture> picture);

    /// All props that were made, in that order.
    [[nodiscard]] const std::vector<std::unique_ptr<SlotProp>>& getProps() const { return _props; }
    /// A text's slot answers to the text's tag, too. nullptr when the slot has shown nothing yet; else what
    /// it showed last.
    [[nodiscard]] SlotProp* findProp(const std::string& slotName) const;
    void eachTextBox(const std::string& tag, const std::function<void(SlotTextBox&)>& visit) const;
    /// The props under a point of the window, or that near, the first made first.
    [[nodiscard]] std::vector<SlotProp*> propsAtPoint(pelk::Vec2 window, double margin = 0) const;

    /// Skeletons with the same one are interchangeable.
    [[nodiscard]] static std::string cacheKeyOf(const std::string& file, double scale);
    [[nodiscard]] std::string getCacheKey() const;
    /// Starts anew on another layer, with what it showed before. The settings count for what it hasn't.
    void reuse(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<RigSettings> rig);

private:
    void drawBones();
    SlotProp& propFor(std::size_t slot, const pelk::RegionAttachment& attachment);
    SlotProp& makeProp(std::size_t slot, const pelk::RegionAttachment& attachment);
    void linkMasks(SlotProp& added);
    void paintSlot(const std::string& slotName, const std::shared_ptr<pelk::Shader>& shader);
    void removeProp(const pelk::RegionAttachment& attachment);

    std::shared_ptr<RigSettings> _rig;
    double _scale;
    std::shared_ptr<pelk::Layer> _layer;
    bool _isInLayer = true;
    double _priority = 0, _step = 2;
    std::shared_ptr<pelk::ScissorRect> _scissor;
    std::map<std::string, std::shared_ptr<pelk::Shader>> _slotShaders;

    pelk::SkeletonPose _pose;
    pelk::Prop _root;
    std::vector<std::unique_ptr<SlotProp>> _props;
    std::vector<SlotProp*> _byAttachment;  // by the attachments' numbers
    std::vector<SlotProp*> _shown;         // by slot
    struct DrawnBone;
    std::vector<std::unique_ptr<DrawnBone>> _drawnBones;
};

}  // namespace quarlo
