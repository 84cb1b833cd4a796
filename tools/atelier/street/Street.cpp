#include "atelier/street/Street.h"

#include "atelier/street/Cars.h"
#include "atelier/street/Palettes.h"
#include "atelier/street/Residents.h"
#include "atelier/street/StreetObjects.h"

namespace atelier {
namespace {

/// Everything on the roads shares the one atlas of theirs that the game loads at its start.
void bakeRoads(BundleWriter& bundle, const Art& art) {
    bakePuppets(bundle, "map/temp_map/roads.atlas", AtlasFormat::frames, streetObjects(art),
                carPictures(art));
    bakeCarAnimations(bundle);
}

}  // namespace

std::vector<Job> streetJobs(const Art& art) {
    return {
        {"street/residents",
         {art.data / "residents.json"},
         [art](BundleWriter& bundle) { bakeResidents(bundle, art); }},
        {"street/roads",
         {art.data / "cars.json", art.recipes / "street"},
         [art](BundleWriter& bundle) { bakeRoads(bundle, art); }},
        {"street/palettes",
         {art.recipes / "palettes.json"},
         [art](BundleWriter& bundle) { bakePalettes(bundle, art); }},
    };
}

std::vector<Sheet> streetSheets(const Art& art) {
    return {
        {"residents", 1600, 1060, drawResidentsSheet},
        {"cars", 1600, 900, [art](Pen& pen) { drawCarsSheet(pen, art); }},
        {"street objects", 1600, 700, [art](Pen& pen) { drawStreetObjectsSheet(pen, art); }},
        {"palettes", 1596, 1170, [art](Pen& pen) { drawPalettesSheet(pen, art); }},
    };
}

}  // namespace atelier
