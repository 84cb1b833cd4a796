#pragma once

#include "pelk/base/geometry.h"
#include "pelk/render/GpuTexture.h"

#include <map>
#include <string>
#include <string_view>

namespace pelk {

/// The text file beside a page picture that tells where on it the pictures of skeletons lie.
struct Atlas {
    /// Incomplete regions are left out; a text that is no atlas gives an empty one.
    [[nodiscard]] static Atlas read(std::string_view text);

    /// File name of the page, in the folder of the atlas.
    std::string page;
    /// How the page wants to be drawn where it is made smaller, and where it is made larger.
    Filter minFilter = Filter::linear, maxFilter = Filter::linear;
    /// Where each picture lies, in pixels from the page's upper left corner. The first one of a name counts.
    std::map<std::string, Rect, std::less<>> regions;
    /// nullptr when there is none of that name.
    [[nodiscard]] const Rect* findRegion(std::string_view name) const;
};

}  // namespace pelk
