#include "atelier/street/Cars.h"

#include "atelier/draw/Solid.h"
#include "atelier/people/Passer.h"
#include "atelier/recipes/readRecipe.h"
#include "atelier/street/FrameAnimations.h"

#include <cairo.h>
#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <map>

namespace atelier {
namespace {

using nlohmann::json;
using Pair = std::array<double, 2>;

constexpr int turns = 4;  // pictures of a turning wheel
constexpr const char* frontPicture = "map/temp_map/cars/front_${part}_${index}.png";
constexpr const char* backPicture = "map/temp_map/cars/back_${part}_${index}.png";
constexpr Colour paint = coral;  // the palettes turn this hue into every other
// Panes, tyres and lamps are so pale or grey that no palette can turn them: they belong to every car.
constexpr Colour pane = hex(0xC4D0DB), rubber = hex(0x3B373F), lamp = hex(0xFBFAF8);
constexpr double wheelHeight = 0.2;

/// The shape of a vehicle, measured in cells along its way; 0 is its rear end and 1 its nose.
struct Model {
    double overhang = 0.22;  // how far it reaches beyond its wheels
    double width = 0.62;
    double belt = 0.4;  // height of the body, then of the roof
    double roof = 0.72;
    double cabinFrom = 0.14, cabinTo = 0.68;
    double slant = 0.1;  // how much narrower the cabin gets towards the roof
    double corner = 0.14;
};

const std::map<std::string, Model> models = {
    {"bmw", {}},
    {"bus",
     {.overhang = 0.3,
      .width = 0.74,
      .belt = 0.62,
      .roof = 1.45,
      .cabinFrom = 0.02,
      .cabinTo = 0.98,
      .slant = 0.03,
      .corner = 0.12}},
    {"ferrari", {.width = 0.64, .belt = 0.33, .roof = 0.58, .cabinFrom = 0.2, .cabinTo = 0.6, .slant = 0.14}},
    {"mustang",
     {.overhang = 0.26,
      .belt = 0.36,
      .roof = 0.63,
      .cabinFrom = 0.16,
      .cabinTo = 0.56,
      .slant = 0.12,
      .corner = 0.1}},
    {"nissan",
     {.overhang = 0.17, .belt = 0.4, .roof = 0.74, .cabinFrom = 0.03, .cabinTo = 0.7, .slant = 0.08}},
    {"tesla", {.belt = 0.38, .roof = 0.68, .cabinFrom = 0.1, .cabinTo = 0.78, .slant = 0.15, .corner = 0.2}},
    {"toyota",
     {.overhang = 0.15,
      .width = 0.58,
      .belt = 0.42,
      .roof = 0.8,
      .cabinFrom = 0.04,
      .cabinTo = 0.8,
      .slant = 0.09,
      .corner = 0.2}},
    {"volkswagen",
     {.overhang = 0.24,
      .width = 0.68,
      .belt = 0.52,
      .roof = 1.12,
      .cabinFrom = 0.02,
      .cabinTo = 0.95,
      .slant = 0.05,
      .corner = 0.16}},
};

/// A vehicle of the tables: the game hangs its two wheels at these places from the middle of the picture.
struct Vehicle {
    std::string name;
    Pair size;
    Point wheels[2];  // y down, rear and front of the side that one sees

    Vehicle(std::string name, const json& row) : name(std::move(name)), size(row.at("size")) {
        const Pair first = row.at("wheel1_offset"), second = row.at("wheel2_offset");
        const Pair lift = row.value("offset", Pair{0, 0});  // moves the body alone
        wheels[0] = {first[0] - lift[0], -(first[1] - lift[1])};
        wheels[1] = {second[0] - lift[0], -(second[1] - lift[1])};
    }
    [[nodiscard]] Rect room() const { return centredRect(size[0], size[1]); }
};

/// Drives along x, to the lower right when its nose is seen and to the upper left when its rear is.
class CarBody {
public:
    CarBody(const Vehicle& vehicle, const Model& model, bool showsNose)
        : _model(model), _showsNose(showsNose), _room(vehicle.room()) {
        _wheelbase = (vehicle.wheels[1].x - vehicle.wheels[0].x) / (cellWidth / 2);
        do {
            const Point middle = (vehicle.wheels[0] + vehicle.wheels[1]) * 0.5;
            _length = _wheelbase + 2 * _model.overhang;
            // The wheels stand on the near side, so the middle of the car lies half its width behind them.
            _origin = middle + project(0, _model.width / 2, -wheelHeight);
        } while (!fits(vehicle.room()) && shrink());
    }

    void draw(Pen& pen) const {
        pen.at(_origin, [&] {
            drawShadow(pen);
            pen.outlined(
                1.8,
                [&] {
                    drawChassis(pen);
                    drawCabin(pen);
                    drawEnd(pen);
                    drawSide(pen);
                },
                fade(rubber, 0.85));
            cutWheelArches(pen);
        });
    }

private:
    [[nodiscard]] bool fits(const Rect& room) const {
        constexpr double line = 2.5;
        const auto holds = [&](Plan plan, double height) {
            const auto edge = edgeOf(plan, 0, 6);
            return std::all_of(edge.begin(), edge.end(), [&](const EdgePoint& point) {
                const Point at = _origin + project(point.x, point.y, height);
                return at.x > room.x + line && at.x < room.right() - line && at.y > room.y + line &&
                       at.y < room.bottom() - line;
            });
        };
        // Below it is only the dark chassis, between the wheels.
        return holds(body(), 0.16) && holds(body(), _model.belt) &&
               holds(grown(cabin(), 0.02 - _model.slant), _model.roof + 0.03);
    }

    /// The tables give each picture its size and the wheels their places, so a body that is cut off gets
    /// smaller around them.
    bool shrink() {
        if (_model.width < 0.3) return false;
        _model.overhang = std::max(_model.overhang - 0.005, 0.1);
        _model.width *= 0.99;
        _model.slant *= 0.98;
        _model.roof = _model.belt + (_model.roof - _model.belt) * 0.985;
        return true;
    }

    [[nodiscard]] Plan body() const {
        return {-_length / 2, -_model.width / 2, _length / 2, _model.width / 2, _model.corner};
    }
    [[nodiscard]] Plan cabin() const {
        const double from = along(_model.cabinFrom), to = along(_model.cabinTo), inset = 0.045;
        return {std::min(from, to), -_model.width / 2 + inset, std::max(from, to), _model.width / 2 - inset,
                _model.corner};
    }
    /// Places along the car from rear to nose, whichever way it drives.
    [[nodiscard]] double along(double share) const {
        return _length * ((_showsNose ? share : 1 - share) - 0.5);
    }

    /// The picture ends close to the wheels, so the shadow has faded before it gets there.
    void drawShadow(Pen& pen) const {
        cairo_t* context = pen.context();
        const Point corner = Point{_room.right(), _room.bottom()} - _origin;
        const auto fadingTowards = [&](Point from, Point to, const Pen::Drawing& draw) {
            cairo_push_group(context);
            draw();
            cairo_pop_group_to_source(context);
            cairo_pattern_t* fading = cairo_pattern_create_linear(from.x, from.y, to.x, to.y);
            cairo_pattern_add_color_stop_rgba(fading, 0, 0, 0, 0, 1);
            cairo_pattern_add_color_stop_rgba(fading, 1, 0, 0, 0, 0);
            cairo_mask(context, fading);
            cairo_pattern_destroy(fading);
        };
        fadingTowards({0, corner.y - 24}, {0, corner.y - 2}, [&] {
            fadingTowards({corner.x - 16, 0}, {corner.x - 2, 0}, [&] {
                for (const double reach : {0.09, 0.05, 0.0, -0.06})
                    flat(pen, grown(body(), reach)).fill(fade(rubber, 0.14));
            });
        });
    }

    void drawChassis(Pen& pen) const {
        loft(pen, grown(body(), -0.07), {{0.11, 0}, {0.16, 0.02}}, mix(rubber, snow, 0.08), 6);
        loft(pen, body(), {{0.14, -0.03}, {0.2, 0}, {_model.belt - 0.07, 0}, {_model.belt, -0.045}}, paint,
             9);
    }

    void drawCabin(Pen& pen) const {
        const Plan cabin = this->cabin();
        const double slant = _model.slant, roof = _model.roof;
        loft(pen, cabin, {{_model.belt, 0}, {roof - 0.05, -slant}}, pane, 8);
        const Plan top = grown(cabin, -slant);
        // The shade of a wall is violet, which a palette would turn: the windscreen gets a grey one.
        const double inset = _model.corner * 0.7;
        const double eaves = roof - 0.06;
        pen.poly({project(cabin.x1 - 0.005, cabin.y0 + inset, _model.belt),
                  project(cabin.x1 - 0.005, cabin.y1 - inset, _model.belt),
                  project(top.x1 - 0.005, top.y1 - inset, eaves),
                  project(top.x1 - 0.005, top.y0 + inset, eaves)})
            .fill(mix(pane, rubber, 0.2));
        const auto onPane = [&](double share, double up) {  // of the side that one sees
            const double x = cabin.x0 + cabin.width() * share, y = cabin.y0 + slant * up;
            return project(x + (top.x0 + top.width() * share - x) * up, y,
                           _model.belt + (roof - 0.05 - _model.belt) * up);
        };
        for (const double share : {0.2, 0.66})  // the sky in the panes
            pen.poly({onPane(share, 0), onPane(share + 0.09, 0), onPane(share + 0.19, 1),
                      onPane(share + 0.1, 1)})
                .fill(hex(0xE9F1F9));
        // Posts between the windows hold the roof.
        const int windows = std::max(2, static_cast<int>(cabin.width() / 0.34));
        for (int i = 0; i <= windows; ++i) {
            const double share = 0.02 + 0.96 * i / windows;
            const double low = cabin.x0 + cabin.width() * share, high = top.x0 + top.width() * share;
            pen.lines({project(low, cabin.y0, _model.belt), project(high, top.y0, roof - 0.05)})
                .stroke(paint, 4);
        }
        loft(pen, cabin,
             {{roof - 0.07, -slant + 0.02}, {roof - 0.02, -slant + 0.015}, {roof + 0.03, -slant - 0.04}},
             paint, 9);
    }

    /// The end that looks at us: headlamps and grille, or rear lights.
    void drawEnd(Pen& pen) const {
        Wall wall(pen, Side::right, _length / 2, 0, 0);
        const double height = 0.15 + (_model.belt - 0.14) * 0.55,
                     half = _model.width / 2 - _model.corner * 0.85;
        for (const double side : {-1.0, 1.0}) {
            wall.oval(side * half, height, 0.055, 0.062, lamp);
            if (!_showsNose) wall.oval(side * half, height, 0.036, 0.042, dark(paint));
        }
        wall.rect(-half * 0.55, 0.19, half * 1.1, 0.05, snow, 0.02);
    }

    void drawSide(Pen& pen) const {
        Wall wall(pen, Side::left, 0, -_model.width / 2, 0);
        wall.rect(-_length / 2 + 0.1, 0.2, _length - 0.2, 0.03, snow, 0.015);
        wall.rect(-0.03, _model.belt - 0.1, 0.08, 0.025, mix(paint, snow, 0.7), 0.01);
        if (_model.roof > 1)
            wall.rect(-_length / 2 + 0.1, _model.belt - 0.16, _length - 0.2, 0.1, snow, 0.02);
    }

    /// Wheels are drawn under the body and show through these holes.
    void cutWheelArches(Pen& pen) const {
        cairo_save(pen.context());
        cairo_set_operator(pen.context(), CAIRO_OPERATOR_DEST_OUT);
        for (const double side : {-1.0, 1.0}) {
            Wall wall(pen, Side::left, side * _wheelbase / 2, -_model.width / 2, 0);
            pen.oval(0, wheelHeight, 0.2, 0.2).fill(ink);
        }
        cairo_restore(pen.context());
    }

    Model _model;
    bool _showsNose;
    Rect _room;
    double _wheelbase = 0, _length = 0;
    Point _origin{0, 0};
};

void drawTyre(Pen& pen, Pair size, int kind, int turn) {
    // The pictures have room for larger ones, which would stick out of the car.
    const double radius = size[0] / cellWidth * 0.74;
    Wall wall(pen, Side::left, 0, 0, 0);
    const double tall = radius * 1.02;
    wall.oval(0, 0, radius, tall, rubber);
    const Colour rim = kind == 2 ? paint : kind == 3 ? sun : snow;
    wall.oval(0, 0, radius * 0.64, tall * 0.64, kind == 1 ? mix(snow, road, 0.35) : rim);
    for (int spoke = 0; spoke < 5; ++spoke) {
        const double angle = (spoke + static_cast<double>(turn) / turns) * 2 * pi / 5;
        pen.lines({{0, 0}, {radius * 0.58 * std::cos(angle), tall * 0.58 * std::sin(angle)}})
            .stroke(fade(rubber, 0.45), 0.035);
    }
    wall.oval(0, 0, radius * 0.2, tall * 0.2, lamp);
}

constexpr double bicycleWheel = 0.14, bicycleReach = 0.213;  // of its wheels, from the middle

/// The middle of the bicycle between its wheels: the tables say where the front one is.
Point bicycleMiddle(bool showsNose) {
    const Point front = showsNose ? Point{25, 35} : Point{-35, -5};
    return front - project(showsNose ? bicycleReach : -bicycleReach, 0);
}

void drawBicycleWheel(Pen& pen, double u) {
    pen.oval(u, 0, bicycleWheel, bicycleWheel * 1.05).fill(fade(snow, 0.35)).stroke(rubber, 0.05);
}

/// The frame with its rear wheel; the front one is a wheel of its own.
void drawBicycle(Pen& pen, bool showsNose) {
    const double way = showsNose ? 1 : -1, rear = -bicycleReach * way, front = -rear;
    pen.at(bicycleMiddle(showsNose), [&] {
        flat(pen, {-0.33, -0.06, 0.33, 0.08, 0.07}, -bicycleWheel).fill(fade(rubber, 0.28));
        Wall wall(pen, Side::left, 0, 0, 0);
        drawBicycleWheel(pen, rear);
        const auto tube = [&](Point from, Point to) { pen.lines({from, to}).stroke(paint, 0.06); };
        const Point pedals{0, -0.02}, saddle{-0.09 * way, 0.2}, steering{0.14 * way, 0.22};
        tube({rear, 0}, pedals);
        tube({rear, 0}, saddle);
        tube(pedals, saddle);
        tube(saddle, steering);
        tube(pedals, steering);
        tube({front, 0}, {0.12 * way, 0.34});
        tube({0.12 * way, 0.34}, {0.03 * way, 0.36});
        pen.rect(saddle.x - 0.09, saddle.y + 0.01, 0.18, 0.06, 0.03).fill(ink);
    });
}

/// On the saddle.
void drawRiding(people::Brush& brush, const people::Figure& rider, unsigned layers, bool showsNose,
                int turn) {
    // People face left; a nose to the lower right needs the mirrored one.
    const people::Walk walk{.isAway = !showsNose, .stride = (turn + 0.5) / turns, .isCycling = true};
    // Its picture hangs at a place of its own.
    const Point seat = bicycleMiddle(showsNose) + (showsNose ? Point{11, 9} : Point{9, 10});
    people::Pose pose;
    pose.layers = layers;
    brush.at(seat.x, seat.y, 1, 0, [&] {
        brush.pen().scaled(showsNose ? -1 : 1, 1,
                           [&] { drawPasser(brush, people::dressed(rider), walk, pose); });
    });
}

/// The game paints riders like their bicycles. Only shirt and helmet follow it: all else is too pale.
void drawRider(Pen& pen, int who, bool showsNose, int turn) {
    using namespace people;
    Figure rider = passerBy(static_cast<unsigned>(who * 5 + 1));
    rider.hat = helmet;
    rider.bottom = shorts;
    rider.topColour = paint;
    Brush brush(pen);
    brush.tinted({0, -0.26, 0.04},
                 [&] { drawRiding(brush, rider, bodyLayer | legsLayer | hairLayer, showsNose, turn); });
    drawRiding(brush, rider, topLayer, showsNose, turn);
    brush.tinted(tintBetween(tangerine, paint), [&] { drawRiding(brush, rider, hatLayer, showsNose, turn); });
}

std::vector<Vehicle> readVehicles(const json& cars) {
    std::vector<Vehicle> vehicles;
    for (const auto& [name, row] : cars.at("models").items()) vehicles.emplace_back(name, row);
    return vehicles;
}

void drawVehicle(Pen& pen, const Vehicle& vehicle, bool showsNose) {
    if (vehicle.name == "bicycle") return drawBicycle(pen, showsNose);
    const auto model = models.find(vehicle.name);
    CarBody(vehicle, model == models.end() ? Model{} : model->second, showsNose).draw(pen);
}

void drawWheel(Pen& pen, const std::string& name, Pair size, bool showsNose, int turn) {
    const int kind = name.back() - '0';
    if (name == "bicycle_wheel") {
        Wall wall(pen, Side::left, 0, 0, 0);
        drawBicycleWheel(pen, 0);
    } else if (name.starts_with("bicycle")) {
        drawRider(pen, kind, showsNose, turn);
    } else {
        drawTyre(pen, size, kind, turn);
    }
}

/// The four ways along the streets: two are drawn, two are their mirror pictures.
std::string driveCycles(int frames, double secondsPerFrame) {
    const auto drive = [&](int direction, const char* texture, bool isMirrored, bool hasOtherEnds) {
        return FrameCycle{"drive", direction, texture, frames, secondsPerFrame, isMirrored, hasOtherEnds};
    };
    return frameAnimationsJson({drive(45, backPicture, false, false), drive(135, frontPicture, true, true),
                                drive(225, frontPicture, false, true), drive(315, backPicture, true, false)});
}

}  // namespace

std::vector<Picture> carPictures(const Art& art) {
    const json cars = readRecipe(art.data / "cars.json");
    std::vector<Picture> pictures;
    for (const bool showsNose : {true, false}) {
        const char* texture = showsNose ? frontPicture : backPicture;
        for (const Vehicle& vehicle : readVehicles(cars)) {
            pictures.push_back({frameName(texture, vehicle.name, 1), vehicle.room(),
                                [=](Pen& pen) { drawVehicle(pen, vehicle, showsNose); }});
        }
        for (const auto& [name, row] : cars.at("wheels").items()) {
            const Pair size = row.at("size");
            for (int turn = 0; turn < turns; ++turn) {
                pictures.push_back(
                    {frameName(texture, name, turn + 1), centredRect(size[0], size[1]),
                     [=, name = name](Pen& pen) { drawWheel(pen, name, size, showsNose, turn); }});
            }
        }
    }
    return pictures;
}

void bakeCarAnimations(BundleWriter& bundle) {
    bundle.write("cars/cars.json", driveCycles(1, 1));
    bundle.write("cars/wheels.json", driveCycles(turns, 0.06));
}

void drawCarsSheet(Pen& pen, const Art& art) {
    const json cars = readRecipe(art.data / "cars.json");
    pen.rect(0, 0, 1600, 900).fill(road);
    int place = 0;
    for (const bool showsNose : {true, false}) {
        for (const Vehicle& vehicle : readVehicles(cars)) {
            const json& row = cars.at("models").at(vehicle.name);
            const bool isBicycle = vehicle.name == "bicycle";
            const std::string first = row.at("wheels").at(place % row.at("wheels").size());
            const std::string second = isBicycle ? "bicycle_wheel" : first;
            pen.at(170 + place % 6 * 250, 160 + place / 6 * 270, 1, 0, [&] {
                const auto wheel = [&](const std::string& name, const char* key) {
                    const std::string extra = std::string(key) + "_extra_offset";
                    const Pair at = showsNose && row.contains(extra) ? row.at(extra)
                                                                     : row.at(std::string(key) + "_offset");
                    pen.at({at[0], -at[1]}, [&] {
                        drawWheel(pen, name, cars.at("wheels").at(name).at("size"), showsNose, 1);
                    });
                };
                if (!isBicycle) wheel(first, "wheel1");
                wheel(second, "wheel2");
                const Pair lift = row.value("offset", Pair{0, 0});
                // As in the game, the body is a picture of its own over the wheels, and ends at its edges.
                pen.at({lift[0], -lift[1]}, [&] {
                    const Rect room = vehicle.room();
                    cairo_save(pen.context());
                    cairo_rectangle(pen.context(), room.x, room.y, room.width, room.height);
                    cairo_clip(pen.context());
                    pen.faded(1, [&] { drawVehicle(pen, vehicle, showsNose); });
                    cairo_restore(pen.context());
                });
                if (isBicycle) wheel(first, "wheel1");
            });
            ++place;
        }
    }
}

}  // namespace atelier
