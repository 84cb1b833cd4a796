#pragma once

#include "vandrel/ui/editors/BookMissionEditor.h"
#include "vandrel/ui/editors/ParadeMissionEditor.h"

namespace vandrel {

/// What developers lay out missions with, on the open city. A key that both know does something in both.
struct MissionEditors {
    BookMissionEditor book;
    ParadeMissionEditor parade;
};

}  // namespace vandrel
