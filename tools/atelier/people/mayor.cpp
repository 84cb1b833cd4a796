/*
 * Builds the mayor in two steps: mayorsFigure fixes the outfit and leaves skin and hair colour to
 * the caller, then mayor has it dressed and sets the name.
 */
#include "atelier/people/cast.h"

namespace atelier::people {

Figure mayorsFigure(int skin, Colour hair) {
    return {.skin = skin,
            .hair = curls,
            .hat = topHat,
            .top = bandJacket,
            .scarf = mayorsSash,
            .hairColour = hair,
            .topColour = grape,
            .bottomColour = denim,
            .shoeColour = cherry,
            .iris = hazel};
}

Character mayor(int skin, Colour hair) {
    Character who = dressed(mayorsFigure(skin, hair));
    who.name = "The mayor";
    return who;
}

}  // namespace atelier::people
