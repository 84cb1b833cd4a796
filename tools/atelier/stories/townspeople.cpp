#include "atelier/stories/townspeople.h"

#include "atelier/people/wardrobe.h"

#include <utility>

namespace atelier::stories {

namespace {

const Build& buildOf(const Character& who) { return builds[static_cast<size_t>(who.build)]; }
Colour skinOf(const Character& who) { return skins[static_cast<size_t>(who.skin)]; }

Character townsperson(Figure figure, unsigned features = 0) {
    figure.iris = hazel;
    return dressed(figure, features);
}

// Nothing above the hips but what belongs to an office.
Character undressed(Character who) {
    who.sleeve = 0;
    who.costume.body = [build = buildOf(who), skin = skinOf(who)](Brush& brush, const Pose&) {
        brush.solid(torso(build, 0, -58), skin);
    };
    return who;
}

void wearAlso(Costume::Part& part, Costume::Part more) {
    part = [first = std::move(part), more = std::move(more)](Brush& brush, const Pose& pose) {
        if (first) first(brush, pose);
        more(brush, pose);
    };
}

void drawApron(Brush& brush, const Build& build) {
    const double hip = build.hip;
    const Shape apron = smooth({corner(-14, -104),
                                corner(14, -104),
                                {18, -84},
                                corner(hip + 4, -70),
                                corner(hip + 6, -34),
                                {0, -30},
                                corner(-hip - 6, -34),
                                corner(-hip - 4, -70),
                                {-18, -84}});
    brush.solid(apron, snow, {2.8, {3, 3}});
}

}  // namespace

// --- mayors

Character bareheadedMayor() {
    Figure figure = mayorsFigure();
    figure.hat = bareHead;
    return dressed(figure);
}

Character bathingMayor() {
    Character who = undressed(mayor());
    who.costume.neck = [](Brush& brush, const Pose&) { drawScarf(brush, mayorsSash, builds[1]); };
    return who;
}

Character holidayMayor() {
    Figure figure = mayorsFigure();
    figure.hat = bareHead;
    figure.top = striped;
    figure.topColour = coral;
    figure.bottom = shorts;
    return dressed(figure);
}

Character oldMayor() {
    Character who = townsperson({.skin = 0,
                                 .hair = curls,
                                 .hat = topHat,
                                 .top = raincoat,
                                 .hairColour = silver,
                                 .topColour = hex(0x6C7FB0),
                                 .bottomColour = hex(0x5E5A8C),
                                 .shoeColour = ink},
                                moustache);
    wearAlso(who.costume.head, [](Brush& brush, const Pose&) { drawTopHat(brush, hex(0x5E5A8C), silver); });
    return who;
}

Character oldMayorAsBaby() {
    Character who = undressed(oldMayor());
    who.trouser = 0;
    return who;
}

// --- at work

Character musician(HatKind hat) {
    return townsperson({.skin = 3,
                        .hair = hat == bandHat ? flatTop : curls,
                        .hat = hat,
                        .top = bandJacket,
                        .hairColour = black,
                        .topColour = cherry,
                        .bottomColour = white,
                        .shoeColour = hex(0x5E5A8C)});
}

Character baker() {
    Character who = townsperson({.build = 2,
                                 .hair = bald,
                                 .top = shirt,
                                 .hairColour = brown,
                                 .topColour = sky,
                                 .bottomColour = denim,
                                 .shoeColour = coral},
                                moustache);
    wearAlso(who.costume.body, [](Brush& brush, const Pose& pose) {
        if (!pose.isFromBehind) drawApron(brush, builds[2]);
    });
    return who;
}

namespace {

Figure inUniform(Figure figure) {
    figure.hat = helmet;
    figure.top = raincoat;
    figure.topColour = hex(0x4C62B4);
    figure.bottomColour = ink;
    figure.shoeColour = sun;
    return figure;
}

}  // namespace

Character fireman() { return townsperson(inUniform({.skin = 2, .hair = sideWave, .hairColour = black})); }
Character firewoman() {
    return townsperson(inUniform({.skin = 0, .hair = braids, .hairColour = blond}), lashes);
}

Character builder(HatKind hat) {
    return townsperson({.skin = hat == helmet ? 3 : 0,
                        .hair = hat == helmet ? curls : bob,
                        .hat = hat,
                        .top = shirt,
                        .hairColour = hat == helmet ? black : ginger,
                        .topColour = tangerine,
                        .bottomColour = blue,
                        .shoeColour = brown});
}

Character sweeper() {
    return townsperson({.skin = 2,
                        .hair = curls,
                        .hat = cap,
                        .top = shirt,
                        .hairColour = black,
                        .topColour = teal,
                        .bottomColour = blue,
                        .shoeColour = brown});
}

Character clerk() { return undressed(townsperson({.hair = spikes, .top = shirt, .hairColour = blond})); }

// --- young and old

Character girl() {
    return townsperson({.build = 0,
                        .skin = 4,
                        .hair = buns,
                        .top = tunic,
                        .bottom = skirt,
                        .hairColour = black,
                        .topColour = sun,
                        .bottomColour = sun,
                        .shoeColour = magenta},
                       lashes);
}

Character redhead() {
    return townsperson({.build = 0,
                        .skin = 0,
                        .hair = ponytail,
                        .top = tunic,
                        .bottom = skirt,
                        .hairColour = ginger,
                        .topColour = sky,
                        .bottomColour = sky,
                        .shoeColour = cherry},
                       lashes | freckles);
}

Character boy() {
    return townsperson({.build = 0,
                        .skin = 0,
                        .hair = mushroom,
                        .glasses = 1,
                        .top = striped,
                        .bottom = shorts,
                        .hairColour = ginger,
                        .topColour = teal,
                        .bottomColour = blue,
                        .shoeColour = coral});
}

Character conductor() {
    return townsperson({.build = 0,
                        .skin = 3,
                        .hair = braids,
                        .hat = bobbleHat,
                        .top = raincoat,
                        .hairColour = black,
                        .topColour = sun,
                        .bottomColour = blue,
                        .shoeColour = cherry},
                       lashes);
}

Character grandmother() {
    return townsperson({.build = 2,
                        .skin = 0,
                        .hair = topKnot,
                        .glasses = 1,
                        .top = tunic,
                        .bottom = skirt,
                        .hairColour = silver,
                        .topColour = lilac,
                        .bottomColour = lilac,
                        .shoeColour = cherry},
                       lashes);
}

// --- of some standing

Character queen(HatKind hat) {
    return townsperson({.build = 2,
                        .skin = 0,
                        .hair = curls,
                        .hat = hat,
                        .top = tunic,
                        .bottom = longSkirt,
                        .hairColour = silver,
                        .topColour = magenta,
                        .bottomColour = magenta,
                        .shoeColour = sun},
                       lashes);
}

Character rival() {
    return townsperson({.skin = 0,
                        .hair = sideWave,
                        .top = raincoat,
                        .hairColour = blond,
                        .topColour = blue,
                        .bottomColour = ink,
                        .shoeColour = brown});
}

Character gentleman(Colour coat) {
    return townsperson({.skin = 0,
                        .hair = sideWave,
                        .top = raincoat,
                        .hairColour = ginger,
                        .topColour = coat,
                        .bottomColour = denim,
                        .shoeColour = brown},
                       beard);
}

Character lady(Colour dress) {
    return townsperson({.skin = 2,
                        .hair = longHair,
                        .hat = flower,
                        .top = tunic,
                        .bottom = skirt,
                        .hairColour = black,
                        .topColour = dress,
                        .bottomColour = dress,
                        .shoeColour = sun},
                       lashes);
}

// --- crowds

Character cousin(int hair, Colour shirtColour, HatKind hat, int glasses, int skin) {
    return townsperson({.build = 0,
                        .skin = skin,
                        .hair = hair,
                        .hat = hat,
                        .glasses = glasses,
                        .top = hair % 2 ? hoodie : striped,
                        .hairColour = ginger,
                        .topColour = shirtColour});
}

Character tourist(Colour hair, HatKind hat, Colour shirtColour, int build, int skin) {
    return townsperson({.build = build,
                        .skin = skin,
                        .hair = sideWave,
                        .hat = hat,
                        .top = shirt,
                        .hairColour = hair,
                        .topColour = shirtColour});
}

}  // namespace atelier::stories
