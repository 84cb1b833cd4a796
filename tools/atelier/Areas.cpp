#include "atelier/Areas.h"

#include "atelier/sound/Sounds.h"
#include "atelier/town/Town.h"

namespace atelier {

const std::vector<Area>& areas() {
    static const std::vector<Area> all = {
        {"town", townJobs, townSheets},
        {"sound", soundJobs, soundSheets},
    };
    return all;
}

}  // namespace atelier
