#pragma once

#include "pelk/base/WhileAlive.h"
#include "pelk/render/Texture.h"
#include "pelk/time/Task.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/player/people/faces.h"

#include <deque>
#include <memory>
#include <set>
#include <string>

namespace vandrel {

/// Draws figures as pictures that stay between runs: the player's own, whole, for covers, and everybody's
/// faces. They are drawn beside the game, a bit in each frame.
class AvatarPicture : public quarlo::EventHandler {
public:
    AvatarPicture();
    ~AvatarPicture() override;

    /// The whole figure. Empty while there is none; then one is drawn.
    [[nodiscard]] std::string getAvatarImagePath();
    /// Draws the saved avatar anew, once the loading screen is gone.
    void prerenderStaticCharacter();

    void handleEvent(const quarlo::Event& event) override;

private:
    struct Frame;
    static const Frame whole, face;

    void start();
    pelk::Task draw();
    pelk::Task drawOnce(AvatarConfig avatar, const Frame& frame, std::string path);
    void tell(const std::string& path, bool isWritten);
    void unpack();
    pelk::Task announce();

    bool _isOwed = false;  // whether the player's own picture is to be drawn
    std::deque<MissingFace> _missingFaces;
    std::set<std::string> _awaited;  // paths of faces that were asked for and aren't written yet
    bool _hasNewFaces = false;       // since FACES_DRAWN was fired
    // The player's own picture stays in memory, for it takes half a frame to unpack.
    std::shared_ptr<pelk::Texture> _unpacked;
    pelk::TaskHandle _drawing, _announcing;
    pelk::WhileAlive _whileAlive;
};

}  // namespace vandrel
