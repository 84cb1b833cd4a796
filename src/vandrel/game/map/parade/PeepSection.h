#pragma once

#include "vandrel/game/map/parade/Section.h"
#include "vandrel/game/map/peeps/Peep.h"

#include <memory>
#include <vector>

namespace vandrel {

/// The mayor's own float: no wagon, but people on foot. The friends who live in the city come along.
class PeepSection : public Section {
public:
    static constexpr const char* kClassName = "vandrel.game.map.parade.PeepSection";

    using Section::Section;

    void update(double seconds) override;
    void pause() override;
    void resume() override;
    void destroy() override;

protected:
    void startMoving() override;
    void startFinishing() override;
    void turnTo(pelk::Vec2 /*place*/) override {}
    void slideTo(pelk::Vec2 place) override;
    /// The more people, the braver.
    [[nodiscard]] double getDamage() const override;

private:
    struct Walker {
        std::unique_ptr<Peep> peep;
        pelk::Vec2 place;  // within the group, seen along its way
    };

    void gather();
    void fadeWalkers(double alpha);

    std::vector<Walker> _walkers;
    Passage<double> _fadingWalkers;
    double _walkersAlpha = 0;
    bool _paused = false;
};

}  // namespace vandrel
