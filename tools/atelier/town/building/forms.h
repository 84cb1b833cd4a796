#pragma once

#include "atelier/town/building/Masonry.h"

namespace atelier {

// Each form builds a whole house on its plot, from back to front.
void buildHouse(Masonry& site);
void buildTwins(Masonry& site);
void buildCorner(Masonry& site);
void buildHall(Masonry& site);
void buildTiers(Masonry& site);
void buildDrum(Masonry& site);
void buildTemple(Masonry& site);
void buildCourt(Masonry& site);
void buildCubes(Masonry& site);
void buildGreenhouse(Masonry& site);
void buildTownhall(Masonry& site);
void buildCake(Masonry& site);
void buildTerraces(Masonry& site);
void buildFunnel(Masonry& site);
void buildShell(Masonry& site);
void buildJukebox(Masonry& site);
void buildCrescent(Masonry& site);
void buildBaths(Masonry& site);
void buildChapel(Masonry& site);
void buildWings(Masonry& site);
void buildSteppedGable(Masonry& site);

}  // namespace atelier
