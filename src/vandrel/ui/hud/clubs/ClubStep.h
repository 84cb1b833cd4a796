#pragma once

#include "vandrel/ui/base/Screen.h"
#include "vandrel/ui/base/ScreenKeyboard.h"

#include <functional>
#include <string>
#include <vector>

namespace vandrel {

/// Something to decide about a club: a step on the way to a new one, or a change to one that is there.
class ClubStep : public Screen {
public:
    enum class Of { newClub, ownClub };
    /// The player is content with what stands there.
    std::function<void()> onNext;

protected:
    struct Look {
        std::string name;
        quarlo::RigSettings panel;
        std::string next;  ///< the slot of the button that leads on
        std::vector<quarlo::UIDescription> others{};
    };
    explicit ClubStep(Look look);

    /// false while something is missing: the player has been told what.
    [[nodiscard]] virtual bool isComplete() { return true; }
    [[nodiscard]] ScreenKeyboard& keyboard() { return _keyboard; }

private:
    void goOn();

    ScreenKeyboard _keyboard;
};

}  // namespace vandrel
