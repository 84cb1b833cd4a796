/*
 * Turns a few spots into outlines of many short steps. addPiece() draws the curve between two
 * spots, smooth() joins such pieces into a ring and path() into an open line. Hearts and mirrored
 * halves go through smooth(), tubes and parts of limbs through path(), while ovals, boxes, clouds
 * and stars are worked out point by point.
 */
#include "atelier/people/Shape.h"

#include <algorithm>
#include <cmath>

namespace atelier::people {

namespace {

constexpr int stepsBetweenSpots = 10;

double lengthOf(Spot way) { return std::hypot(way.x, way.y); }

// The direction of the line at a spot, as long as the piece that it is needed for.
Spot slopeAt(Spot before, Spot here, Spot after, Spot piece) {
    // At a corner the slope follows this piece alone and ignores the neighbour, so the two pieces
    // that meet there keep their own directions and the line breaks.
    if (here.isCorner) return piece * 0.7;
    const Spot way = after - before;
    const double length = lengthOf(way);
    // Neighbours in the same place give no direction, and dividing by their distance of 0 must not
    // happen.
    return length > 0 ? way * (lengthOf(piece) / length) : Spot{0, 0};
}

void addPiece(Shape& shape, Spot before, Spot from, Spot to, Spot after) {
    const Spot out = slopeAt(before, from, to, to - from), in = slopeAt(from, to, after, to - from);
    // A cubic Hermite curve. Halfway, both ends weigh 0.5 and the slopes 0.125 and -0.125. The end
    // itself is left out, because the next piece begins with it.
    for (int i = 0; i < stepsBetweenSpots; ++i) {
        const double t = i / double(stepsBetweenSpots), u = t * t, w = u * t;
        shape.push_back(from * (2 * w - 3 * u + 1) + out * (w - 2 * u + t) + to * (3 * u - 2 * w) +
                        in * (w - u));
    }
}

}  // namespace

Shape smooth(const std::vector<Spot>& spots) {
    Shape shape;
    const size_t count = spots.size();
    for (size_t i = 0; i < count; ++i) {
        // Adding count before taking 1 away keeps the unsigned index from wrapping below 0 at the
        // first spot.
        addPiece(shape, spots[(i + count - 1) % count], spots[i], spots[(i + 1) % count],
                 spots[(i + 2) % count]);
    }
    return shape;
}

Shape path(const std::vector<Spot>& spots) {
    Shape shape;
    // Needs at least one spot, as size() - 1 would wrap on an empty list. Three spots give 21
    // points: two pieces of ten and the last spot.
    const size_t last = spots.size() - 1;
    for (size_t i = 0; i < last; ++i) {
        addPiece(shape, spots[i > 0 ? i - 1 : 0], spots[i], spots[i + 1], spots[std::min(i + 2, last)]);
    }
    shape.push_back(spots.back());
    return shape;
}

Shape mirrored(std::vector<Spot> half) {
    for (size_t i = half.size(); i-- > 0;) {
        // Copied first, because push_back may move the list in memory. Spots on the middle axis
        // are not doubled: (0, 0), (5, 2), (0, 4) gains only (-5, 2).
        const Spot spot = half[i];
        if (std::abs(spot.x) > 0.01) half.push_back({-spot.x, spot.y, spot.isCorner});
    }
    return smooth(half);
}

Shape oval(double x, double y, double radiusX, double radiusY) {
    Shape shape;
    for (int i = 0; i < 48; ++i) {
        shape.push_back({x + radiusX * std::cos(i * pi / 24), y + radiusY * std::sin(i * pi / 24)});
    }
    return shape;
}

Shape box(double x, double y, double width, double height, double radius) {
    if (radius <= 0) return {{x, y}, {x + width, y}, {x + width, y + height}, {x, y + height}};
    Shape shape;
    const double r = std::min({radius, width / 2, height / 2});
    for (int i = 0; i < 32; ++i) {
        // Each quarter gets eight points. The small offset keeps sine and cosine away from 0, so
        // copysign puts every point clearly at one of the four corners.
        const double angle = i * pi / 16 + pi / 64, c = std::cos(angle), s = std::sin(angle);
        shape.push_back({x + width / 2 + std::copysign(width / 2 - r, c) + r * c,
                         y + height / 2 + std::copysign(height / 2 - r, s) + r * s});
    }
    return shape;
}

Shape cloud(double x, double y, double radiusX, double radiusY, int bumps, double depth, double turn) {
    Shape shape;
    for (int i = 0; i < bumps * 12; ++i) {
        const double angle = 2 * pi * i / (bumps * 12);
        // Reaches 1 at the top of a bump and 1 - depth in the notch between two. The square root
        // makes the bumps round and the notches narrow.
        const double reach = 1 - depth + depth * std::sqrt(std::abs(std::sin(angle * bumps / 2)));
        shape.push_back(
            {x + radiusX * reach * std::cos(angle + turn), y + radiusY * reach * std::sin(angle + turn)});
    }
    return shape;
}

Shape star(double x, double y, double radius, double inner, int tips) {
    Shape shape;
    for (int i = 0; i < tips * 2; ++i) {
        const double angle = -pi / 2 + i * pi / tips, reach = i % 2 ? radius * inner : radius;
        shape.push_back({x + reach * std::cos(angle), y + reach * std::sin(angle)});
    }
    return shape;
}

Shape heart(double x, double y, double r) {
    return smooth({corner(x, y - r * 0.45),
                   {x + r * 0.5, y - r * 0.95},
                   {x + r, y - r * 0.35},
                   {x + r * 0.55, y + r * 0.4},
                   corner(x, y + r),
                   {x - r * 0.55, y + r * 0.4},
                   {x - r, y - r * 0.35},
                   {x - r * 0.5, y - r * 0.95}});
}

Shape tube(const std::vector<Spot>& way, double from, double to) {
    const Shape middle = path(way);
    const size_t last = middle.size() - 1;
    const auto ahead = [&](size_t i) {
        // The ends have one neighbour and use themselves as the other. The lower limit avoids a
        // division by 0 where points coincide.
        const Spot d = middle[std::min(i + 1, last)] - middle[i > 0 ? i - 1 : 0];
        return d * (1 / std::max(1e-6, lengthOf(d)));
    };
    const auto side = [](Spot direction) { return Spot{-direction.y, direction.x}; };
    // A half circle around one end, from one side to the other.
    const auto cap = [&](Shape& shape, Spot end, Spot direction, double radius) {
        for (int i = 1; i < 12; ++i) {
            shape.push_back(end + side(direction) * (radius * std::cos(i * pi / 12)) +
                            direction * (radius * std::sin(i * pi / 12)));
        }
    };

    Shape shape, back;
    // One side is laid forwards and the other collected for the way back, so that the outline runs
    // round once. The way needs two spots or more, as the radius is spread over last.
    for (size_t i = 0; i <= last; ++i) {
        const Spot out = side(ahead(i)) * (from + (to - from) * double(i) / double(last));
        shape.push_back(middle[i] + out);
        back.push_back(middle[i] - out);
    }
    cap(shape, middle[last], ahead(last), to);
    shape.insert(shape.end(), back.rbegin(), back.rend());
    // With the direction turned round, this cap starts on the side where the way back has ended
    // and closes the ring.
    cap(shape, middle[0], ahead(0) * -1, from);
    return shape;
}

std::vector<Spot> bent(Spot from, Spot to, double length, double side) {
    const Spot way = to - from;
    const double far = std::max(1.0, lengthOf(way));
    // Both halves of the limb are length / 2 long. For length 100 and a distance of 60, the joint
    // moves out by 40, as 30 and 40 make 50. Beyond its length the limb is straight.
    const double out = far < length ? std::sqrt(length * length - far * far) / 2 : 0;
    return {from, (from + to) * 0.5 + Spot{-way.y / far, way.x / far} * (out * side), to};
}

std::vector<Spot> part(const std::vector<Spot>& way, double from, double to) {
    const Shape whole = path(way);
    const size_t last = whole.size() - 1;
    const auto first = static_cast<size_t>(double(last) * from);
    // Keeps two steps between the ends, unless the way is over before. On 21 points, 0.5 to 1
    // gives the points 10, 15 and 20.
    const size_t end = std::min(last, std::max(first + 2, static_cast<size_t>(double(last) * to)));
    return {whole[first], whole[(first + end) / 2], whole[end]};
}

}  // namespace atelier::people
