#pragma once

#include "pelk/render/Shader.h"
#include "pelk/scene/Prop.h"

#include <memory>
#include <string>
#include <variant>
#include <vector>

namespace quarlo {

/// Something with a life of its own that can stand in a skeleton's slot, such as a UI element.
class SlotGuest {
public:
    virtual ~SlotGuest() = default;

    /// Shows itself on the layer where it isn't shown yet. The prop then follows the slot.
    virtual pelk::Prop& showInSlot(const std::shared_ptr<pelk::Layer>& layer) = 0;
    virtual void leaveSlot() = 0;
    /// All that it draws has priorities from here up to less than `room` above.
    virtual void rankInSlot(double priority, double room) = 0;
    /// Together with the skeleton.
    virtual void clipInSlot(const std::shared_ptr<pelk::ScissorRect>& rect) = 0;
    /// The point of it that stands on the slot's, from its own origin.
    [[nodiscard]] virtual pelk::Vec2 middleInSlot() const = 0;
};

/// Several pictures that a shader puts together, for example a face and the mask that cuts it out.
struct CombinedPictures {
    std::vector<std::string> images;
    std::shared_ptr<pelk::Shader> shader;
    /// Shows in place of the first picture while that isn't there, or can't be had.
    std::string standIn{};
};

/// The slot's own picture, but only where it lies within another slot: bars that fill.
struct MaskedBy {
    std::string slot;
};

/// What a slot shows in place of its own picture. A text is the name of a picture or its web address; the
/// empty text shows nothing.
using SlotPicture = std::variant<std::string, std::shared_ptr<SlotGuest>, CombinedPictures, MaskedBy,
                                 std::shared_ptr<pelk::Prop>>;

}  // namespace quarlo
