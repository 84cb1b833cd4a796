/*
 * Draws the player's figure as a fixed list of slots, from back to front. Each slot names the
 * joint it turns with, the dye that tints it and a function that paints it in base colours.
 * Drawing the whole figure walks this list, turns the brush around the joint, sets the tint and
 * calls the function; a single slot is drawn the same way but without turning.
 */
#include "atelier/people/Figure.h"

#include "atelier/people/wardrobe.h"

#include <vector>

namespace atelier::people {

namespace {

const Build& residentBuild(const Figure& figure) { return builds[static_cast<size_t>(figure.build)]; }
Arm leftArm(const Figure& figure) { return {residentBuild(figure), -1}; }
Arm rightArm(const Figure& figure) { return {residentBuild(figure), 1}; }

// No gold or print beneath the mayor's sash.
bool showsTrim(const Figure& figure) { return figure.scarf != mayorsSash; }

// Heads have their own middle at the origin.
template <auto draw>
void wornOnHead(Brush& brush, const Figure& figure) {
    // The drawing function is a template argument, not a capture, so each use is a plain function
    // that fits the slot's function pointer.
    brush.at(headMiddle.x, headMiddle.y, 1, 0, [&] { draw(brush, figure); });
}

// No hair colour is passed: the slot's tint turns the base colour into the figure's own.
void hairBack(Brush& b, const Figure& f) { drawHair(b, f.hair, HairLayer::back); }
void hairFringe(Brush& b, const Figure& f) { drawHair(b, f.hair, HairLayer::fringe); }
void hairCrown(Brush& b, const Figure& f) {
    // Hats that hide the crown leave this slot empty, so hair can't poke through them.
    if (showsCrown(f.hat)) drawHair(b, f.hair, HairLayer::crown);
}

// The tint leads from the base colour a part is painted in to the one the figure wants, so each
// base must match what the slot draws with. Without a dye the result is the default tint a new
// brush has.
Tint tintOf(Dye dye, const Figure& figure) {
    switch (dye) {
        case Dye::skin:
            return tintBetween(skinBase, skins[static_cast<size_t>(figure.skin)]);
        case Dye::hair:
            return tintBetween(hairBase, figure.hairColour);
        case Dye::top:
            return tintBetween(clothBase, figure.topColour);
        case Dye::bottom:
            return tintBetween(clothBase, figure.bottomColour);
        case Dye::shoes:
            return tintBetween(clothBase, figure.shoeColour);
        case Dye::iris:
            return tintBetween(irisBase, figure.iris);
        case Dye::none:
            break;
    }
    return {};
}

void turned(Brush& brush, Spot joint, double degrees, const Brush::Drawing& draw) {
    // Moves the origin to the joint, turns, and moves back, so the joint itself stays put: for a
    // joint at (0, -60) that point becomes (0, 0), which no turn shifts, and returns to (0, -60).
    brush.at(joint.x, joint.y, 1, degrees, [&] { brush.at(-joint.x, -joint.y, 1, 0, draw); });
}

void turned(Brush& brush, Joint joint, const Turns& turns, const Brush::Drawing& draw) {
    // Legs and shoes hang on the root and stay still while the torso turns.
    if (joint == Joint::root) return draw();
    // Head and arms turn within the torso's turn, so the angles add up: torso 10 and head 5 tilt
    // the head by 15.
    turned(brush, hips, turns.torso, [&] {
        switch (joint) {
            case Joint::head:
                return turned(brush, neck, turns.head, draw);
            case Joint::armLeft:
                return turned(brush, {-shoulder.x, shoulder.y}, turns.armLeft, draw);
            case Joint::armRight:
                return turned(brush, shoulder, turns.armRight, draw);
            default:
                draw();
        }
    });
}

}  // namespace

std::span<const FigureSlot> figureSlots() {
    using F = const Figure&;
    using B = Brush&;
    // Built once and kept for the whole run, so the span handed out stays valid. The order is the
    // painting order: the held thing comes before the right arm, so the hand covers it, and
    // sleeves follow their arms.
    static const std::vector<FigureSlot> slots = {
        // clang-format off
        {"hat_back", Joint::head, Dye::none, wornOnHead<[](B b, F f) { drawHatBack(b, f.hat); }>},
        {"shirt_back", Joint::torso, Dye::top, [](B b, F f) { drawTopBack(b, f.top); }},
        {"hair_back", Joint::head, Dye::hair, wornOnHead<hairBack>},
        {"leg_left", Joint::root, Dye::skin, [](B b, F f) { drawLeg(b, residentBuild(f), -1); }},
        {"leg_right", Joint::root, Dye::skin, [](B b, F f) { drawLeg(b, residentBuild(f), 1); }},
        {"shoe_left", Joint::root, Dye::shoes, [](B b, F f) { drawShoe(b, f.shoes, residentBuild(f), -1); }},
        {"shoe_right", Joint::root, Dye::shoes, [](B b, F f) { drawShoe(b, f.shoes, residentBuild(f), 1); }},
        {"pants_leg_left", Joint::root, Dye::bottom, [](B b, F f) { drawBottomLeg(b, f.bottom, residentBuild(f), -1); }},
        {"pants_leg_right", Joint::root, Dye::bottom, [](B b, F f) { drawBottomLeg(b, f.bottom, residentBuild(f), 1); }},
        {"body", Joint::torso, Dye::skin, [](B b, F f) { b.solid(torso(residentBuild(f), 0, -58), skinBase); }},
        {"pants", Joint::torso, Dye::bottom, [](B b, F f) { drawBottom(b, f.bottom, residentBuild(f)); }},
        {"shirt", Joint::torso, Dye::top, [](B b, F f) { drawTop(b, f.top, residentBuild(f)); }},
        {"shirt_trim", Joint::torso, Dye::none, [](B b, F f) { if (showsTrim(f)) drawTopTrim(b, f.top, residentBuild(f)); }},
        {"pants_front", Joint::torso, Dye::bottom, [](B b, F f) { drawBottomFront(b, f.bottom, residentBuild(f)); }},
        {"scarf", Joint::torso, Dye::none, [](B b, F f) { drawScarf(b, f.scarf, residentBuild(f)); }},
        {"head", Joint::head, Dye::skin, wornOnHead<[](B b, F) { drawHead(b); }>},
        {"eyes", Joint::head, Dye::iris, wornOnHead<[](B b, F f) { drawEyes(b, f.eyes); }>},
        {"eyes_closed", Joint::head, Dye::skin, wornOnHead<[](B b, F) { drawLids(b); }>},
        {"lips", Joint::head, Dye::none, wornOnHead<[](B b, F f) { drawLips(b, f.lips); }>},
        {"hair_front", Joint::head, Dye::hair, wornOnHead<hairFringe>},
        {"hair_top", Joint::head, Dye::hair, wornOnHead<hairCrown>},
        {"glasses", Joint::head, Dye::none, wornOnHead<[](B b, F f) { drawGlasses(b, f.glasses); }>},
        {"hat", Joint::head, Dye::none, wornOnHead<[](B b, F f) { drawHat(b, f.hat); }>},
        {"arm_left", Joint::armLeft, Dye::skin, [](B b, F f) { drawArm(b, leftArm(f)); }},
        {"sleeve_left", Joint::armLeft, Dye::top, [](B b, F f) { drawSleeve(b, f.top, leftArm(f)); }},
        {"sleeve_left_trim", Joint::armLeft, Dye::none, [](B b, F f) { if (showsTrim(f)) drawSleeveTrim(b, f.top, leftArm(f)); }},
        {"hand_accessory", Joint::armRight, Dye::none, [](B b, F f) { drawHeld(b, f.held, rightArm(f)); }},
        {"arm_right", Joint::armRight, Dye::skin, [](B b, F f) { drawArm(b, rightArm(f)); }},
        {"sleeve_right", Joint::armRight, Dye::top, [](B b, F f) { drawSleeve(b, f.top, rightArm(f)); }},
        {"sleeve_right_trim", Joint::armRight, Dye::none, [](B b, F f) { if (showsTrim(f)) drawSleeveTrim(b, f.top, rightArm(f)); }},
        // clang-format on
    };
    return slots;
}

void drawSlot(Brush& brush, const FigureSlot& slot, const Figure& figure) {
    // The tint ends with the call, so one slot's colour can't reach the next.
    brush.tinted(tintOf(slot.dye, figure), [&] { slot.draw(brush, figure); });
}

void drawFigure(Brush& brush, const Figure& figure, const Turns& turns) {
    for (const FigureSlot& slot : figureSlots()) {
        // The lids lie over the eyes, which are drawn either way, so they are skipped unless the
        // eyes are shut. The check goes by the slot's name, and renaming the slot in the list
        // would leave the lids always drawn.
        if (slot.name == "eyes_closed" && !turns.hasClosedEyes) continue;
        turned(brush, slot.joint, turns,
               [&] { brush.tinted(tintOf(slot.dye, figure), [&] { slot.draw(brush, figure); }); });
    }
}

}  // namespace atelier::people
