#include "vandrel/game/map/parade/Crowd.h"

#include "pelk/base/contains.h"
#include "quarlo/audio/AudioService.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/street/Protesters.h"

#include <algorithm>
#include <cmath>

namespace vandrel {

using quarlo::Cell;

void Crowd::meetAt(Cell cell) {
    const auto group = _map.getObjectOnCell(cell);
    const bool isNew = !pelk::contains(_met, group);
    if (isNew && std::dynamic_pointer_cast<Protesters>(group)) _met.push_back(group);
    if (!_met.empty()) beHeard();
}

/// A group is left behind once no float stands on it, also when the last float was lost there.
void Crowd::follow(std::span<const Cell> path, int length) {
    const auto covered = path.last(std::min(static_cast<std::size_t>(length), path.size()));
    for (const auto& group : std::vector(_met)) {
        const bool isStillMet =
            std::ranges::any_of(covered, [&](Cell cell) { return _map.getObjectOnCell(cell) == group; });
        if (!isStillMet) remove(*group);
    }
    adjustVolume(path, length);
}

void Crowd::remove(const quarlo::MapObject& group) {
    std::erase_if(_met, [&](const auto& met) { return met.get() == &group; });
    if (_met.empty()) silence();
}

double Crowd::getSlowdown() const {
    if (_isHappy) return 1;
    return std::pow(tables().misc.flotillaSlowdownFromProtesters, static_cast<double>(_met.size()));
}

void Crowd::setHappy(bool isHappy) {
    _isHappy = isHappy;
    if (!_noise) return;
    silence();
    beHeard();
}

void Crowd::beHeard() {
    if (_noise) return;
    _noise = quarlo::audioService().playSound(_isHappy ? "happy_crowd" : "protesters");
    if (_noise) _noise->setLooping(true);
}

void Crowd::silence() {
    if (_noise) _noise->stop();
    _noise.reset();
}

/// The farther behind the head the nearest group stands, the quieter it is.
void Crowd::adjustVolume(std::span<const Cell> path, int length) const {
    if (!_noise) return;
    constexpr double PROTESTERS_MAX_SOUND = 0.8;
    int distance = 1;
    const int seen = std::min(length, static_cast<int>(path.size()) - 1);
    for (int i = 1; i <= seen; ++i) {
        if (std::dynamic_pointer_cast<Protesters>(_map.getObjectOnCell(path[path.size() - 1 - i]))) {
            distance = i;
            break;
        }
    }
    _noise->setVolume(PROTESTERS_MAX_SOUND / distance);
}

}  // namespace vandrel
