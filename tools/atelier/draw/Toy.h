#pragma once

#include "atelier/draw/Person.h"

#include <nlohmann/json_fwd.hpp>

namespace atelier {

/// Where a toy drives to: the front shows when it comes to the lower left, the back when it leaves to the
/// upper left.
enum class View { front, back };

/// Draws what a recipe lists: simple solids, boards and people, in places told along, aside and up.
///
/// Places are in cells: the first number runs forwards, the second to the toy's right, the third up. The
/// nearer part covers the farther one; "near" moves a part forwards in that order without moving it. Every
/// part has one shape, named by its key:
///
///     {"box": [f0, s0, z0, f1, s1, z1], "round": 0.1, "taper": 0.05}    {"ball": [f, s, z, radius]}
///     {"egg": [f0, s0, f1, s1, z, halfHeight]}                          {"drum": [f, s, z, radius, height],
///     "top": radius}
///     {"cone": [f, s, z, radius, height]}                               {"turned": [f, s, z], "profile":
///     [[radius, z], ...]}
///     {"tube": [[f, s, z], ...], "width": units}                        {"rainbow": [f, s, z, radius]}
///     {"wheel": [f, s, radius]}                                         {"board": [f, s, z, size], "shape":
///     "heart"}
///     {"eyes": [f, s, z, apart, size]}                                  {"dot": [f, s, z, radius]}
///     {"flower": [f, s, z, size]}                                       {"balloons": [f, s, z, count]}
///     {"flag": [f, s, z, height]}                                       {"person": [f, s, z, size], "arms":
///     "up"}
///
/// "seen" keeps a part to one view, "front" or "back"; "open" leaves the top off a box, for belts around
/// another one. "colour" paints it; "stripes" or "bands" add a second colour around or up it; "both" repeats
/// it on the other side; "copies" repeats it at further places.
void drawToy(Pen& pen, const nlohmann::json& parts, View view);

/// Clothes as a recipe lists them: colours and kinds of hat, shirt, pants and hair.
[[nodiscard]] Outfit readOutfit(const nlohmann::json& recipe, Outfit outfit = {});

/// A wagon with a draped skirt, two cells long; its deck lies at this height.
inline constexpr double kDeck = 0.57;
void drawWagon(Pen& pen, Colour skirt, Colour swags, View view);
/// Party lights around its rim.
void drawWagonLights(Pen& pen, View view);

/// The place of a point of a toy in the drawing.
[[nodiscard]] Point placeOf(double forward, double aside, double up, View view);
/// Grows towards the one who looks.
[[nodiscard]] double nearness(double forward, double aside, View view);

void drawBalloons(Pen& pen, Point foot, int count, double radius);

}  // namespace atelier
