#include "vandrel/game/map/parade/Modifiers.h"

#include <utility>
#include "pelk/base/contains.h"

namespace vandrel {

const char* textOf(Modifier modifier) {
    switch (modifier) {
        case Modifier::speed:
            return "speed";
        case Modifier::fun:
            return "fun";
        case Modifier::anti_slow:
            return "anti_slow";
    }
    return "";
}

std::vector<Modifier> Modifiers::runDown(double seconds) {
    for (Active& modifier : _active) modifier.seconds -= seconds;
    std::vector<Modifier> ended;
    for (const Modifier type : {Modifier::speed, Modifier::fun, Modifier::anti_slow}) {
        const auto gone = std::erase_if(_active, [type](const Active& modifier) {
            return modifier.type == type && modifier.seconds <= 0;
        });
        if (gone > 0 && !isActive(type)) ended.push_back(type);
    }
    return ended;
}

std::vector<Modifier> Modifiers::endAll() {
    std::vector<Modifier> ended;
    for (const Active& modifier : std::exchange(_active, {})) ended.push_back(modifier.type);
    return ended;
}

bool Modifiers::isActive(Modifier type) const { return pelk::contains(_active, type, &Active::type); }

double Modifiers::getSpeedFactor() const {
    double factor = 1;
    for (const Active& modifier : _active) {
        if (modifier.type == Modifier::speed) factor *= modifier.amount;
    }
    return factor;
}

double Modifiers::getFunFactor() const {
    double factor = 1;
    for (const Active& modifier : _active) {
        if (modifier.type != Modifier::fun) continue;
        if (modifier.amount <= 0) return 0;
        factor += modifier.amount;
    }
    return factor;
}

}  // namespace vandrel
