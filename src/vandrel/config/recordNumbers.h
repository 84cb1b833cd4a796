#pragma once

#include "vandrel/config/reading/RecordNumber.h"

#include <span>

namespace vandrel {

struct FloatRecord;
struct StructureRecord;

[[nodiscard]] std::span<const RecordNumber<StructureRecord>> structureNumbers();
[[nodiscard]] std::span<const RecordNumber<FloatRecord>> floatNumbers();

}  // namespace vandrel
