#pragma once

#include "pelk/render/Texture.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/config/book.h"

#include <memory>
#include <string>
#include <vector>

namespace vandrel {

/// Something that the next level brings, and where its picture lies on the right page.
struct Unlock {
    quarlo::LocalizedString name, description;
    pelk::Vec2 place;  ///< of its middle, from that of the magazine in its units
};

/// The two pages of a chapter: on the left its story, on the right the mission with all that can be won.
class Spread {
public:
    explicit Spread(int chapter);

    [[nodiscard]] int chapter() const { return _chapter; }
    [[nodiscard]] quarlo::Rig& left() const { return *_left; }
    [[nodiscard]] quarlo::Rig& right() const { return *_right; }
    [[nodiscard]] const std::vector<Unlock>& unlocks() const { return _unlocks; }

    /// Writes the leaderboard anew, after the server has sent scores.
    void showScores();

private:
    void addStars(const Chapter& chapter);
    void addUnlocks();

    int _chapter;
    std::shared_ptr<pelk::Texture> _picture;  // may still be on its way when the pages show
    std::shared_ptr<quarlo::Rig> _left, _right;
    std::vector<Unlock> _unlocks;
};

/// The picture of a chapter's left page, which is large, comes into memory while the player does something
/// else. It stays for as long as somebody holds it.
[[nodiscard]] std::shared_ptr<pelk::Texture> readPictureAhead(int chapter);

/// What a star asks for: a time, or how many floats may be lost.
[[nodiscard]] quarlo::LocalizedString starCondition(const StarLevel& level);

}  // namespace vandrel
