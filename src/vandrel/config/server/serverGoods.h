#pragma once

#include "pelk/base/Json.h"

namespace vandrel {

struct ShopTables;

/// What money buys: the platform's products and the market's packs. Each list is replaced as a whole, so what
/// the server no longer sends is no longer sold. Goods that would cost nothing or bring nothing are left out.
void mergeGoods(const pelk::Json& configuration, ShopTables& shops);

}  // namespace vandrel
