#pragma once

#include "atelier/bake/Job.h"
#include "atelier/map/GroundTile.h"
#include "atelier/map/TownPlan.h"

#include <map>
#include <string>
#include <vector>

namespace atelier {

/// The plan as the tile map that the game reads: a ground to see and, unseen, the code of every cell.
class TownMap {
public:
    explicit TownMap(const TownPlan& plan);

    /// The map file's text; its pictures lie in the folder "roads" beside it.
    [[nodiscard]] std::string toJson() const;
    /// All tiles of the ground in one picture.
    [[nodiscard]] Picture groundPicture(const std::string& name) const;

private:
    [[nodiscard]] int rows() const;

    const TownPlan& _plan;
    std::vector<GroundTile> _tiles;  // in the order of the picture, no two of which look alike
    std::map<GroundTile, int> _places;
};

/// The map, its pictures and the city that a new player finds.
[[nodiscard]] std::vector<Job> mapJobs(const Art& art);
[[nodiscard]] std::vector<Sheet> mapSheets(const Art& art);

}  // namespace atelier
