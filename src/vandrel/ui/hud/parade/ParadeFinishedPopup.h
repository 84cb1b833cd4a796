#pragma once

#include "vandrel/game/base/Updated.h"
#include "vandrel/game/map/Passage.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/ui/base/Screen.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace vandrel {

struct ParadeResult;

/// The magazine writes about the parade: why it ended, and what it has brought. The fun and the coins are
/// counted up before the player's eyes.
class ParadeFinishedPopup : public Screen, public Updated {
public:
    struct EVENTS {
        static constexpr const char* ClosedParadeFinishedPopup = "closedParadeFinishedPopup";
    };

    /// `then`: the player has read it.
    ParadeFinishedPopup(const ParadeResult& result, std::function<void()> then);

    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    void hide() override;
    void update(double seconds) override;

private:
    struct Number {
        quarlo::LocalizedString name;
        double value;
        std::string unit{};
        std::shared_ptr<quarlo::Rig> row{};
    };

    void comeIntoView(quarlo::SkeletonObject& cover);
    void addStatistics();
    void showNumbers(double part);
    void showSharing();

    std::shared_ptr<const Flotilla> _flotilla;
    std::function<void()> _then;
    std::vector<Number> _numbers;
    Passage<double> _counting;
    bool _isSharing = false;
};

}  // namespace vandrel
