/*
 * Bakes the floats and the roadworks into one atlas and gathers the sheets of both.
 */
#include "atelier/parade/Parade.h"

#include "atelier/parade/Floats.h"
#include "atelier/parade/Roadworks.h"

namespace atelier {

std::vector<Job> paradeJobs(const Art& art) {
    // The job and the sheets run after these functions have returned, so their lambdas hold art by
    // value.
    const auto bakeAll = [art](BundleWriter& bundle) {
        std::map<std::string, Puppet> puppets = floatPuppets(art);
        puppets.emplace("parade/roadworks/roadworks_01.json", roadworksPuppet(art));
        bakePuppets(bundle, "parade/floats_1.atlas", AtlasFormat::regions, std::move(puppets));
    };
    return {{"parade", {art.recipes / "parade", art.data / "floats.json"}, bakeAll}};
}

std::vector<Sheet> paradeSheets(const Art& art) {
    std::vector<Sheet> sheets = floatSheets(art);
    sheets.push_back({"roadworks", 1500, 420, [art](Pen& pen) { drawRoadworksSheet(pen, art); }});
    return sheets;
}

}  // namespace atelier
