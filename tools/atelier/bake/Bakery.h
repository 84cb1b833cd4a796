#pragma once

#include "atelier/bake/Job.h"

#include <filesystem>
#include <vector>

namespace atelier {

struct BakeResult {
    int baked = 0, unchanged = 0, failed = 0;
};

/// Runs the jobs whose inputs changed, on all cores, and removes files that no job makes any more. A job that
/// fails says so in one line, keeps its earlier files and stops nobody else.
BakeResult bake(const std::vector<Area>& areas, const Art& art, const std::filesystem::path& bundle,
                const std::vector<ResolutionClass>& classes);

}  // namespace atelier
