#pragma once

#include "atelier/stories/light.h"
#include "atelier/stories/townspeople.h"

namespace atelier::stories {

// What people in the stories hold, ride, eat and trip over. Things stand on their origin unless said
// otherwise, and are held by it.

void put(Brush& brush, const Thing& thing, double x, double y, double scale = 1, double degrees = 0);
[[nodiscard]] Thing flipped(Thing thing);
[[nodiscard]] Thing painted(Shape shape, Colour colour);
/// Around the middle of the head that lost it.
[[nodiscard]] Thing hat(HatKind kind);
/// Things may have a face: one in a picture, or it is nobody's story.
[[nodiscard]] Thing faceOf(const Face& mood);

// --- music
void drawNote(Brush& brush, double x, double y, double scale = 1, Colour colour = ink);
void tuba(Brush& brush);      // its bell opens upwards
void trombone(Brush& brush);  // around its bell, which opens to the left
void drum(Brush& brush);
void drumsticks(Brush& brush);  // in both hands of the drummer, around the drummer's feet

// --- animals; they look to the right
[[nodiscard]] Thing pigeon(Colour colour = road);
void magpie(Brush& brush);
void goose(Brush& brush);  // at a window, crowned
void dog(Brush& brush);
enum class Song { resting, singing };
[[nodiscard]] Thing frog(Song song);
void snailEyes(Brush& brush);

// --- on wheels; they drive to the right
void snailFloat(Brush& brush);
void cakeFloat(Brush& brush);
void wagonFront(Brush& brush);  // draw its passengers first
void lorry(Brush& brush);       // open at the back
void fireEngine(Brush& brush);
void tubFront(Brush& brush);  // full of foam; draw its bather first

// --- food
void candyfloss(Brush& brush);
void pie(Brush& brush);
void cupcake(Brush& brush);
void doughnut(Brush& brush);
[[nodiscard]] Thing iceCream(int scoops);
void carrot(Brush& brush);
void banana(Brush& brush);
void bananaPeel(Brush& brush);
void cocoa(Brush& brush);
void marshmallow(Brush& brush);

// --- tools
void scissors(Brush& brush);  // as long as an arm, around their rivet; the blades open to the left
void suitcase(Brush& brush);
void broom(Brush& brush);
void spyglass(Brush& brush);   // the eye is the origin
void telescope(Brush& brush);  // on its tripod; the eye is the origin
void magnifier(Brush& brush);  // with the eye behind it
void spanner(Brush& brush);
void wateringCan(Brush& brush);
void kettle(Brush& brush);
void fork(Brush& brush);
void lantern(Brush& brush);  // hangs
void umbrella(Brush& brush);
void key(Brush& brush);  // hangs
void handkerchief(Brush& brush);
void openBook(Brush& brush);
void bat(Brush& brush);

// --- worn on head or hips
void blindfold(Brush& brush);
void snorkel(Brush& brush);
void swimmingRing(Brush& brush);

// --- signs
void cone(Brush& brush);
void barrier(Brush& brush);
/// A card with a capital, for stories about spelling.
[[nodiscard]] Thing letterCard(char letter, Colour colour);
void noMusicSign(Brush& brush);
[[nodiscard]] Thing signpostArm(double length, Colour colour);
[[nodiscard]] Thing clockFace(double radius, double hourDegrees, double minuteDegrees);
void calendar(Brush& brush);
/// Hangs from a peg, old and grey.
[[nodiscard]] Thing photograph(const Thing& subject);

// --- plants and parties
[[nodiscard]] Thing geranium(Colour colour);
[[nodiscard]] Thing flowerPot(Colour colour);
void daisy(Brush& brush);
void bouquet(Brush& brush);
[[nodiscard]] Thing pompom(Colour colour);
void drawBalloon(Brush& brush, double x, double y, double scale, Colour colour, Spot hand);
void pinata(Brush& brush);
void drawBunting(Brush& brush, Spot from, Spot to, double sag, double size = 16);
void drawConfetti(Brush& brush, unsigned seed, int count, double lowest = frame.height);
void drawFirework(Brush& brush, double x, double y, double radius, Colour colour);
void drawFallingStar(Brush& brush, double x, double y, double radius);
void basketOfStars(Brush& brush);

// --- furniture
void drawLampPost(Brush& brush, double x, double y, double scale, bool isLit);
[[nodiscard]] Thing armchair(Colour colour);
void drawDesk(Brush& brush, double y);
void telephone(Brush& brush);  // ringing
void bench(Brush& brush);
void ballotBox(Brush& brush);

// --- what moves
void drawShadow(Brush& brush, double x, double y, double halfWidth);
void drawSpeedLine(Brush& brush, Spot from, Spot to, double width = 4);

}  // namespace atelier::stories
