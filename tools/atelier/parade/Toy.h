#pragma once

#include "atelier/people/Passer.h"

#include <nlohmann/json_fwd.hpp>

namespace atelier {

/// Where a toy drives to: the front shows when it comes to the lower left, the back when it leaves to the
/// upper left.
enum class View { front, back };

/// Draws what a recipe lists: simple solids, boards and people, told in art/parade/README.md. Places are in
/// cells, counted forwards, to the toy's right and up; the nearer part covers the farther one.
void drawToy(Pen& pen, const nlohmann::json& parts, View view);

/// Clothes as a recipe lists them: colours, and the numbers of the parts that the player's figure wears.
[[nodiscard]] people::Figure readOutfit(const nlohmann::json& recipe, people::Figure outfit);

/// A wagon with a draped skirt, two cells long; its deck lies at this height.
inline constexpr double deckHeight = 0.57;
void drawWagon(Pen& pen, Colour skirt, Colour swags, View view);
/// Lies on the road, so it belongs under the wagon's outline.
void drawWagonShadow(Pen& pen, View view);
/// Party lights around its rim.
void drawWagonLights(Pen& pen, View view);

/// The place of a point of a toy in the drawing.
[[nodiscard]] Point placeOf(double forward, double aside, double up, View view);
/// Grows towards the one who looks.
[[nodiscard]] double nearness(double forward, double aside, View view);

void drawBalloons(Pen& pen, Point foot, int count, double radius);

}  // namespace atelier
