/*
 * Draws solid bodies on a slanted grid by sweeping a rounded rectangle through rings of different
 * size and painting the faces that look at the viewer. edgeOf() turns a plan into a loop of
 * points, loft() joins the loops of neighbouring rings into faces, and shade() tints them by the
 * way they face. Slabs and balls are profiles handed to loft(), while flat shapes and shadows use
 * the loop directly. Wall slants the pen's context instead. Nothing sorts by depth: what is
 * painted later covers what came before.
 */
#include "atelier/draw/Solid.h"

#include <cairo.h>

#include <cmath>

namespace atelier {

// The number and order of points depend on stepsPerCorner, not on grow, and loft() relies on this
// to join point k of two rings. Six steps give 28 points, nine give 40 plus 20 on the sides.
// Shrinking stops at the centre.
std::vector<EdgePoint> edgeOf(Plan plan, double grow, int stepsPerCorner) {
    const Point centre = plan.centre();
    const double halfWidth = std::max(0.0, plan.width() / 2 + grow),
                 halfDepth = std::max(0.0, plan.depth() / 2 + grow);
    const double radius = std::clamp(plan.radius + grow, 0.0, std::min(halfWidth, halfDepth));
    // Fine solids also split their straight sides, so that stripes can run over them.
    const int splits = stepsPerCorner >= 9 ? 6 : 1;

    std::vector<EdgePoint> edge;
    for (int corner = 0; corner < 4; ++corner) {
        const double signX = corner == 0 || corner == 3 ? 1 : -1, signY = corner < 2 ? 1 : -1;
        for (int i = 0; i <= stepsPerCorner; ++i) {
            const double angle = (corner + double(i) / stepsPerCorner) * pi / 2;
            edge.push_back({centre.x + signX * (halfWidth - radius) + radius * std::cos(angle),
                            centre.y + signY * (halfDepth - radius) + radius * std::sin(angle),
                            std::cos(angle), std::sin(angle)});
        }
        const EdgePoint end = edge.back();
        const double length = 2 * (corner % 2 ? halfDepth - radius : halfWidth - radius);
        for (int k = 1; k < splits; ++k) {
            // The side after a corner runs square to what the corner's end faces.
            edge.push_back({end.x - end.facingY * length * k / splits,
                            end.y + end.facingX * length * k / splits, end.facingX, end.facingY});
        }
    }
    return edge;
}

std::vector<Ring> rings(int count, const std::function<Ring(double t)>& at) {
    std::vector<Ring> profile;
    for (int i = 0; i <= count; ++i) profile.push_back(at(double(i) / count));
    return profile;
}

// An even count keeps the colours alternating where the loop closes. With 8, a share of 0.3 falls
// in stripe 2, the first colour, and 0.4 in stripe 3.
Coat stripes(Colour first, Colour second, int count) {
    return [=](double around, double) { return int(around * count) % 2 ? second : first; };
}

Coat tiles(Colour colour, int rows) {
    return [=](double, double up) { return int(up * rows) % 2 ? mix(colour, dark(colour), 0.22) : colour; };
}

// Light comes from low x and from above. A wall facing high x gets -0.95 - 0.12 = -1.07, one
// facing high y -0.24, and a level top 1, fully lit.
Colour shade(Colour colour, double facingX, double facingY, double facingUp) {
    const double light =
        std::clamp(facingUp - 0.95 * facingX - 0.12 * (facingY + 1) * (1 - std::abs(facingUp)), -1.25, 1.1);
    return light > 0 ? mix(colour, lit(colour), light) : mix(colour, dark(colour), -light);
}

namespace {

// A quarter of a loft's ring, seen from outside when its corners run against the clock on screen.
bool facesAway(const Points& corners) {
    // The cross product of the diagonals also works where a ring has shrunk to a point and the
    // face is a triangle. Faces with almost no area count as facing away.
    const Point across = corners[2] - corners[0], back = corners[3] - corners[1];
    return across.x * back.y - across.y * back.x > -0.01;
}

// Wide curves need more corners before they look round.
int fineness(Plan plan, int steps) { return std::max(steps, int(plan.radius * 14)); }

// How far around the edge the middle of each side lies, from 0 to 1, so that stripes are equally wide.
std::vector<double> sharesAround(const std::vector<EdgePoint>& edge) {
    std::vector<double> shares;
    double length = 0;
    for (size_t k = 0; k < edge.size(); ++k) {
        const EdgePoint& next = edge[(k + 1) % edge.size()];
        const double side = std::hypot(next.x - edge[k].x, next.y - edge[k].y);
        shares.push_back(length + side / 2);
        length += side;
    }
    for (double& share : shares) share /= length;
    return shares;
}

}  // namespace

void loft(Pen& pen, Plan plan, const std::vector<Ring>& profile, const Coat& coat, int steps, Top top) {
    steps = fineness(plan, steps);
    double pixel = 1, unused = 0;
    cairo_device_to_user_distance(pen.context(), &pixel, &unused);

    // Measured on the widest ring, because the end rings of a ball have no length to divide by.
    // Sharing it keeps stripes in the same columns in all bands.
    double widest = profile.front().grow;
    for (const Ring& ring : profile) widest = std::max(widest, ring.grow);
    const std::vector<double> around = sharesAround(edgeOf(plan, widest, steps));

    for (size_t i = 0; i + 1 < profile.size(); ++i) {
        const Ring low = profile[i], high = profile[i + 1];
        const double rise = high.z - low.z, swell = high.grow - low.grow, slope = std::hypot(rise, swell);
        // Two equal rings span no face, and the divisions by slope below need more than 0.
        if (slope < 1e-9) continue;
        const auto lower = edgeOf(plan, low.grow, steps), upper = edgeOf(plan, high.grow, steps);
        for (size_t k = 0; k < lower.size(); ++k) {
            const size_t next = (k + 1) % lower.size();
            const Points face{
                project(lower[k].x, lower[k].y, low.z), project(lower[next].x, lower[next].y, low.z),
                project(upper[next].x, upper[next].y, high.z), project(upper[k].x, upper[k].y, high.z)};
            if (facesAway(face)) continue;
            const double facingX = lower[k].facingX + lower[next].facingX;
            const double facingY = lower[k].facingY + lower[next].facingY;
            // Splits the facing into a level and an upward part: a rise of 3 and a swell of -4
            // give a slope of 5, so 0.6 sideways and 0.8 up.
            const double flatness = rise / slope / std::hypot(facingX, facingY);
            const Colour colour = shade(coat.at(around[k], (i + 0.5) / (profile.size() - 1)),
                                        facingX * flatness, facingY * flatness, -swell / slope);
            // Neighbours overlap by a pixel, or the ground would shine through their seams.
            pen.poly(face).fill(colour).stroke(colour, std::abs(pixel));
        }
    }
    if (top == Top::closed) {
        flat(pen, grown(plan, profile.back().grow), profile.back().z, steps).fill(lit(coat.at(0, 1)));
    }
}

void slab(Pen& pen, Plan plan, double bottom, double top, Colour colour) {
    loft(pen, plan, {{bottom, 0}, {top, 0}}, colour);
    const auto edge = edgeOf(grown(plan, -0.012), 0, fineness(plan, 6));
    Points rim;
    // The second half of the loop starts with the two corners at low y and the side between them,
    // so the light line follows that side.
    for (size_t k = edge.size() / 2; k < edge.size(); ++k) rim.push_back(project(edge[k].x, edge[k].y, top));
    pen.lines(rim).stroke(fade(mix(lit(colour), snow, 0.6), 0.8), 1.6);
}

void plump(Pen& pen, Plan plan, double bottom, double halfHeight, const Coat& coat) {
    // Half a circle: grow runs from -radius to 0 halfway and back, so a round plan closes to a
    // point. Nine steps per corner make edgeOf() split the straight sides.
    const auto profile = rings(18, [&](double t) {
        return Ring{bottom + halfHeight - halfHeight * std::cos(t * pi),
                    plan.radius * (std::sin(t * pi) - 1)};
    });
    loft(pen, plan, profile, coat, 9);
}

// Seen from above, a ball looks round when it is a little taller than wide in cells.
constexpr double roundness = 1.07;

void ball(Pen& pen, double x, double y, double bottom, double radius, const Coat& coat) {
    plump(pen, circle(x, y, radius), bottom, radius * roundness, coat);
}

void shinyBall(Pen& pen, double x, double y, double bottom, double radius, const Coat& coat) {
    ball(pen, x, y, bottom, radius, coat);
    const Point glint = project(x, y, bottom + radius * roundness * 1.35);
    pen.at(glint.x - radius * 48, glint.y, 1, -34,
           [&] { pen.oval(0, 0, radius * 24, radius * 13.4).fill(fade(snow, 0.65)); });
}

// Leaves the shape unpainted, so the caller has to choose the paint.
Pen& flat(Pen& pen, Plan plan, double z, int steps) {
    Points corners;
    for (const EdgePoint& point : edgeOf(plan, 0, fineness(plan, steps)))
        corners.push_back(project(point.x, point.y, z));
    return pen.poly(corners);
}

void castShadow(Pen& pen, Plan plan, double reach, double opacity, double z) {
    const Plan fallen{plan.x0, plan.y0, plan.x1 + reach, plan.y1, std::max(plan.radius, 0.1)};
    // Seven faint layers, from 0.14 outside the stretched plan to 0.10 inside it, add up towards
    // the middle, which makes the edge look soft.
    for (int i = 0; i < 7; ++i) flat(pen, grown(fallen, 0.14 - i * 0.04), z).fill(fade(ink, opacity * 0.186));
}

// turn counts quarter turns: at 0 u runs along x, at 1 along y, and v runs upwards. Until the
// destructor restores the context, whatever the pen draws is slanted, so walls must end in reverse
// order.
Wall::Wall(Pen& pen, double turn, double x, double y, double z) : _pen(pen), _turn(turn) {
    const Point origin = project(x, y, z);
    const double alongX = std::cos(turn * pi / 2), alongY = std::sin(turn * pi / 2);
    cairo_save(pen.context());
    cairo_translate(pen.context(), origin.x, origin.y);
    const cairo_matrix_t slant{
        (alongX + alongY) * cellWidth / 2, (alongX - alongY) * cellHeight / 2, 0, -heightOfOne, 0, 0};
    cairo_transform(pen.context(), &slant);
}

Wall::~Wall() { cairo_restore(_pen.context()); }

void Wall::oval(double u, double v, double radiusU, double radiusV, Colour colour) {
    _pen.oval(u, v, radiusU, radiusV).fill(tone(colour));
}

void Wall::rect(double u, double v, double width, double height, Colour colour, double radius) {
    _pen.rect(u, v, width, height, radius).fill(tone(colour));
}

// Leaves the arch unpainted, unlike oval() and rect(). The head is a half circle, so height must
// be at least width / 2: at 0.4 by 1 the sides end 0.8 above v.
Pen& Wall::arch(double u, double v, double width, double height) {
    _pen.moveTo({u, v}).lineTo({u + width, v}).lineTo({u + width, v + height - width / 2});
    const double pull = width / 2 * 0.5523;  // makes a Bézier curve a quarter circle
    const double middle = u + width / 2, shoulder = v + height - width / 2, head = v + height;
    return _pen.curveTo({u + width, shoulder + pull}, {middle + pull, head}, {middle, head})
        .curveTo({middle - pull, head}, {u, shoulder + pull}, {u, shoulder})
        .close();
}

}  // namespace atelier
