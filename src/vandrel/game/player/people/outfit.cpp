#include "vandrel/game/player/people/outfit.h"

#include "pelk/base/contains.h"
#include "pelk/base/findValue.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/Persona.h"

#include <algorithm>

namespace vandrel {
namespace {

/// The list of parts may come from the server and be shorter than the table of first clothes expects.
const std::string& firstPart(const std::string& category, const std::vector<std::string>& parts,
                             const std::string& gender) {
    const auto& sets = tables().designer.sets;
    const auto set = sets.find(gender);
    int place = 1;
    if (set != sets.end() && set->second.contains(category)) place = set->second.at(category);
    return parts[static_cast<std::size_t>(std::clamp(place, 1, static_cast<int>(parts.size()))) - 1];
}

}  // namespace

bool isBody(const std::string& part) {
    const auto* bodies = pelk::findIn(tables().designer.allParts, "physique");
    return bodies && pelk::contains(*bodies, part);
}

AvatarConfig dressed(AvatarConfig avatar, const std::string& gender) {
    for (const auto& [category, parts] : tables().designer.allParts) {
        if (parts.empty()) continue;
        std::string& part = avatar.parts[category];
        if (part.empty() || (category == "physique" && !isBody(part)))
            part = firstPart(category, parts, gender);
    }
    return avatar;
}

AvatarConfig loadAvatar() {
    Persona& mayor = persona();
    if (!mayor.getGender() && hasTrigger(PermanentTriggers::SHOW_MOOD_BTN)) mayor.setGender("male");
    AvatarConfig avatar = dressed(mayor.getAvatarConfig(), mayor.getGender().value_or("male"));
    for (const auto& [category, colors] : tables().designer.colors) avatar.colors.try_emplace(category, 1);
    // Without a gender the clothes are not written down, so that they can still follow it.
    if (mayor.getGender()) mayor.setAvatarConfig(avatar);
    return avatar;
}

}  // namespace vandrel
