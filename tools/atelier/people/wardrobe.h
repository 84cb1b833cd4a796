#pragma once

#include "atelier/people/Figure.h"
#include "atelier/people/body.h"

#include <stdexcept>
#include <string>

namespace atelier::people {

// How everything that people wear is drawn.
inline constexpr int eyesCount = 4, lipsCount = 4, hairCount = 12, hatCount = 26, glassesCount = 9,
                     topCount = 10, bottomCount = 8, shoesCount = 5, scarfCount = 7, heldCount = 30;
/// The number of one of them, counted from 1; 0 is none. Throws when a recipe names more than there are.
[[nodiscard]] inline int kindAmong(int count, int number, const std::string& what) {
    if (number >= 0 && number <= count) return number;
    throw std::runtime_error("there is no \"" + what + "\" " + std::to_string(number) + "; there are " +
                             std::to_string(count));
}

// --- on the head, around its middle
/// Three layers: behind the body, below the hat's brim, and the crown, which most hats replace.
enum class HairLayer { back, fringe, crown };
void drawHair(Brush& brush, int kind, HairLayer layer, Colour colour = hairBase);
[[nodiscard]] bool showsCrown(int hat);
void drawHat(Brush& brush, int kind);
void drawHatBack(Brush& brush, int kind);
void drawTopHat(Brush& brush, Colour felt, Colour band);
void drawBobbleHat(Brush& brush, Colour wool, Colour rim);
void drawGlasses(Brush& brush, int kind);

// The face of the player's figure, whose iris and lips the game tints.
void drawEyes(Brush& brush, int kind);
/// Closed lids in the colour of the skin, for blinking and laughing with every kind of eyes.
void drawLids(Brush& brush);
void drawLips(Brush& brush, int kind);

// --- clothes
void drawTop(Brush& brush, int kind, const Build& build, Colour colour = clothBase);
void drawTopBack(Brush& brush, int kind, Colour colour = clothBase);
void drawSleeve(Brush& brush, int kind, const Arm& arm, Colour colour = clothBase);
// Gold, snow and prints, which keep their own colour when the cloth is tinted.
void drawTopTrim(Brush& brush, int kind, const Build& build);
void drawSleeveTrim(Brush& brush, int kind, const Arm& arm);

void drawBottom(Brush& brush, int kind, const Build& build, Colour colour = clothBase);
void drawBottomLeg(Brush& brush, int kind, const Build& build, double side, Colour colour = clothBase);
/// Bibs and wide skirts, which lie over every top.
void drawBottomFront(Brush& brush, int kind, const Build& build, Colour colour = clothBase);
void drawShoe(Brush& brush, int kind, const Build& build, double side, Colour colour = clothBase);

void drawScarf(Brush& brush, int kind, const Build& build);
void drawScarfFromBehind(Brush& brush, int kind, const Build& build);
/// A thing in the hand: behind the fist, so that the hand closes around it.
void drawHeld(Brush& brush, int kind, const Arm& arm);

}  // namespace atelier::people
