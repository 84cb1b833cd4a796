#pragma once

#include "vandrel/config/BookMission.h"

#include <optional>

namespace vandrel {

struct Chapter;

/// What a story of the magazine plays. The first hour's have no parade of their own.
[[nodiscard]] std::optional<BookMission> missionOf(const Chapter* chapter);

}  // namespace vandrel
