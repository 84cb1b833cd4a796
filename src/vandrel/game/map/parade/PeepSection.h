#pragma once

#include "vandrel/game/map/Passage.h"
#include "vandrel/game/map/bubbles/PortraitBubble.h"
#include "vandrel/game/map/parade/Section.h"
#include "vandrel/game/map/peeps/Peep.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// The mayor's own float: no wagon, but people on foot, in a light that leads the eye to them. The friends
/// who live in the city come along.
class PeepSection : public Section {
public:
    using Section::Section;

    /// The light and the faces lean over there; the people follow.
    void leadTo(int direction) override;
    void update(double seconds) override;
    void destroy() override;

protected:
    void appear() override;
    void disappear() override;
    void turnTo(pelk::Vec2 /*place*/) override {}
    void slideTo(pelk::Vec2 place) override;
    /// Each friend who walks along adds to it.
    [[nodiscard]] double getDamage() const override;

private:
    struct Walker {
        std::shared_ptr<Peep> peep;
        std::shared_ptr<PortraitBubble> portrait;
        pelk::Vec2 place;  // within the group, seen along its way
        double size;
    };

    void gather();
    /// `friendId`: none for the mayor.
    void addWalker(PeepLook look, const std::optional<std::string>& friendId);

    std::vector<Walker> _walkers;
    quarlo::GameObject _light{getLayer()};  // on the road under their feet
    double _sinceAppeared = 0;
    bool _isPaperDue = false;
    Passage<double> _leaning;
    pelk::Vec2 _lean;  // the way that they lean to
};

}  // namespace vandrel
