#include "atelier/town/Town.h"

namespace atelier {

std::vector<Job> townJobs(const Art&) { return {}; }

std::vector<Sheet> townSheets(const Art&) { return {}; }

}  // namespace atelier
