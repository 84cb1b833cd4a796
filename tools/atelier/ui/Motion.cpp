#include "atelier/ui/Motion.h"

#include "atelier/ui/words.h"

#include <map>
#include <stdexcept>

namespace atelier {

namespace {

// From outside, a little too far, and back.
Motion slideIn(double x, double y) {
    return {.move = {{0, x, y, easeOut}, {0.26, -x * 0.04, -y * 0.04, easeInOut}, {0.35, 0, 0}}};
}

Motion slideOut(double x, double y) { return {.move = {{0, 0, 0, easeIn}, {0.25, x, y}}}; }

Motion breathe(double seconds, double size) {
    return {.scale = {{0, 1, 1, easeInOut}, {seconds / 2, size, size, easeInOut}, {seconds, 1, 1}}};
}

// Turns go the shorter way between two keys, so a whole one takes four steps.
Motion spin(double seconds, int turns) {
    Motion motion;
    for (int quarter = 0; quarter <= 4 * turns; ++quarter)
        motion.turn.push_back({seconds * quarter / 4, -90.0 * quarter});
    return motion;
}

const Motion pop{.scale = {{0, 0.6, 0.6, easeOut},
                           {0.18, 1.06, 1.06, easeInOut},
                           {0.24, 0.98, 0.98, easeInOut},
                           {0.30, 1, 1}},
                 .fade = {{0, 0}, {0.08, 1}}};
const Motion leave{.scale = {{0, 1, 1}, {0.05, 1.04, 1.04, easeIn}, {0.16, 0.7, 0.7}},
                   .fade = {{0, 1}, {0.05, 1}, {0.16, 0}}};

// Windows. What the game lays over them is there at once and gone at once, so their paper must be too.
const Motion open{.scale = {{0, 0.95, 0.95, easeOut}, {0.1, 1.02, 1.02, easeInOut}, {0.2, 1, 1}}};
const Motion shut{.scale = {{0, 1, 1}, {0.05, 0.97, 0.97}}, .fade = {{0, 0.75}, {0.05, 0}}};

}  // namespace

Motion motionNamed(const std::string& preset) {
    const std::vector<std::string> words = splitWords(preset, ':');
    const auto number = [&](double usual) { return words.size() > 1 ? numberIn(words[1]) : usual; };
    const std::string& name = words.front();

    if (name == "rest" || name == "hold") return {};
    if (name == "pop") return pop;
    if (name == "leave") return leave;
    if (name == "open") return open;
    if (name == "shut") return shut;
    if (name == "bob") return {.move = {{0, 0, 0, easeInOut}, {0.8, 0, number(8), easeInOut}, {1.6, 0, 0}}};
    if (name == "pulse") return breathe(0.9, number(1.12));
    if (name == "swell") return breathe(0.35, number(1.3));
    if (name == "sway") {
        const double angle = number(4);
        return {.turn = {{0, -angle, easeInOut}, {0.9, angle, easeInOut}, {1.8, -angle}}};
    }
    if (name == "spin") return spin(number(1.2), words.size() > 2 ? static_cast<int>(numberIn(words[2])) : 1);
    if (name == "slide-up") return slideIn(0, -number(400));
    if (name == "slide-down") return slideIn(0, number(400));
    if (name == "slide-left") return slideIn(number(400), 0);
    if (name == "slide-right") return slideIn(-number(400), 0);
    if (name == "out-up") return slideOut(0, number(400));
    if (name == "out-down") return slideOut(0, -number(400));
    if (name == "out-left") return slideOut(-number(400), 0);
    if (name == "out-right") return slideOut(number(400), 0);
    if (name == "fade-in") return {.fade = {{0, 0}, {number(0.2), 1}}};
    if (name == "fade-out") return {.fade = {{0, 1}, {number(0.2), 0}}};
    throw std::runtime_error("There is no motion \"" + name + "\"");
}

}  // namespace atelier
