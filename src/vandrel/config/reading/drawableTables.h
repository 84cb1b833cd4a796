#pragma once

#include "quarlo/map/MapObjectDescription.h"
#include "vandrel/config/reading/TableRow.h"

#include <string>
#include <vector>

namespace vandrel {

/// One layer: a row with `skeleton`, `frame_animation`, `particle` or `texture`, which names its file.
void readFields(TableRow& row, quarlo::LayerDescription& layer);

/// A drawable is a list of `layers`, or a row that is its only layer.
void readFields(TableRow& row, quarlo::DrawableDescription& drawable);

/// A drawable with the `size` of its footprint and the tile codes of its `cells`.
void readFields(TableRow& row, quarlo::MapObjectRotation& rotation);

/// `rotations` holds one of these for each way the object can face. One with several looks has `variations`,
/// each with its own `rotations`.
void readRotations(TableRow& row, quarlo::MapObjectDescription& object);

/// The variations of what is a picture on one cell of the street.
[[nodiscard]] std::vector<std::vector<quarlo::MapObjectRotation>> pictureOnStreet(const std::string& texture,
                                                                                  pelk::Size size);

}  // namespace vandrel
