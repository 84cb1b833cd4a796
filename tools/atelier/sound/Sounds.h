#pragma once

#include "atelier/bake/Job.h"
#include "atelier/sound/Score.h"
#include "atelier/sound/Wave.h"

#include <nlohmann/json_fwd.hpp>

namespace atelier {

/// Plays a recipe of art/sound: its score, in its room, at its loudness.
[[nodiscard]] Wave renderSound(const nlohmann::json& recipe, const Band& band);

/// The instruments of art/sound/instruments.json.
[[nodiscard]] Band readBand(const std::filesystem::path& file);

/// The town's music and sounds, one job for each recipe file.
[[nodiscard]] std::vector<Job> soundJobs(const Art& art);
/// All sounds as waveforms, to compare their length and loudness.
[[nodiscard]] std::vector<Sheet> soundSheets(const Art& art);

}  // namespace atelier
