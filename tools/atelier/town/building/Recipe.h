#pragma once

#include "atelier/town/bits/Facade.h"
#include "atelier/town/bits/Roof.h"

#include <nlohmann/json_fwd.hpp>

#include <string>

namespace atelier {

enum class Form {
    house,       // a home with garden, chimney and a round bay
    corner,      // shop floor with a terrace, a slimmer house above, a round tower on the street corner
    hall,        // one wide room
    tiers,       // storeys like a cake, each with a planted rim
    drum,        // a round pavilion
    twins,       // two towers with a washing line between them
    court,       // painted walls around an open square
    temple,      // columns under a dome
    cubes,       // boxes thrown on a heap
    greenhouse,  // glass all over
    townhall,    // symmetrical, with a clock tower
    cake,        // round storeys, each smaller than the one below
    terraces,    // stairs of gardens
    funnel,      // storeys that hang over the ones below
    shell,       // an open-air stage
    jukebox,     // an arched front with glowing tubes
    crescent,    // bent around a terrace like a croissant
    baths,       // domes like bubbles behind a pool
    chapel,      // a nave and a spire
    wings,       // two of them around a yard
    gable,       // narrow, with a gable cut in steps
};

/// One line of data for a family of buildings; its three levels follow from it.
struct BuildingRecipe {
    int cells = 2;    // length of its square footprint
    int storeys = 1;  // at the best level
    int levels = 3;   // a house with fewer begins richer
    double size = 1;  // part of its plot that it fills: the game's signs need room over tall houses
    Form form = Form::house;
    RoofShape roof = RoofShape::gable;
    WindowShape windows = WindowShape::sash;
    Colour wall, second, top, accent;  // main walls; ground floor or wing; roof; door and awnings
    std::string landmark;              // may be empty
    Colour landmarkFirst, landmarkSecond;
    bool isShop = false, hasTables = false, hasNeon = false;
    bool hasPole = false;  // a barber's, as high as the house
    bool isShell = false;  // empty, grey and run down
};

/// Throws with the culprit's name when something is written that nobody knows.
[[nodiscard]] BuildingRecipe readBuildingRecipe(const nlohmann::json& json);

/// The same house before the fun came back.
[[nodiscard]] BuildingRecipe emptied(BuildingRecipe recipe);

}  // namespace atelier
