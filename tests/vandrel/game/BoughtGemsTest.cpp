#include "vandrel/game/save/boughtGems.h"

#include <gtest/gtest.h>

namespace vandrel {
namespace {

using pelk::Json;

Json cityWith(double gems, const Json& bought) {
    Json received = Json::array();
    for (const auto& [transaction, amount] : bought.items()) received.push_back(transaction);
    return {{"gameController",
             {{"player", {{"premium", gems}, {"receivedPurchases", received}, {"purchasedGems", bought}}}}}};
}

TEST(BoughtGems, MoveOverFromTheCityThatThePlayerGivesUp) {
    struct Case {
        const char* name;
        Json givenUp;
        double gems;
    };
    const Case cases[] = {
        {"bought in both", {{"a", 50}}, 10},
        {"one more in the other", {{"a", 50}, {"b", 120}}, 130},
        {"nobody sells that", {{"b", 1e300}, {"c", -5}, {"d", "much"}}, 10 + 1e5},
    };
    for (const Case& c : cases) {
        Json kept = cityWith(10, {{"a", 50}});
        payInto(kept, gemsOnlyIn(cityWith(999, c.givenUp), kept));
        EXPECT_EQ(kept["gameController"]["player"]["premium"], c.gems) << c.name;
        payInto(kept, gemsOnlyIn(cityWith(999, c.givenUp), kept));
        EXPECT_EQ(kept["gameController"]["player"]["premium"], c.gems) << c.name << ", again";
    }
}

}  // namespace
}  // namespace vandrel
