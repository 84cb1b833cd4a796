/*
 * Joins the parts of the program into one list: for each its source folder, the function for its
 * jobs and the one for its sheets. The optional last entry names further folders whose code counts
 * for its stamps, so that a change in parade bakes street again.
 */
#include "atelier/Areas.h"

#include "atelier/effects/Effects.h"
#include "atelier/map/TownMap.h"
#include "atelier/parade/Parade.h"
#include "atelier/people/People.h"
#include "atelier/sound/Sounds.h"
#include "atelier/stories/Stories.h"
#include "atelier/street/Street.h"
#include "atelier/town/Town.h"
#include "atelier/ui/Interface.h"

namespace atelier {

const std::vector<Area>& areas() {
    // Built at the first call and kept until the program ends, so callers may hold the reference.
    static const std::vector<Area> all = {
        {"town", townJobs, townSheets},
        {"map", mapJobs, mapSheets},
        {"street", streetJobs, streetSheets, {"parade"}},
        {"parade", paradeJobs, paradeSheets},
        {"people", peopleJobs, peopleSheets},
        {"sound", soundJobs, soundSheets},
        {"stories", [](const Art&) { return std::vector<Job>(); },
         [](const Art&) { return stories::storySheets(); }},
        {"ui", interfaceJobs, interfaceSheets, {"stories"}},
        {"effects", effectJobs, effectSheets, {"ui"}},
    };
    return all;
}

}  // namespace atelier
