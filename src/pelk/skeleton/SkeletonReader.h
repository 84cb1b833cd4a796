#pragma once

#include "pelk/base/Json.h"
#include "pelk/skeleton/SkeletonData.h"

#include <memory>
#include <string>

namespace pelk {

/// Builds the skeleton that a skeleton file describes; `scale` multiplies its lengths.
/// A file with an error gives nullptr and a log line: half a skeleton would only hide the mistake.
[[nodiscard]] std::shared_ptr<const SkeletonData> readSkeletonData(const std::string& fileName,
                                                                   const Json& document, double scale = 1);

/// The skeleton with its lengths multiplied, which takes far less time than reading it again.
[[nodiscard]] std::shared_ptr<const SkeletonData> scaled(const SkeletonData& drawn, double scale);

}  // namespace pelk
