#pragma once

#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/ui/base/Screen.h"

#include <functional>
#include <memory>

namespace vandrel {

struct ParadeResult;

/// The magazine writes about the parade: why it ended, and what it has brought.
class ParadeFinishedPopup : public Screen {
public:
    struct EVENTS {
        /// Also when another screen covers it.
        static constexpr const char* ClosedParadeFinishedPopup = "closedParadeFinishedPopup";
    };

    /// `then`: the player has read it.
    ParadeFinishedPopup(const ParadeResult& result, std::function<void()> then);

private:
    void watchView();
    void addStatistics();
    void showSharing();

    std::shared_ptr<const Flotilla> _flotilla;
    double _coins;  ///< before the rewards that are paid after the run
    std::function<void()> _then;
    bool _isSharing = false;
};

}  // namespace vandrel
