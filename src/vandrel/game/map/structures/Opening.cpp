#include "vandrel/game/map/structures/Opening.h"

#include "pelk/scene/Painter.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/system/ImageProp.h"
#include "vandrel/game/base/paintedPictures.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Improvement.h"
#include "vandrel/game/map/structures/SleepingTown.h"
#include "vandrel/game/map/structures/Wrapping.h"
#include "vandrel/game/map/structures/neighbours.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace vandrel {
namespace {

using pelk::Vec2;

// Seconds since the tap.
constexpr double breath = 0.12, pop = 0.2, colourThere = 0.9, guestsCome = 0.55, end = 2.6;

/// How much wider and higher something is at a moment.
struct Swell {
    double time;
    Vec2 scale;
};
constexpr Swell presentSwells[] = {
    {0, {1, 1}}, {0.04, {1.04, 0.93}}, {breath, {1.13, 0.8}}, {pop, {0.97, 1.1}}};
constexpr Swell houseSwells[] = {{pop, {0.92, 1.1}},
                                 {0.3, {1.07, 0.95}},
                                 {0.45, {0.98, 1.03}},
                                 {0.65, {1.01, 0.99}},
                                 {colourThere, {1, 1}}};

template <std::size_t count>
Vec2 swellAt(const Swell (&swells)[count], double time) {
    const auto next = std::ranges::find_if(swells, [time](const Swell& swell) { return swell.time > time; });
    if (next == std::begin(swells)) return next->scale;
    const Swell& last = *std::prev(next);
    if (next == std::end(swells)) return last.scale;
    const double part = (time - last.time) / (next->time - last.time);
    return last.scale + (next->scale - last.scale) * (part * part * (3 - 2 * part));
}

/// From 0 to 1, always the same for the same piece of paper.
double chance(unsigned seed) {
    seed = (seed ^ 61U) ^ (seed >> 16U);
    seed *= 9;
    seed ^= seed >> 4U;
    seed *= 0x27d4eb2dU;
    seed ^= seed >> 15U;
    return seed % 10007 / 10007.0;
}

pelk::Transform placed(Vec2 place, double degrees, Vec2 scale) {
    const double angle = degrees * std::numbers::pi / 180, x = std::cos(angle), y = std::sin(angle);
    return {x * scale.x, y * scale.x, -y * scale.y, x * scale.y, place.x, place.y};
}

float partLeft(double time, double from, double to) {
    return static_cast<float>(std::clamp((to - time) / (to - from), 0.0, 1.0));
}

constexpr pelk::Color festive[] = {{1, 0.44F, 0.35F},     {1, 0.8F, 0.18F},      {0.09F, 0.69F, 0.67F},
                                   {0.89F, 0.24F, 0.57F}, {0.38F, 0.78F, 0.96F}, {0.66F, 0.85F, 0.23F},
                                   {0.51F, 0.31F, 0.8F},  {1, 0.6F, 0.18F}};

/// Where the neighbours cheer, from the lowest corner of the largest plots.
constexpr Vec2 cheering[] = {{-130, -49}, {-59, -86}, {59, -103}, {140, -68}, {211, -32}};
/// As far as neighbours hop, in cells.
constexpr double hopReach = 7;
constexpr double largestPlot = 4;
/// The fun circle of the first thing that is opened reaches as far as that of the mayor's house.
constexpr double wakingLight = 7;
/// Up to where a fun circle's light is half as strong, in cells, at scale 1.
constexpr double lightRadius = 0.87;

/// A town wakes only once, so one may watch it longer.
constexpr double solemnPace = 0.7;

constinit int underWay = 0;

}  // namespace

bool Opening::isAnyUnderWay() { return underWay > 0; }

struct Opening::Pictures {
    std::shared_ptr<pelk::Deck> scrap = pictureOf("particles/opening/scrap.png", {160, 130}),
                                curl = pictureOf("particles/opening/curl.png", {170, 90}),
                                rim = pictureOf("particles/opening/rim.png", {1000, 674}),
                                paper = pictureOf("particles/confetti.png", {100, 100}),
                                spark = pictureOf("particles/spark.png", {100, 100});
};

Opening::Opening(Structure& house, std::unique_ptr<Wrapping> wrapping, double strength,
                 std::function<void()> onRest, std::function<void()> onEnd)
    : _house(house),
      _wrapping(std::move(wrapping)),
      _town(city().wakeUp()),
      _wasWrapped(_wrapping != nullptr),
      _isFeast(_wasWrapped || _town),
      _pictures(std::make_unique<Pictures>()),
      _strength(_town ? 1 : strength),
      _size(std::clamp(house.getCellSize().width / largestPlot, 0.5, 1.0)),
      _onRest(std::move(onRest)),
      _onEnd(std::move(onEnd)),
      _time(_wrapping ? 0 : breath) {
    StructureMap& map = mapController().getMap();
    _ground.setParent(&house.getProp());
    _ground.setLoc(map.getGeometry().middleOf(house.getCellSize()));

    constexpr double farthest = 3000;
    _air.setDeck(std::make_shared<pelk::CallbackDeck>(pelk::Rect::centered({farthest, farthest}),
                                                      [this](pelk::Painter& painter) { drawAir(painter); }));
    _air.setParent(&_ground);
    mapController().getSkyLayer()->insert(_air);

    quarlo::showImage(_rays, {.textures = {"particles/opening/rays.png"}, .size = {1120, 1120}});
    _rays.setParent(&_ground);
    _rays.setLoc(0, heightOfHouse(house) / 2);
    _rays.setVisible(false);
    house.getLayer()->insert(_rays);

    constexpr double aboveLights = 1e6;
    const pelk::Size circle{428, 338};
    quarlo::showImage(_pale, {.textures = {"particles/opening/pale.png"}, .size = circle});
    quarlo::showImage(_colour, {.textures = {"particles/opening/colour.png"}, .size = circle});
    _pale.setPriority(aboveLights);
    _colour.setPriority(aboveLights + 1);
    for (pelk::Prop* light : {&_pale, &_colour}) {
        light->setParent(&_ground);
        light->setScl(house.getRecord().funCircleScale);
        light->setColor(faded(0));
        map.getColoringLayer()->insert(*light);
    }
    for (std::size_t i = 0; _isFeast && i < _guests.size(); ++i) {
        Guest& guest = _guests[i];
        quarlo::showImage(guest.picture,
                          {.textures = {"particles/opening/neighbour_" + std::to_string(i + 1) + ".png"},
                           .size = {96, 144}});
        guest.place = cheering[i] * _size;
        guest.picture.setParent(&house.getProp());
        guest.picture.setVisible(false);
        house.getLayer()->insert(guest.picture);
    }
    setPriority(house.getPriority());
    if (_wrapping) quarlo::audioService().playSound("unwrap");
    _loop = quarlo::GameLoop([this](double seconds) { step(seconds); });
    ++underWay;
}

Opening::~Opening() {
    if (_time < untilRest) --underWay;
}

void Opening::setPriority(double priority) {
    if (_wrapping) _wrapping->setPriority(priority);
    _rays.setPriority(priority - 0.5);
    for (Guest& guest : _guests) guest.picture.setPriority(priority + 0.5);
}

double Opening::sinceBurst() const { return _time - pop; }

double Opening::reach() const {
    const double part = std::clamp(sinceBurst() / (colourThere - pop), 0.0, 1.0);
    const double house = 0.65 * _house.getCellSize().width;
    const double farthest =
        std::max((_town ? wakingLight : _house.getRecord().funCircleScale) * lightRadius, house);
    return std::lerp(house, farthest, 1 - (1 - part) * (1 - part));
}

void Opening::step(double seconds) {
    const double before = _time;
    _time += seconds * (_town ? solemnPace : 1);
    const auto passes = [&](double moment) { return before < moment && _time >= moment; };

    if (passes(pop)) burst();
    if (_wrapping) _wrapping->squeeze(swellAt(presentSwells, _time));
    if (!_wrapping) _house.getPictures().setScl(swellAt(houseSwells, _time));
    _rays.setColor(faded(partLeft(_time, pop + 0.06, pop + 0.16)));
    spreadColour();
    if (_isFeast) moveGuests();
    if (passes(colourThere)) _house.shine(true);
    // Whoever hears of it may take the house away, and this with it.
    if (passes(untilRest)) {
        --underWay;
        return _onRest();
    }
    if (_time < end) return;
    _loop.stop();
    _onEnd();
}

void Opening::burst() {
    _wrapping = nullptr;
    _house.showPictures(true);
    _rays.setVisible(_isFeast);
    if (_isFeast) quarlo::audioService().playSound("colour_returns");

    const Vec2 middle = _house.getCenterCellPos();
    for (const auto& object : objectsNear(_house, hopReach)) {
        const auto structure = std::dynamic_pointer_cast<Structure>(object);
        if (!structure) continue;
        const Vec2 way = structure->getCenterCellPos() - middle;
        _neighbours.push_back({std::hypot(way.x, way.y), structure});
    }
    std::ranges::sort(_neighbours, std::ranges::greater(), &Neighbour::distance);
}

/// The street pales while the present holds its breath, and gets its colours back from the house outwards.
void Opening::spreadColour() {
    const float leaves = partLeft(_time, untilRest, colourThere + 0.1);
    const auto shown = static_cast<float>(std::min(_time / breath, 1.0) * _strength) * (1 - leaves);
    _pale.setColor(faded(_wasWrapped ? shown : 0));
    if (_town) _town->fade(1 - leaves);
    const double width = std::max(reach() / lightRadius, 0.01);
    _colour.setScl(width);
    const float dark = _time < pop ? 0 : 1 - leaves;
    _colour.setColor({0, 0, 0, dark});
    hopNeighbours();
}

void Opening::hopNeighbours() {
    constexpr double treeHop = 1.18, houseHop = 1.03;
    while (!_neighbours.empty() && _neighbours.back().distance < reach()) {
        const auto structure = _neighbours.back().structure.lock();
        _neighbours.pop_back();
        if (structure) structure->hop(std::dynamic_pointer_cast<Improvement>(structure) ? treeHop : houseHop);
    }
}

void Opening::moveGuests() {
    constexpr double run = 0.25, later = 0.05, leave = 2.1, hopsPerSecond = 2.9, high = 34;
    const Vec2 door = Vec2{-46, 31} * _house.getCellSize().width;
    for (std::size_t i = 0; i < _guests.size(); ++i) {
        const double since = _time - guestsCome - later * static_cast<double>(i);
        if (since < 0) continue;
        pelk::Prop& picture = _guests[i].picture;
        const double part = pelk::ease::quadOut(std::min(since, run), 0, 1, run);
        const double phase = (since + 0.1 * static_cast<double>(i)) * hopsPerSecond * std::numbers::pi;
        const Vec2 place = door + (_guests[i].place - door) * part;
        picture.setVisible(true);
        // The picture's feet stand on the place.
        picture.setLoc(place + Vec2{0, 60 + high * std::abs(std::sin(phase))});
        picture.setColor(faded(partLeft(_time, leave, end)));
    }
}

// What flies

void Opening::drawAir(pelk::Painter& painter) const {
    if (sinceBurst() < 0) return;
    drawRim(painter);
    if (_wasWrapped) drawScraps(painter);
    drawConfetti(painter);
}

/// Snow on the edge of the colour. It thins out on its way.
void Opening::drawRim(pelk::Painter& painter) const {
    constexpr double crest = 440, unitsPerCell = 184, farthest = 9;
    constexpr unsigned sparks = 26;
    const auto glow = static_cast<float>(std::clamp(1.25 - reach() / farthest, 0.0, 1.0)) *
                      partLeft(_time, colourThere - 0.15, colourThere);
    if (glow <= 0) return;
    const double radius = reach() * unitsPerCell, flat = 338.0 / 428;
    paint(painter, *_pictures->rim, placed({}, 0, {radius / crest, radius / crest}), faded(glow));
    for (unsigned i = 0; i < sparks; ++i) {
        const double angle = 2 * std::numbers::pi * i / sparks + 0.2 * chance(i);
        const double away = radius * (0.9 + 0.12 * chance(i + 40)), size = 0.25 + 0.3 * chance(i + 9);
        paint(painter, *_pictures->spark,
              placed({away * std::cos(angle), away * flat * std::sin(angle)}, 0, {size, size}), faded(glow));
    }
}

/// Of the cloth and its ribbon.
void Opening::drawScraps(pelk::Painter& painter) const {
    constexpr int count = 9;
    const double t = sinceBurst() + 0.035, middle = heightOfHouse(_house) * 0.75;
    const float left = partLeft(t, 0.3, 0.55);
    if (left <= 0) return;
    const double away = (280 + (1 - std::exp(-5 * t)) / 5 * 2300) * _size, sunk = 510 * t * t;
    for (int i = 0; i < count; ++i) {
        const double angle = std::numbers::pi / 2 + (i - 4) * 0.5;
        const bool isRibbon = i % 3 == 1;
        const double size = 1.35 * (1.15 - 0.9 * t) * _size * (isRibbon ? 0.8 : 1);
        const Vec2 place{std::cos(angle) * away * 1.1, middle + std::sin(angle) * away * 0.8 - sunk};
        paint(painter, isRibbon ? *_pictures->curl : *_pictures->scrap,
              placed(place, -47 * i - 260 * t, {size, size}), faded(left));
    }
}

/// Shot from the roof; the air brakes it, then it flutters down to the street.
void Opening::drawConfetti(pelk::Painter& painter) const {
    constexpr double power = 3100, paper = 64;
    const auto pieces = static_cast<unsigned>(170 * _strength);
    const double t = sinceBurst() + 0.03, flown = (1 - std::exp(-4.2 * t)) / 4.2;
    const double roof = heightOfHouse(_house);
    const float left = partLeft(_time, 1.5, end);
    for (unsigned i = 0; i < pieces; ++i) {
        const double angle = std::numbers::pi / 2 + (chance(i * 3 + 1) - 0.5) * 2.5;
        const double speed = power * _size * (0.35 + 0.75 * chance(i * 7 + 2));
        const double ground = -215 + 80 * chance(i) - 160 * chance(i * 5);
        const double x = std::cos(angle) * speed * flown * 1.15 + 19 * std::sin(t * 9 + i);
        const double y = roof + std::sin(angle) * speed * flown - 840 * t * t * (0.5 + chance(i * 17));
        const double size = 25.0 / paper * (0.7 + 0.6 * chance(i * 11));
        const double turned = y > ground ? std::abs(std::cos(t * 7 + i)) + 0.2 : 1;  // it tumbles
        paint(painter, *_pictures->paper,
              placed({x, std::max(y, ground)}, 360 * chance(i * 13) - (y > ground ? 400 * t : 0),
                     {size, size * turned}),
              festive[i % std::size(festive)] * faded(left));
    }
}

}  // namespace vandrel
