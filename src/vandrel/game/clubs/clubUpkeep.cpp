#include "vandrel/game/clubs/clubUpkeep.h"

#include <algorithm>
#include <cmath>

namespace vandrel {

Upkeep getUpkeep(const UpkeepBill& bill) {
    const double due = std::max(std::floor(bill.sincePaid / bill.period), 0.0);
    const double payable = std::min(std::floor(bill.coins / bill.price), due);
    return {.paid = payable * bill.price, .isCovered = payable >= due};
}

}  // namespace vandrel
