#pragma once

#include "quarlo/map/MapObjectDescription.h"
#include "vandrel/config/TableRow.h"

namespace vandrel {

/// One layer: a row with `skeleton`, `frame_animation`, `particle` or `texture`, which names its file.
void readFields(TableRow& row, quarlo::LayerDescription& layer);

/// A drawable is a list of `layers`, or a row that is its only layer.
void readFields(TableRow& row, quarlo::DrawableDescription& drawable);

/// A drawable with the `size` of its footprint and the tile codes of its `cells`.
void readFields(TableRow& row, quarlo::MapObjectRotation& rotation);

}  // namespace vandrel
