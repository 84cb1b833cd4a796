#include "atelier/sound/Room.h"

#include <array>
#include <cstddef>

namespace atelier {
namespace {

/// Gives back what it heard a while ago, a little softer and duller each time.
class Echo {
public:
    explicit Echo(int delay) : _line(static_cast<size_t>(delay)) {}

    float heard() const { return _line[_at]; }
    void hear(float sample) {
        _dull += 0.45f * (sample - _dull);
        _line[_at] = _dull;
        _at = (_at + 1) % _line.size();
    }

private:
    std::vector<float> _line;
    size_t _at = 0;
    float _dull = 0;
};

}  // namespace

void addRoom(Wave& wave, double amount, bool loop) {
    if (amount <= 0) return;
    // Four walls that throw the sound to each other; their distances share no common measure.
    std::array<Echo, 4> walls{Echo(1499), Echo(1889), Echo(2381), Echo(2999)};
    constexpr float kept = 0.41f;
    const auto wet = static_cast<float>(amount);

    // The first round of a loop only fills the room with its own end.
    const Wave dry = wave;
    for (int round = loop ? 0 : 1; round < 2; round++) {
        for (int i = 0; i < dry.size(); i++) {
            const float a = walls[0].heard(), b = walls[1].heard(), c = walls[2].heard(),
                        d = walls[3].heard();
            walls[0].hear(dry.left[i] + kept * (a + b + c + d));
            walls[1].hear(dry.right[i] + kept * (a - b + c - d));
            walls[2].hear(dry.right[i] + kept * (a + b - c - d));
            walls[3].hear(dry.left[i] + kept * (a - b - c + d));
            if (round == 0) continue;
            wave.left[i] = dry.left[i] + wet * (a + c);
            wave.right[i] = dry.right[i] + wet * (b + d);
        }
    }
}

}  // namespace atelier
