#pragma once

#include "pelk/base/Json.h"
#include "quarlo/system/AtlasFrame.h"

#include <map>
#include <memory>
#include <optional>
#include <string>

namespace quarlo {

/// All frames of the atlases that were read, by their picture's name.
class AtlasTable {
public:
    /// Gives the page's picture, or nothing when the document is no atlas. A frame of a name that is known
    /// already takes the other's place.
    std::optional<std::string> add(const pelk::Json& atlas);
    /// Takes over all frames of another table.
    void add(AtlasTable newer);
    /// nullptr when no atlas holds the picture.
    [[nodiscard]] std::shared_ptr<const AtlasFrame> find(const std::string& name) const;

private:
    std::map<std::string, std::shared_ptr<const AtlasFrame>, std::less<>> _frames;
};

}  // namespace quarlo
