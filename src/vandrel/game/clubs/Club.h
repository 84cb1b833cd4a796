#pragma once

#include "pelk/base/Json.h"
#include "quarlo/localization/LocalizedString.h"
#include "vandrel/game/map/structures/Billboard.h"

#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// A club as the server describes it.
struct Club {
    std::string id, ownerId;
    std::string name, description;
    int members = 0;
    std::optional<BillboardStyle> billboard;

    struct Deed {
        std::string userId;
        double time = 0;  ///< in the server's seconds
    };
    std::optional<Deed> lastMessage;  ///< only members hear of it
    std::vector<Deed> joined;         ///< the last ones who did, for the owner
};
/// The club's owner wrote name, description and billboard: texts that are too long are cut.
[[nodiscard]] Club readClub(const pelk::Json& record);

/// "Members: 12".
[[nodiscard]] quarlo::LocalizedString membersOf(const Club& club);

}  // namespace vandrel
