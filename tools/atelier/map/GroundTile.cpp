#include "atelier/map/GroundTile.h"

#include "atelier/draw/City.h"
#include "atelier/draw/Palette.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>

namespace atelier {
namespace {

// Neighbours share one unit of the picture, or the background shines through their seams.
constexpr double overlap = 0.012;

constexpr Colour pavementColour = mix(sand, cream, 0.25), kerbColour = mix(cream, snow, 0.5);

/// For as long as this lives, the pen draws on the ground: one unit is one cell.
class OnGround {
public:
    explicit OnGround(Pen& pen) : _pen(pen) {
        cairo_save(pen.context());
        const Point x = project(1, 0), y = project(0, 1);
        const cairo_matrix_t slant{x.x, x.y, y.x, y.y, 0, 0};
        cairo_transform(pen.context(), &slant);
    }
    ~OnGround() { cairo_restore(_pen.context()); }
    OnGround(const OnGround&) = delete;
    OnGround& operator=(const OnGround&) = delete;

private:
    Pen& _pen;
};

int heightOf(Ground ground) {
    return isStreet(ground) ? static_cast<int>(Ground::street) : static_cast<int>(ground);
}

double roundnessOf(Ground ground) {
    switch (ground) {
        case Ground::beach:
            return 0.9;
        case Ground::pond:
            return 0.7;
        case Ground::pavement:
            return 0.45;
        case Ground::plaza:
        case Ground::pierAlongX:
        case Ground::pierAlongY:
            return 0;
        default:
            return 0.3;
    }
}

Ground neighbour(const GroundTile& tile, int dx, int dy) {
    return tile.around[static_cast<size_t>((dy + 1) * 3 + dx + 1)];
}

// The sides of a cell in the order of its outline: front (y 0), right (x 1), back (y 1), left (x 0).
constexpr Cell sides[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
constexpr Point corners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};  // where each side begins

/// The edge of a tile: over lower ground it is an edge to be seen, with round corners; else it runs on.
class TileOutline {
public:
    explicit TileOutline(const GroundTile& tile) : _radius(roundnessOf(tile.around[4])) {
        for (int i = 0; i < 4; ++i) {
            const Ground beside = neighbour(tile, sides[i].x, sides[i].y);
            _isOpen[i] = heightOf(beside) < heightOf(tile.around[4]) && beside != Ground::nothing;
            if (_isOpen[i]) _below = beside;
        }
    }
    [[nodiscard]] bool isOpen(int side) const { return _isOpen[side & 3]; }
    [[nodiscard]] bool hasRoundCorner() const {
        return _radius > 0 && ((isOpen(0) && isOpen(1)) || (isOpen(1) && isOpen(2)) ||
                               (isOpen(2) && isOpen(3)) || (isOpen(3) && isOpen(0)));
    }
    [[nodiscard]] Ground below() const { return _below; }

    /// The whole shape of the ground on this cell.
    Pen& shape(Pen& pen) const {
        for (int side = 0; side < 4; ++side) {
            if (isRound(side)) {
                turn(pen, side, side == 0);
            } else {
                const Point corner = outerCorner(side);
                side == 0 ? pen.moveTo(corner) : pen.lineTo(corner);
            }
        }
        return pen.close();
    }
    /// Only the edges that are seen.
    void strokeEdges(Pen& pen, Colour colour, double width) const {
        for (int side = 0; side < 4; ++side) {
            if (!isOpen(side)) continue;
            const Point along{corners[(side + 1) & 3].x - corners[side].x,
                              corners[(side + 1) & 3].y - corners[side].y};
            const double start = isRound(side) ? _radius : -overlap,
                         end = isRound(side + 1) ? 1 - _radius : 1 + overlap;
            pen.lines({corners[side] + along * start, corners[side] + along * end}).stroke(colour, width);
            if (isRound(side)) turn(pen, side, true).stroke(colour, width);
        }
    }

private:
    [[nodiscard]] bool isRound(int corner) const {
        return _radius > 0 && isOpen(corner + 3) && isOpen(corner);
    }
    [[nodiscard]] Point outerCorner(int corner) const {
        const Point c = corners[corner & 3];
        return {c.x + (c.x > 0.5 ? overlap : -overlap), c.y + (c.y > 0.5 ? overlap : -overlap)};
    }
    Pen& turn(Pen& pen, int corner, bool begins) const {
        const Point c = corners[corner & 3], before = corners[(corner + 3) & 3],
                    after = corners[(corner + 1) & 3];
        const Point in = c + (before - c) * _radius, out = c + (after - c) * _radius;
        begins ? pen.moveTo(in) : pen.lineTo(in);
        return pen.curveTo(in + (c - in) * 0.55, out + (c - out) * 0.55, out);
    }

    double _radius;
    std::array<bool, 4> _isOpen{};
    Ground _below = Ground::grass;
};

void fillWhole(Pen& pen, Colour colour) {
    pen.rect(-overlap, -overlap, 1 + 2 * overlap, 1 + 2 * overlap).fill(colour);
}

void drawGrass(Pen& pen, int variety) {
    fillWhole(pen, variety % 2 ? mix(grass, leaf, 0.07) : grass);
    const unsigned seed = static_cast<unsigned>(variety) * 7 + 3;
    if (variety < 2) return;
    for (unsigned i = 0; i < 3; ++i) {
        const double x = 0.2 + 0.6 * scatter(seed + i), y = 0.2 + 0.6 * scatter(seed + i + 40);
        if (variety < 6) {
            for (const double lean : {-0.05, 0.0, 0.05}) {
                pen.lines({{x, y}, {x - 0.06 + lean, y + 0.06 + lean}}).stroke(fade(leaf, 0.6), 0.022);
            }
        } else {
            pen.disc(x, y, 0.035).fill(i % 2 ? snow : pink);
            pen.disc(x, y, 0.014).fill(sun);
        }
    }
}

void drawPaving(Pen& pen, Colour colour, Colour joint, int stones) {
    fillWhole(pen, colour);
    for (int i = 0; i < stones; ++i) {
        const double at = static_cast<double>(i) / stones;
        pen.rect(at, 0, 0.02, 1).fill(joint);
        pen.rect(0, at, 1, 0.02).fill(joint);
    }
}

void drawPlaza(Pen& pen) {
    fillWhole(pen, mix(peach, cream, 0.62));
    pen.rect(0, 0, 0.5, 0.5).rect(0.5, 0.5, 0.5, 0.5).fill(mix(peach, cream, 0.4));
}

/// Lines of the street, seen from which of its sides is a kerb.
void drawStreet(Pen& pen, const GroundTile& tile) {
    fillWhole(pen, road);
    const auto isRoad = [&](int dx, int dy) { return isStreet(neighbour(tile, dx, dy)); };
    for (const bool alongY : {false, true}) {
        const auto side = [&](int away) { return alongY ? isRoad(away, 0) : isRoad(0, away); };
        if (side(-1) == side(1)) continue;
        const double middle = side(1) ? 1 : 0;  // where the two lanes meet
        const auto bar = [&](double across, double along, double width, double length, Colour colour) {
            alongY ? pen.rect(across, along, width, length).fill(colour)
                   : pen.rect(along, across, length, width).fill(colour);
        };
        const auto next = [&](int step) {
            return alongY ? neighbour(tile, 0, step) : neighbour(tile, step, 0);
        };
        if (tile.around[4] == Ground::crossing) {
            for (int i = 0; i < 3; ++i) bar(0.09 + i * 0.33, 0.12, 0.17, 0.76, fade(snow, 0.95));
            continue;
        }
        for (const int step : {-1, 1}) {  // the last line before the planks
            if (next(step) == (alongY ? Ground::pierAlongY : Ground::pierAlongX))
                bar(0.04, step < 0 ? 0.08 : 0.8, 0.92, 0.12, fade(snow, 0.95));
        }
        if (next(-1) == Ground::street && next(1) == Ground::street)
            bar(middle == 0 ? -overlap : 0.97, 0.2, 0.03 + overlap, 0.6, fade(snow, 0.8));
    }
}

void drawFlowers(Pen& pen) {
    fillWhole(pen, mix(leaf, lime, 0.25));
    for (int i = 0; i < 5; ++i) {
        for (int k = 0; k < 5; ++k) {
            const Colour bloom = i % 2 ? (k % 2 ? magenta : pink) : (k % 2 ? sun : snow);
            pen.disc(0.1 + i * 0.2, 0.1 + k * 0.2, 0.065).fill(bloom);
            pen.disc(0.1 + i * 0.2, 0.1 + k * 0.2, 0.025).fill(mix(sun, tangerine, 0.5));
        }
    }
}

void drawWater(Pen& pen, int variety, Colour colour) {
    fillWhole(pen, colour);
    if (variety % 3) return;
    const double x = 0.25 + 0.1 * (variety % 4), y = 0.3;
    pen.curve({x, y}, {x + 0.12, y + 0.02}, {x + 0.1, y + 0.18}, {x + 0.26, y + 0.24})
        .stroke(fade(snow, 0.55), 0.03);
}

/// Planks lie across the way that a pier leads.
void drawPier(Pen& pen, bool leadsAlongY) {
    constexpr Colour plank = mix(wood, sand, 0.5);
    fillWhole(pen, plank);
    for (int i = 0; i < 4; ++i) {
        const double at = i * 0.25;
        const Colour tone = i % 2 ? mix(plank, lit(plank), 0.5) : plank;
        leadsAlongY ? pen.rect(-overlap, at, 1 + 2 * overlap, 0.25).fill(tone)
                    : pen.rect(at, -overlap, 0.25, 1 + 2 * overlap).fill(tone);
        leadsAlongY ? pen.rect(-overlap, at, 1 + 2 * overlap, 0.03).fill(fade(outlineOf(wood), 0.4))
                    : pen.rect(at, -overlap, 0.03, 1 + 2 * overlap).fill(fade(outlineOf(wood), 0.4));
    }
}

void drawSurface(Pen& pen, Ground ground, const GroundTile& tile) {
    switch (ground) {
        case Ground::nothing:
            return;
        case Ground::water:
            return drawWater(pen, tile.variety, mix(sky, teal, 0.2));
        case Ground::pond:
            return drawWater(pen, tile.variety + 3, sky);
        case Ground::beach:
            return fillWhole(pen, mix(sand, cream, 0.55));
        case Ground::pierAlongX:
        case Ground::pierAlongY:
            return drawPier(pen, ground == Ground::pierAlongY);
        case Ground::street:
        case Ground::crossing:
        case Ground::unmarkedCrossing:
        case Ground::streetEnd:
            return drawStreet(pen, tile);
        case Ground::pavement:
            return drawPaving(pen, pavementColour, fade(wood, 0.16), 2);
        case Ground::path:
            return fillWhole(pen, mix(cream, sand, 0.35));
        case Ground::plaza:
            return drawPlaza(pen);
        case Ground::grass:
            return drawGrass(pen, tile.variety);
        case Ground::flowers:
            return drawFlowers(pen);
    }
}

void drawEdges(Pen& pen, const TileOutline& outline, Ground ground) {
    switch (ground) {
        case Ground::pavement:
            outline.strokeEdges(pen, outlineOf(road), 0.07);
            outline.strokeEdges(pen, kerbColour, 0.22);
            outline.strokeEdges(pen, mix(road, outlineOf(road), 0.5), 0.05);
            return;
        case Ground::beach:
            return outline.strokeEdges(pen, fade(snow, 0.9), 0.16);
        case Ground::pierAlongX:
        case Ground::pierAlongY:
            outline.strokeEdges(pen, outlineOf(wood), 0.26);
            return outline.strokeEdges(pen, mix(wood, sand, 0.2), 0.17);
        case Ground::pond:
            outline.strokeEdges(pen, kerbColour, 0.28);
            return outline.strokeEdges(pen, outlineOf(grass), 0.05);
        case Ground::flowers:
            return outline.strokeEdges(pen, snow, 0.14);
        case Ground::grass:
            return outline.strokeEdges(pen, mix(grass, outlineOf(grass), 0.3), 0.08);
        case Ground::path:
        case Ground::plaza:
            return outline.strokeEdges(pen, fade(wood, 0.35), 0.06);
        default:
            return;
    }
}

}  // namespace

GroundTile tileAt(const TownPlan& plan, Cell cell) {
    GroundTile tile{};
    size_t i = 0;
    for (int dy = -1; dy <= 1; ++dy) {
        for (int dx = -1; dx <= 1; ++dx) tile.around[i++] = plan.at({cell.x + dx, cell.y + dy});
    }
    const Ground own = tile.around[4];
    const bool isPlain =
        std::all_of(tile.around.begin(), tile.around.end(), [&](Ground g) { return g == own; });
    const int chequer = (cell.x + cell.y) & 1;
    tile.variety = own == Ground::grass ? chequer : 0;
    if (isPlain && (own == Ground::grass || own == Ground::water || own == Ground::pond)) {
        const int dice = static_cast<int>(scatter(static_cast<unsigned>(cell.x * 733 + cell.y * 31)) * 24);
        if (dice < 8) tile.variety = dice / 2 * 2 + chequer;
    }
    // Corners matter only to what is drawn in them; dropping the rest lets more cells share a picture.
    for (const size_t corner : {0, 2, 6, 8}) tile.around[corner] = own;
    return tile;
}

void drawTile(Pen& pen, const GroundTile& tile) {
    const OnGround slant(pen);
    const Ground own = tile.around[4];
    const TileOutline outline(tile);
    if (outline.hasRoundCorner()) drawSurface(pen, outline.below(), {{}, 0});
    outline.shape(pen).inside([&] {
        drawSurface(pen, own, tile);
        drawEdges(pen, outline, own);
    });
}

void drawGround(Pen& pen, const TownPlan& plan, Cell middle, double width, double height) {
    const Cell first = plan.first();
    for (int y = first.y + plan.size() - 1; y >= first.y; --y) {
        for (int x = first.x; x < first.x + plan.size(); ++x) {
            const Point place = project(x - middle.x, y - middle.y);
            const bool isInSight =
                std::abs(place.x) < width / 2 + cellWidth && std::abs(place.y) < height / 2 + cellHeight;
            if (isInSight) pen.at(place, [&] { drawTile(pen, tileAt(plan, {x, y})); });
        }
    }
}

}  // namespace atelier
