#pragma once

#include "quarlo/config/AudioTable.h"

namespace vandrel {

class TableFolder;

[[nodiscard]] quarlo::AudioTable loadAudio(TableFolder& tables);

}  // namespace vandrel
