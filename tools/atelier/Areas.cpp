#include "atelier/Areas.h"

#include "atelier/town/Town.h"

namespace atelier {

const std::vector<Area>& areas() {
    static const std::vector<Area> all = {
        {"town", townJobs, townSheets},
    };
    return all;
}

}  // namespace atelier
