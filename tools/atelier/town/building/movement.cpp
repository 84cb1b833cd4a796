#include "atelier/town/building/movement.h"

#include "atelier/bake/cycle.h"
#include "atelier/town/building/Building.h"
#include "atelier/town/landmarks/Landmark.h"

#include <cmath>

namespace atelier {
namespace {

constexpr double loopSeconds = 4;
constexpr size_t puffs = 3;  // follow each other out of one chimney
constexpr int spinPictures = 5;

void drawFlag(Pen& pen, Colour colour = snow) {
    pen.outlined(1.4, [&] {
        pen.moveTo({0, -9})
            .curveTo({14, -16}, {24, -2}, {44, -8})
            .lineTo({35, 2})
            .lineTo({42, 11})
            .curveTo({24, 17}, {14, 5}, {0, 12})
            .close()
            .gradient({0, 0}, {42, 0}, colour, mix(colour, dark(colour), 0.5));
    });
}

void drawPuff(Pen& pen) {
    pen.disc(-8, 2, 11).disc(8, 3, 10).disc(0, -6, 12).fill(mix(snow, lilac, 0.25));
    pen.disc(-3, -8, 7).fill(snow);
}

void drawSpark(Pen& pen) {
    pen.disc(0, 0, 7).fill(fade(snow, 0.45));
    pen.star(0, 0, 13, 2.6, 4, 1).fill(snow);
    pen.disc(0, 0, 3.6).fill(snow);
}

Picture pictureOf(MovingPart::Kind kind, const std::string& name, const BuildingRecipe& recipe, double size) {
    switch (kind) {
        case MovingPart::Kind::flag:
            return {"town/flag", centredRect(120, 80), [](Pen& pen) { drawFlag(pen); }};
        case MovingPart::Kind::smoke:
            return {"town/puff", centredRect(80, 80), drawPuff};
        case MovingPart::Kind::glow:
            return {"town/spark", centredRect(40, 40), drawSpark};
        case MovingPart::Kind::landmark:
            break;
    }
    return {name + "/landmark", {-420 * size, -460 * size, 840 * size, 640 * size}, [=](Pen& pen) {
                drawAtRest(pen, {MovingPart::Kind::landmark, {0, 0}, size}, recipe);
            }};
}

// Where all parts of a kind would be too many, every so-manieth is taken.
void thinOut(std::vector<MovingPart>& parts, size_t most) {
    if (parts.size() <= most) return;
    std::vector<MovingPart> few;
    for (size_t i = 0; i < most; ++i) few.push_back(parts[i * parts.size() / most]);
    parts = std::move(few);
}

const char* nameOf(MovingPart::Kind kind) {
    switch (kind) {
        case MovingPart::Kind::flag:
            return "flag";
        case MovingPart::Kind::smoke:
            return "smoke";
        case MovingPart::Kind::glow:
            return "glow";
        case MovingPart::Kind::landmark:
            break;
    }
    return "landmark";
}

// How one thing moves during a loop, from its own start phase on. The bone's x and y are where it stands.
struct Moves {
    SlotMoves& slot;
    BoneMoves& bone;
    double x, y, start;
};

void waveFlag(const Moves& moves, Colour colour) {
    moves.slot.colour = {{0, colour}};
    moves.bone.rotate = cycle<AngleKey>(loopSeconds, moves.start, [](double time, double phase) {
        return AngleKey{time, 5 * wave(phase * 2) - 2};
    });
    moves.bone.scale = cycle<PairKey>(loopSeconds, moves.start, [](double time, double phase) {
        return PairKey{time, 0.92 + 0.08 * wave(phase * 2 + 0.3), 1};
    });
}

void riseSmoke(const Moves& moves) {
    moves.bone.translate = cycle<PairKey>(loopSeconds, moves.start, [&](double time, double phase) {
        return PairKey{time, moves.x + 14 * phase + 4 * wave(phase), moves.y + 62 * phase};
    });
    moves.bone.scale = cycle<PairKey>(loopSeconds, moves.start, [](double time, double phase) {
        return PairKey{time, 0.4 + 0.8 * phase, 0.4 + 0.8 * phase};
    });
    moves.slot.colour = cycle<ColourKey>(loopSeconds, moves.start, [](double time, double phase) {
        return ColourKey{time, {1, 1, 1, 0.8 * std::min(phase * 5, 1.0) * (1 - phase)}};
    });
}

void twinkle(const Moves& moves) {
    moves.slot.colour = cycle<ColourKey>(loopSeconds, moves.start, [](double time, double phase) {
        return ColourKey{time, {1, 1, 1, std::max(0.0, wave(phase * 2))}};
    });
}

// Somebody who turns is always about equally wide, only the sides change places.
std::vector<PairKey> twirl(double size) {
    constexpr double turn = loopSeconds / 2, slim = 0.84, instant = 0.001;
    std::vector<PairKey> keys;
    for (const double start : {0.0, turn}) {
        for (const double side : {1.0, -1.0}) {
            const double from = start + (side > 0 ? 0 : turn / 2);
            keys.push_back({from, side * size * slim, size, easeOut});
            keys.push_back({from + turn / 4, side * size, size, easeIn});
            keys.push_back({from + turn / 2 - instant, side * size * slim, size, stepped});
        }
    }
    keys.push_back({loopSeconds, size * slim, size});
    return keys;
}

std::string spinPicture(int number) { return "landmark_" + std::to_string(number); }

// Its pictures follow each other until it looks as at the beginning.
std::vector<AttachmentKey> spin() {
    constexpr int rounds = 6;
    std::vector<AttachmentKey> keys;
    for (int i = 0; i < rounds * spinPictures; ++i)
        keys.push_back({loopSeconds * i / (rounds * spinPictures), spinPicture(i % spinPictures)});
    return keys;
}

void moveLandmark(const Moves& moves, Landmark::Motion motion, double size) {
    moves.bone.scale = {{0, size, size}};
    if (motion == Landmark::Motion::nod) {
        moves.bone.rotate = cycle<AngleKey>(
            loopSeconds, 0, [](double time, double phase) { return AngleKey{time, 2.5 * wave(phase)}; });
    }
    if (motion == Landmark::Motion::twirl) moves.bone.scale = twirl(size);
    if (motion == Landmark::Motion::spin) moves.slot.attachment = spin();
}

// Drawn on next to nothing, only to learn where things are.
std::vector<MovingPart> findMovingParts(const BuildingRecipe& recipe, int level) {
    std::vector<MovingPart> parts;
    const Picture sketch{"sketch", {0, 0, 1, 1}, [&](Pen& pen) { parts = drawBuilding(pen, recipe, level); }};
    [[maybe_unused]] const Image unseen = render(sketch, 1);
    return parts;
}

double landmarkSize(const std::map<MovingPart::Kind, std::vector<MovingPart>>& parts) {
    const auto found = parts.find(MovingPart::Kind::landmark);
    return found == parts.end() || found->second.empty() ? 0 : found->second.front().size;
}

}  // namespace

void drawAtRest(Pen& pen, const MovingPart& part, const BuildingRecipe& recipe) {
    if (part.kind == MovingPart::Kind::flag) {
        pen.at(part.place, [&] { drawFlag(pen, part.colour); });
    } else if (part.kind == MovingPart::Kind::landmark) {
        pen.at(part.place, [&] {
            pen.outlined(2.2, [&] {
                pen.scaled(part.size, part.size, [&] {
                    landmarkNamed(recipe.landmark).draw(pen, recipe.landmarkFirst, recipe.landmarkSecond);
                });
            });
        });
    }
}

Movement::Movement(Puppet& puppet, const std::string& name, const BuildingRecipe& recipe) : _recipe(recipe) {
    for (int level = firstLook(recipe); level <= bestLevel; ++level) {
        for (const MovingPart& part : findMovingParts(recipe, level))
            _parts[level][part.kind].push_back(part);
        thinOut(_parts[level][Kind::glow], 4);
        thinOut(_parts[level][Kind::smoke], 1);
    }
    const double size = landmarkSize(_parts[bestLevel]);
    for (const Kind kind : {Kind::landmark, Kind::smoke, Kind::flag, Kind::glow}) {
        addSlots(puppet, kind, pictureOf(kind, name, recipe, size));
    }
}

void Movement::addSlots(Puppet& puppet, Kind kind, const Picture& picture) {
    size_t count = 0;
    for (auto& [level, parts] : _parts) count = std::max(count, parts[kind].size());
    if (kind == Kind::smoke) count *= puffs;
    for (size_t i = 0; i < count; ++i) {
        const std::string slot = nameOf(kind) + std::string("_") + std::to_string(i + 1);
        puppet.skeleton.add(Bone{.name = slot}).add(Slot{.name = slot, .bone = slot});
        if (kind == Kind::landmark && landmarkNamed(_recipe.landmark).drawSpun)
            dressSpin(puppet, slot, picture);
        else
            puppet.wear(slot, nameOf(kind), picture);
        _slots[kind].push_back(slot);
    }
}

void Movement::dressSpin(Puppet& puppet, const std::string& slot, const Picture& picture) const {
    const Landmark& landmark = landmarkNamed(_recipe.landmark);
    const double size = landmarkSize(_parts.at(bestLevel));
    for (int i = 0; i < spinPictures; ++i) {
        const auto draw = [=, recipe = _recipe](Pen& pen) {
            pen.outlined(2.2, [&] {
                pen.scaled(size, size, [&] {
                    landmark.drawSpun(pen, recipe.landmarkFirst, recipe.landmarkSecond,
                                      double(i) / spinPictures);
                });
            });
        };
        puppet.wear(slot, spinPicture(i), {picture.name + "_" + std::to_string(i), picture.room, draw});
    }
}

void Movement::animate(Animation& animation, int level) const {
    const double fullSize = landmarkSize(_parts.at(bestLevel));
    for (const auto& [kind, slots] : _slots) {
        const std::vector<MovingPart>& parts = _parts.at(level).at(kind);
        const size_t slotsPerPart = kind == Kind::smoke ? puffs : 1;
        for (size_t i = 0; i < slots.size(); ++i) {
            SlotMoves& slot = animation.slots[slots[i]];
            if (i / slotsPerPart >= parts.size()) {
                slot.attachment = {{0, std::nullopt}};
                continue;
            }
            const MovingPart& part = parts[i / slotsPerPart];
            BoneMoves& bone = animation.bones[slots[i]];
            slot.attachment = {{0, nameOf(kind)}};
            bone.translate = {{0, part.place.x, -part.place.y}};
            const Moves moves{slot, bone, part.place.x, -part.place.y, double(i) / puffs};
            switch (kind) {
                case Kind::flag:
                    waveFlag(moves, part.colour);
                    break;
                case Kind::smoke:
                    riseSmoke(moves);
                    break;
                case Kind::glow:
                    twinkle(moves);
                    break;
                case Kind::landmark:
                    moveLandmark(moves, landmarkNamed(_recipe.landmark).motion, part.size / fullSize);
                    break;
            }
        }
    }
}

}  // namespace atelier
