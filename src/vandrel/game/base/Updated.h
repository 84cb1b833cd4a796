#pragma once

#include <memory>

namespace vandrel {

/// What the game's loops call without owning it, such as the parts of a screen. One that dies leaves them by
/// itself.
class Updated {
public:
    Updated() = default;
    virtual ~Updated() = default;
    Updated(const Updated&) = delete;
    Updated& operator=(const Updated&) = delete;

    virtual void update(double seconds) = 0;

private:
    friend class UpdateList;
    // Owns nothing: it only tells whether the object still lives.
    std::shared_ptr<Updated> _alive{this, [](Updated*) {}};
};

}  // namespace vandrel
