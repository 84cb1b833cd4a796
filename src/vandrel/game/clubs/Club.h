#pragma once

#include "pelk/base/Json.h"
#include "quarlo/localization/LocalizedString.h"
#include "vandrel/game/map/structures/Billboard.h"

#include <optional>
#include <string>

namespace vandrel {

/// A club as the server describes it.
struct Club {
    std::string id, ownerId;
    std::string name, description;
    int members = 0;
    std::optional<BillboardStyle> billboard;
};
/// The club's owner wrote name, description and billboard: texts that are too long are cut.
[[nodiscard]] Club readClub(const pelk::Json& record);

/// "Members: 12".
[[nodiscard]] quarlo::LocalizedString membersOf(const Club& club);

}  // namespace vandrel
