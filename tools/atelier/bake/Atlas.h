#pragma once

#include "atelier/bake/BundleWriter.h"
#include "atelier/bake/Image.h"

#include <string>
#include <vector>

namespace atelier {

/// Which reader an atlas is for. Both kinds of file end in ".atlas" and have one page picture beside them.
enum class AtlasFormat {
    frames,   // JSON: single images and the pictures of script skeletons, named "folder/picture.png"
    regions,  // text: the pictures of a native skeleton, named like its attachments
};

/// Pixels for each unit of the standard class; the city and the screens both have two units to a pixel.
inline constexpr double standardPixels = 0.5;

/// Draws the pictures and packs them onto one page for each resolution class.
///
/// Frames are named by their bundle names, which begin with the atlas's own folder. Transparent borders of
/// frames are cut off and noted, and so are columns and rows that only repeat the one before: a field needs
/// little more than its corners. Regions are packed as they are, so give them fitted rooms.
void bakeAtlas(BundleWriter& bundle, const std::string& name, AtlasFormat format,
               const std::vector<Picture>& pictures, double pixelsPerUnit = standardPixels);

/// A picture file of its own, for what is combined with a mask or repeated, and so can't lie in an atlas.
void bakePicture(BundleWriter& bundle, const Picture& picture, double pixelsPerUnit = standardPixels);

}  // namespace atelier
