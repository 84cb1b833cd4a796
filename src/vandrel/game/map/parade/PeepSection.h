#pragma once

#include "vandrel/game/map/bubbles/PortraitBubble.h"
#include "vandrel/game/map/parade/Section.h"
#include "vandrel/game/map/peeps/Peep.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// The mayor's own float: no wagon, but people on foot. The friends who live in the city come along.
class PeepSection : public Section {
public:
    using Section::Section;

    void update(double seconds) override;
    void destroy() override;

protected:
    void startMoving() override;
    void startFinishing() override;
    void turnTo(pelk::Vec2 /*place*/) override {}
    void slideTo(pelk::Vec2 place) override;
    /// Its own picture stays invisible.
    [[nodiscard]] pelk::Color getColor() const override { return {0, 0, 0, 0}; }
    /// Each friend who walks along adds to it.
    [[nodiscard]] double getDamage() const override;

private:
    struct Walker {
        std::shared_ptr<Peep> peep;
        std::shared_ptr<PortraitBubble> portrait;
        pelk::Vec2 place;  // within the group, seen along its way
    };

    void gather();
    /// `friendId`: none for the mayor.
    void addWalker(PeepLook look, const std::optional<std::string>& friendId);
    void fadeWalkers(double alpha);

    std::vector<Walker> _walkers;
    std::unique_ptr<quarlo::GameObject> _light;  // on the road under the mayor
    Passage<double> _fadingWalkers;
    double _walkersAlpha = 0;
};

}  // namespace vandrel
