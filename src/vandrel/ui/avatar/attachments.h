#pragma once

#include "vandrel/config/avatar.h"

#include <map>
#include <string>
#include <vector>

namespace vandrel {

/// What the figure wears, by category.
using WornParts = std::map<std::string, std::string>;

struct SlotLook {
    std::string slot, attachment;

    friend bool operator==(const SlotLook&, const SlotLook&) = default;
};
/// How a part looks on the slots of its category, or of one that follows it, such as the trim of a shirt.
/// Clothes are cut for each physique, and some cover others.
[[nodiscard]] std::vector<SlotLook> looksOf(const DesignerTables& designer, const WornParts& worn,
                                            const std::string& category, const std::string& part);

}  // namespace vandrel
