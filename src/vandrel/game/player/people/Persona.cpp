#include "vandrel/game/player/people/Persona.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/people/roughly.h"

namespace vandrel {

const std::set<std::string>& Persona::GENDERS() {
    static const std::set<std::string> genders = {"female", "male", "their"};
    return genders;
}

void Persona::setData(std::optional<std::string> name, std::optional<std::string> gender,
                      std::optional<GeoLocation> location) {
    if (name) _name = std::move(name);
    if (gender) {
        _gender = *gender;
        setGender(*gender);
    }
    if (location) setLocation(*location);
}

void Persona::setGender(const std::string& gender) {
    const std::string known = GENDERS().contains(gender) ? gender : "their";
    gameClient().reportInterest(known);
    quarlo::events().fire(EVENTS::GatherInterests);
    _gender = known;
    setDimension("gender", known);
}

void Persona::setLocation(GeoLocation location) {
    _location = roughly(location.latitude, location.longitude);
    gameClient().reportInterest(_location->latitude, _location->longitude);
}

bool Persona::isPartUnlocked(const std::string& item) const {
    return _unlockedParts.contains(item) || !tables().designer.prices.contains(item);
}

}  // namespace vandrel
