#pragma once

#include "atelier/bake/Puppet.h"

#include <string>

namespace atelier {

// Things that span a street two cells wide. The parts are drawn at different depths, so that a parade passes
// between the poles and under the cloth.
enum class SpanPart { back, front, top };  // the far pole, the near one, and what hangs

[[nodiscard]] Puppet banners(SpanPart part);
/// Drawn as a whole in all three depths.
[[nodiscard]] Puppet ledGarlands();

/// The club billboard. Its top has an empty face, over which the game scrolls the club's text.
[[nodiscard]] Puppet billboards(SpanPart part);
/// What two of the styles show above the text.
[[nodiscard]] Puppet billboardOverlay();
/// The same for the screen where a club chooses its style.
[[nodiscard]] Puppet billboardPreview();
[[nodiscard]] Puppet billboardPreviewOverlay();

}  // namespace atelier
