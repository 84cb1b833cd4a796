#pragma once

#include "pelk/base/geometry.h"
#include "pelk/scene/Deck.h"

#include <memory>

namespace vandrel {

// For what flies, glows and rains: many pictures that one prop paints by itself, frame by frame.

/// The picture centred on its place, in this size.
[[nodiscard]] std::shared_ptr<pelk::QuadDeck> pictureOf(const char* name, pelk::Size size);
void paint(pelk::Painter& painter, const pelk::Deck& picture, const pelk::Transform& place,
           pelk::Color color = {});
/// Upright, and so many times its size.
void paint(pelk::Painter& painter, const pelk::Deck& picture, pelk::Vec2 place, double size,
           pelk::Color color = {});
/// A colour that only lets shine through.
[[nodiscard]] constexpr pelk::Color faded(float opacity) { return {opacity, opacity, opacity, opacity}; }

}  // namespace vandrel
