#pragma once

#include "vandrel/config/BookMission.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Book.h"

#include <optional>

namespace vandrel {

/// The parade of a story; nothing for one that has none.
inline std::optional<BookMission> missionOf(int chapter) {
    const Chapter* found = getBook().getChapter(chapter);
    const auto* record = found ? chooseBookMission(tables().bookMissions, found->mission, {}) : nullptr;
    return record ? readBookMission(record->data) : std::nullopt;
}

}  // namespace vandrel
