/*
 * Builds the town's grid of grounds from a recipe, in layers where later ones cover earlier ones:
 * water, beach, grass, streets with crossings and ends, piers, pavement and finally the named
 * areas. Each step reads what the steps before it left in the cells, so their order is part of the
 * result. Reading and writing go through at and lay, which treat cells beyond the grid as nothing
 * and leave them alone.
 */
#include "atelier/map/TownPlan.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <map>
#include <stdexcept>

namespace atelier {
namespace {

// Just the grounds that a recipe may name as areas; streets, crossings, piers and pavement are
// worked out from the street list.
const std::map<std::string, Ground> areas = {
    {"beach", Ground::beach}, {"grass", Ground::grass},     {"path", Ground::path},
    {"plaza", Ground::plaza}, {"flowers", Ground::flowers}, {"pond", Ground::pond},
};

}  // namespace

// The placement grid has one picture for each code from 1 up, and of the codes given here it
// lights just 1. Grounds that look different may share a code.
int codeOf(Ground ground) {
    switch (ground) {
        case Ground::nothing:
            return 0;
        case Ground::pavement:
        case Ground::grass:
        case Ground::path:
        case Ground::plaza:
            return 1;
        case Ground::street:
            return 3;
        case Ground::crossing:
        case Ground::unmarkedCrossing:
            return 6;
        case Ground::water:
        case Ground::beach:
        case Ground::pierAlongX:
        case Ground::pierAlongY:
        case Ground::flowers:
        case Ground::pond:
            return 7;
        case Ground::streetEnd:
            return 8;
    }
    // Reached only by a value that is none of the cases above; without a default, compilers can
    // warn about a ground that was forgotten.
    return 0;
}

// Crossings and ends still count as street, so later steps find a street whole after parts of it
// have been relabelled.
bool isStreet(Ground ground) {
    return ground == Ground::street || ground == Ground::crossing || ground == Ground::unmarkedCrossing ||
           ground == Ground::streetEnd;
}

TownPlan::TownPlan(const nlohmann::json& recipe)
    : _size(recipe.at("size")), _cells(static_cast<size_t>(_size) * _size, Ground::water) {
    // All beaches come before all grass. If land covers x 0 to 9 and its neighbour 10 to 19, the
    // neighbour's beach reaches back to 8, and the grass pass takes 8 and 9 back.
    for (const auto& land : recipe.at("land")) {
        const Span inside = readSpan(land);
        lay(Ground::beach, {{inside.from.x - 2, inside.from.y - 2}, {inside.to.x + 2, inside.to.y + 2}});
    }
    for (const auto& land : recipe.at("land")) lay(Ground::grass, readSpan(land));

    std::vector<Street> streets;
    for (const auto& row : recipe.at("streets")) {
        const bool alongX = row.at("along") == "x";
        const int at = row.at("at"), from = row.at("from"), to = row.at("to");
        // A street is two cells wide, with both ends included: "at" 10 along x covers y 10 and 11,
        // while "at" 5 along y covers x 4 and 5.
        streets.push_back({alongX, alongX ? Span{{from, at}, {to, at + 1}} : Span{{at - 1, from}, {at, to}}});
    }
    // Street ends are found by the beach beside them, which the piers then cover, so the streets
    // have to be finished first.
    layStreets(streets);
    for (const Street& street : streets) layPier(street);
    layPavement();

    // Areas come last and replace whatever lies there, streets included; where two overlap, the
    // later one in the recipe wins.
    for (const auto& area : recipe.at("areas")) {
        const std::string kind = area.at("kind");
        if (!areas.contains(kind)) throw std::runtime_error("no such ground: " + kind);
        lay(areas.at(kind), readSpan(area));
    }
}

// Both corners belong to the span, and "from" has to be the lower one in x and y, or lay covers
// nothing.
TownPlan::Span TownPlan::readSpan(const nlohmann::json& row) {
    const auto from = row.at("from").get<std::array<int, 2>>(), to = row.at("to").get<std::array<int, 2>>();
    return {{from[0], from[1]}, {to[0], to[1]}};
}

// Any cell may be asked for, so callers can look at neighbours without checking the edge.
Ground TownPlan::at(Cell cell) const {
    const int column = cell.x - first().x, row = cell.y - first().y;
    if (column < 0 || row < 0 || column >= _size || row >= _size) return Ground::nothing;
    return _cells[static_cast<size_t>(row) * _size + column];
}

void TownPlan::lay(Ground ground, Span span) {
    for (int y = span.from.y; y <= span.to.y; ++y) {
        for (int x = span.from.x; x <= span.to.x; ++x) {
            // Clips the span to the grid, which lets beaches and piers run over the edge.
            if (at({x, y}) == Ground::nothing) continue;
            _cells[static_cast<size_t>(y - first().y) * _size + (x - first().x)] = ground;
        }
    }
}

void TownPlan::layStreets(const std::vector<Street>& streets) {
    for (const Street& street : streets) {
        for (int y = street.span.from.y; y <= street.span.to.y; ++y) {
            for (int x = street.span.from.x; x <= street.span.to.x; ++x) {
                // Only grass turns into street, so a span that is too long stops at the edge of
                // the land.
                if (at({x, y}) == Ground::grass) lay(Ground::street, {{x, y}, {x, y}});
            }
        }
    }

    // People cross where streets meet: on the first cells of each arm.
    for (const Street& a : streets) {
        for (const Street& b : streets) {
            if (!a.alongX || b.alongX) continue;
            // The junction covers x - 1 to x and y to y + 1. Streets at 10 along x and at 5 along
            // y give x = 5 and y = 10, so the arms below start at y 12, y 9, x 6 and x 3.
            const int x = b.span.to.x, y = a.span.from.y;
            if (x < a.span.from.x || x - 1 > a.span.to.x || y + 1 < b.span.from.y || y > b.span.to.y)
                continue;
            const Span arms[] = {{{x - 1, y + 2}, {x, y + 2}},
                                 {{x - 1, y - 1}, {x, y - 1}},
                                 {{x + 1, y}, {x + 1, y + 1}},
                                 {{x - 2, y}, {x - 2, y + 1}}};
            for (const Span& arm : arms) {
                // Both cells have to be street, so a T-junction gets no crossing on its closed
                // side.
                if (isStreet(at(arm.from)) && isStreet(at(arm.to))) lay(Ground::crossing, arm);
            }
        }
    }
    // Where junctions are close together, crossings would crowd: with one at x 6 and the next at x
    // 8, the second loses its stripes. Those on opposite sides of one junction are three cells
    // apart and both keep theirs.
    for (int y = first().y; y < first().y + _size; ++y) {
        for (int x = first().x; x < first().x + _size; ++x) {
            if (at({x, y}) == Ground::crossing && followsCrossing({x, y}))
                lay(Ground::unmarkedCrossing, {{x, y}, {x, y}});
        }
    }
    // Where a street runs out to the shore, cars drive off and fade.
    for (const Street& street : streets) {
        for (int y = street.span.from.y; y <= street.span.to.y; ++y) {
            for (int x = street.span.from.x; x <= street.span.to.x; ++x) {
                // Only the street's own direction counts, so a street that runs beside the beach
                // does not end all along it.
                const Cell before = street.alongX ? Cell{x - 1, y} : Cell{x, y - 1};
                const Cell behind = street.alongX ? Cell{x + 1, y} : Cell{x, y + 1};
                const bool endsHere = at(before) == Ground::beach || at(behind) == Ground::beach;
                if (isStreet(at({x, y})) && endsHere) lay(Ground::streetEnd, {{x, y}, {x, y}});
            }
        }
    }
}

// Stripes lie side by side across a street, so the street runs where the next cell has none.
bool TownPlan::followsCrossing(Cell cell) const {
    const auto isCrossing = [&](int dx, int dy) {
        const Ground ground = at({cell.x + dx, cell.y + dy});
        // Unmarked ones count too, so the answer does not depend on which cells were relabelled
        // first, and in a close chain just the first keeps its stripes.
        return ground == Ground::crossing || ground == Ground::unmarkedCrossing;
    };
    const bool runsAlongX = isStreet(at({cell.x - 1, cell.y})) && isStreet(at({cell.x + 1, cell.y}));
    return runsAlongX ? isCrossing(-1, 0) || isCrossing(-2, 0) : isCrossing(0, -1) || isCrossing(0, -2);
}

void TownPlan::layPier(const Street& street) {
    // The beach is two cells wide, so a pier of six usually reaches four cells out over the water.
    constexpr int length = 6;
    const Cell lane = street.alongX ? Cell{0, 1} : Cell{1, 0},
               ahead = street.alongX ? Cell{1, 0} : Cell{0, 1};
    const auto [from, to] = street.span;
    // Walks along one lane only; the pier's span adds the second.
    for (Cell cell = from; cell.x <= to.x && cell.y <= to.y; cell = {cell.x + ahead.x, cell.y + ahead.y}) {
        if (!isStreet(at(cell))) continue;
        for (const int way : {-1, 1}) {
            const auto beyond = [&](int steps) {
                return Cell{cell.x + way * steps * ahead.x, cell.y + way * steps * ahead.y};
            };
            if (at(beyond(1)) != Ground::beach) continue;
            const Cell near = beyond(1), far = beyond(length);
            // Going backwards, the far end has the smaller coordinate, and lay needs the lower
            // corner first. From a street that starts at x 0, the pier covers x -6 to -1.
            lay(street.alongX ? Ground::pierAlongX : Ground::pierAlongY,
                {{std::min(near.x, far.x), std::min(near.y, far.y)},
                 {std::max(near.x, far.x) + lane.x, std::max(near.y, far.y) + lane.y}});
        }
    }
}

// Gives each street a rim one cell wide, corners included. Only grass is replaced, so beaches and
// piers keep their ground, and new pavement never counts as street, so the rim cannot grow during
// the pass.
void TownPlan::layPavement() {
    const auto touchesStreet = [&](Cell cell) {
        for (int dy = -1; dy <= 1; ++dy) {
            for (int dx = -1; dx <= 1; ++dx) {
                if (isStreet(at({cell.x + dx, cell.y + dy}))) return true;
            }
        }
        return false;
    };
    for (int y = first().y; y < first().y + _size; ++y) {
        for (int x = first().x; x < first().x + _size; ++x) {
            if (at({x, y}) == Ground::grass && touchesStreet({x, y})) lay(Ground::pavement, {{x, y}, {x, y}});
        }
    }
}

}  // namespace atelier
