#pragma once

#include "quarlo/ui/elements/Rig.h"
#include "vandrel/config/floats.h"

#include <optional>

namespace vandrel {

// What the cards of the store and those of the line-up have in common.

inline constexpr const char* floatMethod = "vertical_ui";
/// The folder of their pictures and skeletons.
inline constexpr const char* floatPictures = "ui/parade/flotilla_management/your_flotilla/";
/// Of a card in the store. Its skeleton reaches further down.
inline constexpr pelk::Size storeCardSize{432, 528};
inline constexpr double storeSkeletonHeight = 728;

/// Where a card shows what; the rest has the same names on all.
struct FloatCardParts {
    const char* name;
    const char* uses;                     ///< the word behind their number
    const char *funFormat, *reachFormat;  ///< keys of their texts
    const char* icon;                     ///< the attachment that the float's picture replaces
    double scale;                         ///< of the picture
};
/// Name, picture, fun and uses; without a number it lasts for ever.
void showFloat(quarlo::Rig& card, const FloatRecord& record, std::optional<int> uses, FloatCardParts parts);

}  // namespace vandrel
