#pragma once

#include "atelier/people/Character.h"

#include <vector>

namespace atelier::people {

// The people whom players get to know. Everybody is known by what is on the head, then by one colour.

/// Somebody in the pose that shows them best, before a colour that suits them.
struct Actor {
    Character who;
    Pose pose;
    Colour backdrop;
};

// --- the helper, Nell Pronto: orange springs of hair bursting from a string of pennants
[[nodiscard]] Character helper();
enum class HelperMood { greeting, pointing, cheering, thinking, worried, laughing };
/// She stands at the left edge of what she talks about and is cut off below the hips; mirror her for the
/// right edge.
[[nodiscard]] Pose helperPose(HelperMood mood);

// --- the mayor, before the player changes anything: purple top hat and coat, gold sash
[[nodiscard]] Figure mayorsFigure(int skin = 1, Colour hair = brown);
[[nodiscard]] Character mayor(int skin = 1, Colour hair = brown);

// --- the neighbours, each of whom looks like what they love
[[nodiscard]] Character flora();    // a cupcake
[[nodiscard]] Character juniper();  // a paint brush
[[nodiscard]] Character kofi();     // an ice lolly
[[nodiscard]] Character mabel();    // a well kept garden
[[nodiscard]] Character otto();     // a tuba
[[nodiscard]] Character ottoWithoutTuba();
/// In the order above.
[[nodiscard]] std::vector<Actor> neighbours();

// --- the grumblers, grey from hat to shoe until a parade cheers them up
enum class Temper { sulking, cheered };
[[nodiscard]] Character hush(Temper temper);    // was woken up
[[nodiscard]] Character tut(Temper temper);     // was not asked
[[nodiscard]] Character nimbus(Temper temper);  // has his own weather
/// In the order above, with their signs and the rain cloud.
[[nodiscard]] std::vector<Actor> grumblers(Temper temper, double signSize = 1);
inline constexpr Colour greyCoat = hex(0x8F8AA0), greyDark = hex(0x6E6880), greyPale = hex(0xB9B4C2);

}  // namespace atelier::people
