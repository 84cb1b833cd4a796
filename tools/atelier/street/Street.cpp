#include "atelier/street/Street.h"

#include "atelier/street/Cars.h"
#include "atelier/street/Palettes.h"
#include "atelier/street/Residents.h"

namespace atelier {

std::vector<Job> streetJobs(const Art& art) {
    return {
        {"street/residents",
         {art.data / "residents.json"},
         [art](BundleWriter& bundle) { bakeResidents(bundle, art); }},
        {"street/cars", {art.data / "cars.json"}, [art](BundleWriter& bundle) { bakeCars(bundle, art); }},
        {"street/palettes",
         {art.recipes / "palettes.json"},
         [art](BundleWriter& bundle) { bakePalettes(bundle, art); }},
    };
}

std::vector<Sheet> streetSheets(const Art& art) {
    return {
        {"residents", 1600, 900, drawResidentsSheet},
        {"cars", 1600, 900, [art](Pen& pen) { drawCarsSheet(pen, art); }},
        {"palettes", 1600, 760, [art](Pen& pen) { drawPalettesSheet(pen, art); }},
    };
}

}  // namespace atelier
