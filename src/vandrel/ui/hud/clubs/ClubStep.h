#pragma once

#include "vandrel/ui/base/Screen.h"
#include "vandrel/ui/base/ScreenKeyboard.h"

#include <functional>
#include <string>
#include <vector>

namespace vandrel {

/// A popup that decides one thing about a club: a step on the way to a new one, or a change to an existing
/// one.
class ClubStep : public Screen {
public:
    enum class Of { newClub, ownClub };
    /// Asked when the player confirms. It tells the player what stands in the way, if anything, and then
    /// answers false: the popup stays, with all that was entered.
    std::function<bool()> isPossible = [] { return true; };
    /// Called when the player has confirmed and the popup has closed.
    std::function<void()> onNext;

    void hide() override;

protected:
    struct Look {
        std::string name;
        quarlo::RigSettings panel;
        std::string next;  ///< the slot of the button that leads on
        std::vector<quarlo::UIDescription> others{};
    };
    explicit ClubStep(Look look);

    /// Tells the player what is missing, if anything, and returns false then.
    [[nodiscard]] virtual bool isComplete() { return true; }
    [[nodiscard]] ScreenKeyboard& keyboard() { return _keyboard; }

private:
    void goOn();

    ScreenKeyboard _keyboard;
};

}  // namespace vandrel
