#pragma once

#include "atelier/stories/light.h"

namespace atelier::stories {

// Where stories happen. Everything fills the whole width; `ground` is where the people's feet may begin.

// --- the town
enum class Gable { pointed, flattened, domed, spire, level };
struct House {
    double x, width;  // from its left corner
    int floors;
    Colour wall, roof;
    Gable gable;
};
/// Far houses fade into the haze: 0 is near, 1 gone.
void drawHouse(Brush& brush, const House& house, double base, const Light& light, double far, unsigned seed);
void drawHouses(Brush& brush, const Light& light, double base, double houseWidth, double far, unsigned seed);
enum class Kerb { none, road };
/// Flagstones; the road begins `depth` below them.
void drawPavement(Brush& brush, double ground, Kerb kerb = Kerb::none, double depth = 0);
/// Sky, houses and pavement: the place of most stories.
void drawStreet(Brush& brush, const Light& light, double ground, double houseWidth, unsigned seed);

// --- the country
/// A slope below its ridge.
void drawHill(Brush& brush, const std::vector<Spot>& ridge, Colour colour);
void drawPark(Brush& brush, const Light& light, double ground);
void drawWater(Brush& brush, double y);
void drawTree(Brush& brush, double x, double y, double scale, Colour leaves = leaf, unsigned seed = 3);
void drawHedge(Brush& brush, const Shape& shape, Colour colour);

// --- walls and rooms
enum class Bricks { none, some };
void drawWall(Brush& brush, Colour colour, Bricks bricks = Bricks::none);
/// A window or a door to look into or out of.
void drawOpening(Brush& brush, const Shape& shape, Colour top, Colour foot, const Brush::Drawing& inside);
/// A market tent from inside.
void drawTent(Brush& brush, Colour first, Colour second, double ground);
/// Columns and a chequered floor.
void drawHall(Brush& brush, Colour wall);
/// The edges of a stage.
void drawCurtains(Brush& brush);

}  // namespace atelier::stories
