#pragma once

#include "pelk/base/geometry.h"

#include <map>
#include <optional>
#include <string>

namespace quarlo {

/// Looks things up in the texts of skeleton files and their atlases without building a skeleton.
class RigParser {
public:
    static constexpr const char* kClassName = "quarlo.system.RigParser";

    /// What the slot shows at first. Nothing, and an error, when the skeleton has no such slot.
    [[nodiscard]] static std::optional<std::string> rigGetImageFilenameBySlot(const std::string& skeleton,
                                                                              const std::string& slotName);

    /// The pairs of numbers that an atlas gives for a picture, such as "xy" and "size".
    using Region = std::map<std::string, pelk::Vec2>;
    [[nodiscard]] static std::optional<Region> atlasGetRectInfoByFilename(const std::string& atlas,
                                                                          const std::string& name);
    /// The smallest page with sides of a power of two that holds all its pictures.
    [[nodiscard]] static pelk::Size atlasGuessAtlasSize(const std::string& atlas);
};

}  // namespace quarlo
