#pragma once

#include "atelier/bake/Skeleton.h"
#include "atelier/ui/Layout.h"
#include "atelier/ui/Piece.h"

#include <map>
#include <string>

namespace atelier {

/// A layout turned into the game's terms: the skeleton, and the pictures that its slots show.
struct LayoutSkeleton {
    Skeleton skeleton;
    std::map<std::string, PieceOrder> pictures;  // by their bundle names, without the ending
};

/// Throws when the layout names something that it lacks.
[[nodiscard]] LayoutSkeleton buildSkeleton(const Layout& layout);

/// The picture that many skeletons use where nothing is to be seen.
inline constexpr const char* emptyPicture = "general/empty";

}  // namespace atelier
