#pragma once

#include "vandrel/config/Catalogue.h"
#include "vandrel/config/FloatRecord.h"

#include <string>
#include <string_view>
#include <vector>

namespace vandrel {

class TableFolder;

/// The mayor's float and the families of `floats.json`, three steps each.
[[nodiscard]] Catalogue<FloatRecord> loadFloats(TableFolder& tables);

/// What the shop asks for a float: a later step includes the steps before it.
[[nodiscard]] int floatShopPrice(const Catalogue<FloatRecord>& floats, std::string_view id);

/// The float and all that it can be upgraded to: each of them meets a demand for this float.
[[nodiscard]] std::vector<std::string> floatFamily(const Catalogue<FloatRecord>& floats,
                                                   const std::string& id);

}  // namespace vandrel
