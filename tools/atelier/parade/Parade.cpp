#include "atelier/parade/Parade.h"

#include "atelier/parade/Floats.h"

namespace atelier {

std::vector<Job> paradeJobs(const Art& art) {
    return {
        {"parade/floats", {art.recipes / "parade", art.data / "floats.json"}, [art](BundleWriter& bundle) {
             bakePuppets(bundle, "parade/floats_1.atlas", AtlasFormat::regions, floatPuppets(art));
         }}};
}

std::vector<Sheet> paradeSheets(const Art& art) { return floatSheets(art); }

}  // namespace atelier
