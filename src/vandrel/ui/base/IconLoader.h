#pragma once

#include "quarlo/ui/UIDescription.h"

#include <string>

namespace vandrel {

/// Living pictures of what can be built, for the cards of every shop.
struct IconLoader {
    struct Style {
        std::string method = "ui";
        double scale = 1;
        double depth = 0;
        pelk::Vec2 offset{};
    };
    /// The structure in its first look; when that has several skeletons, a container of them. An unknown id
    /// gives an empty element.
    [[nodiscard]] static quarlo::UIDescription getStructureIcon(const std::string& id, const Style& style);
    [[nodiscard]] static quarlo::UIDescription getFlotillaIcon(const std::string& id, const Style& style);
    /// The picture of what the shop sells for money or gems.
    [[nodiscard]] static std::string getInAppPurchaseIconPath(const std::string& texture);
};

}  // namespace vandrel
