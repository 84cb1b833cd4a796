#pragma once

#include <nlohmann/json_fwd.hpp>

#include <string>
#include <vector>

namespace atelier {

/// A place of the city: x runs to the lower right, y to the upper right.
struct Cell {
    int x, y;

    friend auto operator<=>(const Cell&, const Cell&) = default;
};

/// What the ground is, from the lowest to what lies on top: the higher one rounds its corners over the lower.
enum class Ground {
    nothing,
    water,
    beach,
    pierAlongX,
    pierAlongY,
    street,
    crossing,
    unmarkedCrossing,  // so close to another one that a second row of stripes would be too much
    streetEnd,
    pavement,
    grass,
    path,
    plaza,
    flowers,
    pond
};

/// The number by which the game knows what may stand, walk and drive on a cell.
[[nodiscard]] int codeOf(Ground ground);
[[nodiscard]] bool isStreet(Ground ground);

/// The ground of the whole map, laid out by the recipe art/map/town.json.
///
/// Streets are two cells wide and named by the cell that a parade's head stands on: a street along y at 4
/// covers x 3 and 4, one along x at 187 covers y 187 and 188. Areas lie on the land between them, later ones
/// on top.
class TownPlan {
public:
    explicit TownPlan(const nlohmann::json& recipe);

    /// Cells are counted so that the map's middle is the middle of the town.
    [[nodiscard]] int size() const { return _size; }
    [[nodiscard]] Cell first() const { return {-_size / 2, _size / 2}; }
    /// Nothing outside the map.
    [[nodiscard]] Ground at(Cell cell) const;

private:
    struct Span {
        Cell from, to;  // both belong to it
    };
    struct Street {
        bool alongX;
        Span span;
    };

    void lay(Ground ground, Span span);
    void layStreets(const std::vector<Street>& streets);
    [[nodiscard]] bool followsCrossing(Cell cell) const;
    /// A street that reaches the shore goes on as a landing stage.
    void layPier(const Street& street);
    void layPavement();
    [[nodiscard]] static Span readSpan(const nlohmann::json& row);

    int _size;
    std::vector<Ground> _cells;
};

}  // namespace atelier
