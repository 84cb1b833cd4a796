#include "atelier/people/cast.h"
#include "atelier/people/wardrobe.h"

namespace atelier::people {

Figure mayorsFigure(int skin, Colour hair) {
    return {.skin = skin,
            .hair = 9,
            .hat = 2,
            .top = 5,
            .bottom = 1,
            .shoes = 1,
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
