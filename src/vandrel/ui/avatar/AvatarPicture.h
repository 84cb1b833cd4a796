#pragma once

#include "pelk/base/WhileAlive.h"
#include "pelk/render/Texture.h"
#include "pelk/time/Task.h"

#include <memory>
#include <string>

namespace vandrel {

/// The player's own figure as a picture that stays between runs. It is drawn beside the game, a bit in each
/// frame.
class AvatarPicture {
public:
    AvatarPicture();
    ~AvatarPicture();

    /// The whole figure. Empty while there is none; then one is drawn.
    [[nodiscard]] std::string getAvatarImagePath();
    /// Draws the saved avatar anew, once the loading screen is gone.
    void prerenderStaticCharacter();

private:
    pelk::Task draw();
    pelk::Task drawOnce();
    void tell(bool isWritten);
    void unpack();
    pelk::Task announce();

    bool _isOwed = false;  // whether it is to be drawn
    // It stays in memory, for it takes half a frame to unpack.
    std::shared_ptr<pelk::Texture> _unpacked;
    pelk::TaskHandle _drawing, _announcing;
    pelk::WhileAlive _whileAlive;
};

}  // namespace vandrel
