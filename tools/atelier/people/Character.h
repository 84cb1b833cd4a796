#pragma once

#include "atelier/people/Brush.h"
#include "atelier/people/Figure.h"

#include <functional>
#include <string>
#include <vector>

namespace atelier::people {

// --- what somebody feels

enum class Eyes { open, wide, staring, laughing, winking, half, asleep, dizzy };
enum class Mouth { smile, grin, laugh, round, hum, wobble, sulk, content, snore };
struct Face {
    Eyes eyes = Eyes::open;
    Mouth mouth = Mouth::smile;
    double brow = 0;  // cross below 0, worried above
    double lift = 0;  // of both brows
    double cock = 0;  // of one alone
    Spot turn{0, 0};  // shifts the face on the head: the head turns
    Spot gaze{0, 0};
    bool hasTears = false;
};
inline constexpr Face glad{}, laughing{Eyes::laughing, Mouth::laugh, 0, 2},
    amazed{Eyes::staring, Mouth::round, 0, 4}, grumpy{Eyes::half, Mouth::sulk, -6, -2},
    worried{Eyes::wide, Mouth::wobble, 6, 2}, smug{Eyes::half, Mouth::grin},
    singing{Eyes::laughing, Mouth::round, 0, 3}, asleep{Eyes::asleep, Mouth::snore},
    dizzy{Eyes::dizzy, Mouth::wobble};

// --- how somebody stands

/// Something to hold, drawn around its grip.
using Thing = std::function<void(Brush&)>;
enum class Hand { fist, open, pointing };
/// What the game can tint apart from the rest.
enum Layer : unsigned {
    bodyLayer = 1,
    legsLayer = 2,
    topLayer = 4,
    scarfLayer = 8,
    hairLayer = 16,
    hatLayer = 32
};

/// Hands and feet go where the mood wants them; elbows and knees follow. The origin lies between the feet and
/// the head's middle 161 above it. Poses are put together from others:
///
///     const Pose cheering = Pose().left(-56, -150, Hand::open).right(56, -150, Hand::open).feels(laughing);
struct Pose {
    Face face{};
    Spot hands[2] = {{-39, -60}, {39, -60}};
    Hand shapes[2] = {Hand::fist, Hand::fist};
    Spot feet[2] = {{-12, -5}, {12, -5}};
    double lean = 0, tilt = 0;  // degrees, of the whole body and of the head
    double spirit = 0;          // the helper's hair: at -1 it hangs, at 1 it stands up
    bool isBust = false, isFromBehind = false;
    unsigned layers = ~0U;  // what to draw of somebody `dressed`
    struct Held {
        Thing thing;
        Spot place;
        double scale, degrees;
    };
    std::vector<Held> held{}, raised{};  // between body and hands; behind everything

    [[nodiscard]] Pose left(double x, double y, Hand shape = Hand::fist) const;
    [[nodiscard]] Pose right(double x, double y, Hand shape = Hand::fist) const;
    [[nodiscard]] Pose stepping(Spot leftFoot, Spot rightFoot) const;
    [[nodiscard]] Pose leaning(double body, double head = 0) const;
    [[nodiscard]] Pose feels(const Face& mood) const;  // keeps where the head turns
    [[nodiscard]] Pose looking(double x, double y = 0) const;
    [[nodiscard]] Pose holds(Thing thing, double x, double y, double scale = 1, double degrees = 0) const;
    [[nodiscard]] Pose raises(Thing thing, double x, double y, double scale = 1, double degrees = 0) const;
    [[nodiscard]] Pose fromBehind() const;
    /// Without legs: for windows, tubs and portraits.
    [[nodiscard]] Pose bust() const;

    [[nodiscard]] bool shows(Layer layer) const { return (layers & layer) != 0; }
};
[[nodiscard]] Pose walking();
[[nodiscard]] Pose running();
[[nodiscard]] Pose cheering();
[[nodiscard]] Pose waving();

// --- who it is

enum Feature : unsigned { brows = 1, lashes = 2, freckles = 4, moustache = 8, beard = 16 };

/// Clothes, hair and hat, from back to front. What belongs to the head is drawn around its middle.
struct Costume {
    using Part = std::function<void(Brush&, const Pose&)>;
    Part behindHead{}, behindBody{}, body{}, neck{}, head{};
};

struct Character {
    std::string name;
    int build = 1, skin = 1;
    Colour hair = brown, cloth = cherry, legs = denim, shoes = cherry, iris = hazel;
    double sleeve = 0.84, trouser = 0.92;  // shares of arm and leg that cloth covers; 0 is bare
    unsigned features = 0;
    Costume costume{};

    [[nodiscard]] bool has(Feature feature) const { return (features & feature) != 0; }
};

/// Anybody put together from the parts of the player's figure, free to act.
[[nodiscard]] Character dressed(const Figure& figure, unsigned features = 0);

void act(Brush& brush, double x, double y, double scale, const Character& who, const Pose& pose = {});
/// The soft shadow between somebody's feet.
void groundShadow(Brush& brush, double x, double y, double halfWidth);

}  // namespace atelier::people
