#pragma once

#include "vandrel/game/map/bubbles/PortraitBubble.h"
#include "vandrel/game/map/parade/Section.h"
#include "vandrel/game/map/peeps/Peep.h"

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

/// The mayor's own float: no wagon, but people on foot. Friends who live in the city come along.
class PeepSection : public Section {
public:
    using Section::Section;

    void update(double seconds) override;
    void pause() override;
    void resume() override;
    void destroy() override;

protected:
    void appear() override;
    void disappear() override;
    void turnTo(pelk::Vec2 /*place*/) override {}
    void slideTo(pelk::Vec2 place) override;
    /// The more people, the braver.
    [[nodiscard]] double getDamage() const override;

private:
    struct Walker {
        std::shared_ptr<Peep> peep;
        std::shared_ptr<PortraitBubble> portrait;
    };

    void gather();
    /// `friendId`: none for the mayor.
    void addWalker(PeepLook look, const std::optional<std::string>& friendId);

    std::vector<Walker> _walkers;
    std::pair<double, double> _heading{-1, -1};  // signs of the last way
    std::optional<pelk::Vec2> _lastPlace;
};

}  // namespace vandrel
