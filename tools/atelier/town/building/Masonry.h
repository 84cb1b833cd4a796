#pragma once

#include "atelier/town/building/Recipe.h"

#include <optional>
#include <vector>

namespace atelier {

inline constexpr double storeyHeight = 0.84;  // in cells
inline constexpr double plotHeight = 0.05;    // a building stands on a low paved plot

/// Something on a building that moves in the game. It is left out of the still picture.
struct MovingPart {
    enum class Kind { flag, smoke, glow, landmark } kind;
    Point place;  // in drawing units, y down, from the corner of the plot
    double size;
    Colour colour{};
};

/// A building while it is being drawn: its recipe, its level, and the pieces that all forms are built from.
/// Places are in cells, from the left corner of the plot.
class Masonry {
public:
    Masonry(Pen& pen, const BuildingRecipe& recipe, int level, std::vector<MovingPart>& moving);

    Pen& pen;
    const BuildingRecipe& recipe;
    const int level;
    const double cells;
    const int storeys;  // at this level
    const Colour trim;  // cornices and frames: dull, white, then golden

    [[nodiscard]] bool isCheerful() const { return level > 1; }
    [[nodiscard]] bool isSplendid() const { return level > 2; }

    struct Block {
        Plan plan;
        double z;
        int storeys;
        Colour wall;
        int doorAt = -1;  // which window of the left wall is a door instead
        bool isShopFloor = false;
        bool throwsShadow = true;  // not over an edge, where it would fall through the air
    };
    /// Walls with rows of windows; gives back the height of their top.
    double block(const Block& block);

    struct Tower {
        double x, y, radius;
        double z, top;
        Colour wall;
        RoofShape roof = RoofShape::dome;
        double roofHeight = 0.4;
        bool hasFlag = true;  // at the best level
    };
    /// A round tower with narrow windows and its own roof.
    void tower(const Tower& tower);
    /// A door in a round wall, where it looks down the screen at turn 0.5 and to the lower left at 0.
    void roundDoor(double turn, double x, double y, double radius);

    /// Puts the recipe's roof on, or another one; gives back the height of its top.
    double roof(Plan plan, double z, double height) {
        return roof(recipe.roof, plan, z, height, recipe.wall);
    }
    double roof(RoofShape shape, Plan plan, double z, double height, Colour wall);
    /// A ledge between storeys that one can stand on; gives back its height.
    double terrace(Plan plan, double z);

    /// What a shop hangs out: a round sign at first, awnings on both sides of its door later. The cut keeps
    /// the street corner free.
    void shopFront(Plan plan, double cut);
    /// Parasols along the street, except where they would hide the door.
    void tables();
    void landmark(double x, double y, double z, double size);
    /// A landmark on a wall, or on a tip: it throws no shadow.
    void sign(double x, double y, double z, double size);
    /// A pole with a waving flag in the colour of the awnings.
    void flag(double x, double y, double z, double height);
    void shrubs(double fromX, double toX, double y, double z, double size);
    /// Party lights along the edges that face the street.
    void partyLights(Plan plan, double z);
    void pool(Plan plan, double z);
    void parasol(double x, double y, double z, Colour cloth);
    void chimney(double x, double y, double z, double top);

private:
    void windowsOf(const Block& block, int storey, Side side);
    void shopWindows(Wall& wall, double edge, double length, bool hasDoor);

    std::vector<MovingPart>& _moving;
    std::optional<Point> _door;  // its foot, from the left corner of the plot
};

}  // namespace atelier
