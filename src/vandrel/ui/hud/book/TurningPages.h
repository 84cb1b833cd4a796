#pragma once

#include "vandrel/ui/hud/book/PaperSheet.h"
#include "vandrel/ui/hud/book/Spread.h"
#include "vandrel/ui/hud/book/paperShaders.h"

#include <functional>
#include <memory>
#include <string>

namespace vandrel {

/// The paper of the open magazine: the two pages of a chapter lie there, and a sheet or the cover is turned
/// over them.
class TurningPages {
public:
    static constexpr double PAGE_TURN_TIME = 1, COVER_SLIDE_TIME = 2.5;  ///< seconds
    static constexpr double priority = 200000;                           ///< of what is being turned

    /// Compiled once and kept from one opening to the next: that takes long.
    struct Shaders {
        PageTurnShader turning;
        std::shared_ptr<pelk::Shader> lying = createPageShader();
    };
    TurningPages(std::shared_ptr<pelk::Layer> layer, Shaders& shaders, int chapter);

    // One of these two comes before anything else.

    void lieOpen();
    /// Lets the closed magazine slide in on its back. It begins to open just before `then`.
    void slideIn(const std::shared_ptr<quarlo::Rig>& back, std::function<void()> then);

    /// Leafs on or back.
    void turnTo(int chapter);
    /// Each frame of a turn. true when it has ended.
    bool update(double seconds);
    [[nodiscard]] bool isTurning() const { return _turn != nullptr; }

    /// The chapter that lies there; during a turn the one before.
    [[nodiscard]] Spread& spread() const { return *_spread; }
    /// The "left" or "right" page that lies there during a turn, or the one that moves. nullptr for a page
    /// that isn't there.
    [[nodiscard]] quarlo::Rig* findPage(const std::string& side, bool moving) const;

private:
    struct Turn {
        explicit Turn(const Shaders& shaders) : sheet(shaders.turning.shader()) {}

        PaperSheet sheet;
        std::unique_ptr<Spread> next;              // none behind the cover
        std::shared_ptr<quarlo::Rig> cover, back;  // none of another page
        bool isForward = true;
        double progress = 0;
    };
    /// The sheet's front is a right page, its back the left page of the chapter behind.
    [[nodiscard]] Spread& before() const { return _turn->isForward ? *_spread : *_turn->next; }
    [[nodiscard]] Spread& behind() const { return _turn->isForward ? *_turn->next : *_spread; }
    void end();

    std::shared_ptr<pelk::Layer> _layer;
    Shaders& _shaders;
    PaperSheet _lying;
    std::unique_ptr<Spread> _spread;
    std::unique_ptr<Turn> _turn;
};

}  // namespace vandrel
