#pragma once

#include "pelk/scene/ScissorRect.h"
#include "pelk/skeleton/SkeletonPose.h"
#include "pelk/time/Move.h"
#include "quarlo/rig/SlotTextBox.h"

#include <cmath>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {

class MaskShader;
class SlotGuest;
struct RigSettings;

/// What shows one attachment of a slot: a picture, a text or a guest. It hangs below the slot's bone, in a
/// frame whose y grows downwards.
class SlotProp {
public:
    /// `scale` is the one that the skeleton was read with; a guest is shown on `layer`.
    SlotProp(const pelk::SkeletonData& data, std::size_t slot, const pelk::RegionAttachment& attachment,
             const RigSettings& rig, double scale, const std::shared_ptr<pelk::Layer>& layer);
    ~SlotProp();

    [[nodiscard]] pelk::Prop& prop() const { return *_prop; }
    /// nullptr for pictures and guests.
    [[nodiscard]] SlotTextBox* textBox() const { return _textBox; }
    [[nodiscard]] const std::string& slotName() const { return _slotName; }
    [[nodiscard]] const std::string& textTag() const { return _textTag; }
    /// A text's slot answers to the text's tag, too.
    [[nodiscard]] bool isIn(const std::string& slotName) const {
        return slotName == _slotName || slotName == _textTag;
    }
    [[nodiscard]] const pelk::RegionAttachment& attachment() const { return _attachment; }
    /// What belongs to another skin stays in this one, too small to be seen.
    [[nodiscard]] bool hasRoom() const { return std::abs(_attachment.scaleX) > 0.01F; }

    void setRoot(pelk::Node& root);
    void enter(const std::shared_ptr<pelk::Layer>& layer);
    void leaveLayer();
    /// Draw priority; the next slot comes `room` above.
    void rank(double priority, double room);
    /// Takes place, colour and visibility from the slot, at once or over a time.
    void follow(const pelk::SkeletonPose& pose, double seconds = 0);

    /// The slot within which it is drawn; empty when it shows itself whole.
    [[nodiscard]] const std::string& maskName() const { return _maskName; }
    void setMask(SlotProp& mask);
    /// What clips the whole skeleton.
    void setScissorRect(const std::shared_ptr<pelk::ScissorRect>& rect);

    /// Shows this colour, and shows itself, whatever the slot does; `std::nullopt` gives the slot's
    /// colour back.
    void setColor(std::optional<pelk::Color> color);

    // How buttons answer a finger.
    void glow(double opacity, double seconds);
    void stopGlowing(double opacity, double seconds);
    void grow(double factor, double seconds);
    void shrinkBack(double seconds);

private:
    void makeText(const RigSettings& rig, double scale);
    void makePicture(const RigSettings& rig, const std::shared_ptr<pelk::Layer>& layer);
    void showDeck(const std::shared_ptr<pelk::QuadDeck>& deck);
    /// Guests may have moved on to another slot.
    [[nodiscard]] bool isHere() const { return _prop->getParent() == (_guest ? &_upright : &_place); }

    std::size_t _slot;
    const pelk::RegionAttachment& _attachment;
    std::string _slotName, _textTag, _maskName;
    std::optional<pelk::Color> _slotRgb;

    pelk::Node _bone;
    pelk::Node _place;    // of the attachment on the bone
    pelk::Node _upright;  // the same place, where y grows upwards: guests stand here
    std::shared_ptr<pelk::Prop> _prop;
    SlotTextBox* _textBox = nullptr;
    std::shared_ptr<SlotGuest> _guest;

    MaskShader* _mask = nullptr;  // the prop's own
    enum class Colored { bySlot, byOwner, fadingBack } _colored = Colored::bySlot;
    pelk::Move _glowing, _growing;
    /// Sets place, turn and size, or begins a move there.
    void moveTo(pelk::Node& node, pelk::Vec2 loc, double rotation, pelk::Vec2 scale, double seconds);
    std::vector<pelk::Move> _onTheWay;  // to the pose
};

}  // namespace quarlo
