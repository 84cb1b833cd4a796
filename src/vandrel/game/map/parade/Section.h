#pragma once

#include "pelk/time/Move.h"
#include "quarlo/map/MapObject.h"
#include "vandrel/config/floats.h"
#include "vandrel/game/map/FunCircle.h"
#include "vandrel/game/map/MapUnit.h"
#include "vandrel/game/map/Passage.h"

#include <array>
#include <memory>
#include <optional>
#include <set>
#include <vector>

namespace vandrel {

class Building;
class Flotilla;
class Section;

/// The first float took its next cell.
struct SectionMoved {
    static constexpr const char* name = "sectionMoved";
    std::shared_ptr<Section> section;
    quarlo::Cell cell;
    int wishedDirection;
};

/// A float of the parade. It follows the one ahead, gives its fun to every building that it reaches, once,
/// and scatters protesters.
class Section : public MapUnit, public std::enable_shared_from_this<Section> {
public:
    /// The run must live as long, and so must the record.
    Section(Flotilla& flotilla, const FloatRecord& record);

    void setPreviousSection(std::shared_ptr<const Section> section) { _previous = std::move(section); }
    void setIsFirstSection(bool first) { _first = first; }
    [[nodiscard]] bool isFirstSection() const { return _first; }
    /// Moves only its picture: its place in the street counts from its first `move`.
    void setPos(quarlo::Cell cell);
    /// Where the first float goes: the head of the run.
    void setLeadPos(quarlo::Cell cell) { _leadPosition = cell; }

    /// A step of the run.
    void move();
    void update(double seconds) override;
    /// The run stands still, and with it all that only the run updates.
    virtual void pause() {}
    virtual void resume() {}

    [[nodiscard]] Flotilla& getFlotilla() const { return _flotilla; }
    [[nodiscard]] int getLength() const { return _record.length.value_or(2); }
    /// Nothing before its first move.
    [[nodiscard]] std::optional<quarlo::Cell> getPos() const { return _position; }
    /// Where it was three moves ago. The next float goes there.
    [[nodiscard]] std::optional<quarlo::Cell> getLastPos() const { return _trail.back(); }
    [[nodiscard]] bool isFinished() const { return _finished && _fading.isDone(); }

    void destroy() override;

protected:
    /// How it enters the street and leaves it.
    virtual void appear();
    virtual void disappear();
    /// Turns it to the place where it goes next.
    virtual void turnTo(pelk::Vec2 place);
    virtual void slideTo(pelk::Vec2 place);
    /// What a group of protesters loses by it.
    [[nodiscard]] virtual double getDamage() const { return _record.funAmount; }

    [[nodiscard]] FunCircle& funCircle() { return _funCircle; }
    void fadeTo(pelk::Color color, double seconds);
    void startParticles();
    void stopParticles();

private:
    [[nodiscard]] std::optional<quarlo::Cell> findTarget() const;
    void startFinishing();
    void damageProtesters();
    void giveFun();
    void giveFunTo(Building& building);

    Flotilla& _flotilla;
    const FloatRecord& _record;
    FunCircle _funCircle;
    quarlo::GameObject _particles;

    std::shared_ptr<const Section> _previous;
    bool _first = false;
    quarlo::Cell _leadPosition;
    std::optional<quarlo::Cell> _position;
    std::array<std::optional<quarlo::Cell>, 3> _trail;  // the newest first

    bool _moving = false, _finished = false;
    Passage<pelk::Vec2> _sliding;
    pelk::Move _fading;
    /// Where it looks: signs of its way on the screen. Nothing before its first turn.
    std::optional<std::pair<bool, bool>> _heading;
    std::vector<std::shared_ptr<Building>> _near;  // kept from move to move: it costs no memory then
    /// Buildings that have had their fun from this float, by their cells: an upgrade replaces the object, not
    /// the cell.
    std::set<std::pair<int, int>> _pleased;
    std::weak_ptr<quarlo::MapObject> _damaged;  // on its last move
};

}  // namespace vandrel
