#pragma once

namespace vandrel {

/// What a club costs its owner.
struct UpkeepBill {
    double sincePaid = 0;  ///< seconds
    double coins = 0;      ///< that the owner has
    double period = 0;     ///< seconds for which the price is paid
    double price = 0;
};
struct Upkeep {
    double paid = 0;
    bool isCovered = true;  ///< otherwise the owner loses the club all the same
};
/// Whole periods only. Whoever can't pay all of them pays what the coins allow.
[[nodiscard]] Upkeep getUpkeep(const UpkeepBill& bill);

}  // namespace vandrel
