#pragma once

#include "pelk/sound/Sound.h"
#include "quarlo/map/MapObject.h"
#include "vandrel/game/map/StructureMap.h"

#include <memory>
#include <span>
#include <vector>

namespace vandrel {

/// The protesters through whom a parade drives. They slow it down, and are heard.
class Crowd {
public:
    explicit Crowd(const StructureMap& map) : _map(map) {}
    ~Crowd() { silence(); }
    Crowd(const Crowd&) = delete;
    Crowd& operator=(const Crowd&) = delete;

    /// The parade's head has come to this cell.
    void meetAt(quarlo::Cell cell);
    /// The floats have gone on: they stand on the last `length` cells of the path.
    void follow(std::span<const quarlo::Cell> path, int length);
    /// A group that has gone slows nobody.
    void remove(const quarlo::MapObject& group);
    void silence();
    /// They cheer as long as a boost makes peace with them.
    void setHappy(bool isHappy);

    /// What is left of the parade's speed.
    [[nodiscard]] double getSlowdown() const;

private:
    void beHeard();
    void adjustVolume(std::span<const quarlo::Cell> path, int length) const;

    const StructureMap& _map;
    std::vector<std::shared_ptr<quarlo::MapObject>> _met;
    std::shared_ptr<pelk::Sound> _noise;
    bool _isHappy = false;
};

}  // namespace vandrel
