#pragma once

#include <string>
#include <vector>

namespace atelier {

/// One movement in one direction. Whoever goes to the right is the mirrored picture of who goes to the left.
struct FrameCycle {
    std::string name;
    int direction;        // degrees against the clock, 0 is up the screen
    std::string texture;  // with ${part} and ${index} in it
    int frames;           // the last one's number
    double secondsPerFrame;
    bool isMirrored = false;
    bool takesExtraOffset = false;
    int firstFrame = 1;
};

/// The file of frame animations that the game plays; frames count from 1 and have two digits.
[[nodiscard]] std::string frameAnimationsJson(const std::vector<FrameCycle>& cycles);

/// The texture's name for one part and frame.
[[nodiscard]] std::string frameName(std::string texture, const std::string& part, int frame);

}  // namespace atelier
