#pragma once

#include "vandrel/config/reading/Currency.h"
#include "vandrel/config/reading/HsvShift.h"

#include <map>
#include <set>
#include <string>
#include <vector>

namespace vandrel {

class TableFolder;

/// What the avatar designer offers and how it dresses the avatar. Most tables go by category, such as "hair".
struct DesignerTables {
    using IdList = std::vector<std::string>;

    struct Price {
        double price = 0;
        Currency currency = Currency::coins;
    };
    struct Swatch {
        std::string button;  ///< hexadecimal RGB
        HsvShift tint;
    };
    /// How a worn part changes slots of other categories.
    struct ForcedAttachment {
        IdList affectedAttachments;
        std::map<std::string, std::string> images, suffix;
    };
    /// A part that shows only during some moments of an animation.
    struct ToggleSlot {
        std::string slot, part;
        IdList animations;
        std::vector<double> onTime, offTime;
    };

    // What there is to choose.
    std::map<std::string, IdList> allParts;
    std::map<std::string, IdList> thumbnails;                ///< names for `allParts`, place by place
    std::map<std::string, std::map<std::string, int>> sets;  ///< first outfit by gender: places from 1
    std::map<std::string, Price> prices;                     ///< by part; only the server tells them

    // Tabs.
    std::map<std::string, IdList> parts;  ///< categories by group
    std::map<std::string, std::string> defaultSubcategory;
    std::map<std::string, std::string> skinMap;
    std::map<std::string, std::map<std::string, std::string>> thumbnailMap;

    // Colours.
    std::map<std::string, std::vector<Swatch>> colors;
    std::map<std::string, std::vector<Swatch>> itemColors;  ///< by part
    std::map<std::string, IdList> colorLinks;               ///< categories that take the same colour
    std::set<std::string> maintainColor;                    ///< keep their colour when the part changes
    std::set<std::string> colorEnabled;

    // How the skeleton is dressed.
    IdList order;
    std::map<std::string, IdList> skinSlots;
    std::map<std::string, std::string> attachmentsPaths, attachmentsSuffix;
    std::map<std::string, IdList> slotLinks;
    std::map<std::string, IdList> dependencies;
    std::map<std::string, std::map<std::string, IdList>> slotExclusivity;
    std::map<std::string, std::string> slotImages;
    std::map<std::string, ForcedAttachment> forcedAttachments;
    std::map<std::string, IdList> idleAnimations;  ///< by physique
    std::vector<ToggleSlot> toggleSlots;
};

[[nodiscard]] DesignerTables loadDesigner(TableFolder& tables);

}  // namespace vandrel
