#include "vandrel/game/CityTest.h"
#include "vandrel/game/friends/ParadeGifts.h"

#include <optional>
#include <string>

namespace vandrel {
namespace {

using pelk::Json;

class ParadeGiftsTest : public CityTest {
protected:
    ParadeGiftsTest() {
        quarlo::events().listen<ReceivedParade>([this](const ReceivedParade& parade) {
            told = parade;
            return quarlo::Events::Then::listenOn;
        });
    }

    const std::shared_ptr<Building> house = place("small_living_house_b_1", {10, 40});
    std::optional<ReceivedParade> told;
};

Json fun(const Json& amount, const Json& cell) { return {{"fun", amount}, {"cellpos", cell}}; }

TEST_F(ParadeGiftsTest, OnlyFunThatMakesSenseArrives) {
    struct Case {
        const char* name;
        Json content;
        double fun;
        bool isTold;
    };
    const Json cell = {10, 40}, noFun = fun(0, cell);
    const double most = mostFunOfAParade();
    ASSERT_GT(most, 100);
    const Case cases[] = {
        {"the house is gone: the friend came all the same", Json::array({fun(30, {-10, 40})}), 0, true},
        {"no fun", {noFun, noFun}, 0, false},
        {"less than none", Json::array({fun(-30, cell)}), 0, false},
        {"wrong types",
         {fun("30", cell), fun(30, "here"), fun(30, Json::array({10})), fun(30, {10.5, 40}), 7},
         0,
         false},
        {"no list", "RequestParade", 0, false},
        {"far away", Json::array({fun(30, {1e9, -1e9})}), 0, true},
        {"some of it", {7, fun(3, cell)}, 3, true},
        {"more than any parade gives", Json::array({fun(1e9, cell)}), most, true},
        {"much, in small portions", Json::array({fun(most, cell), fun(most, cell)}), most, true},
    };
    for (const Case& c : cases) {
        house->setFun({0, 10 * most});
        told.reset();
        paradeGifts().unwrap("somebody", c.content);
        EXPECT_DOUBLE_EQ(house->getFun().current, c.fun) << c.name;
        ASSERT_EQ(told.has_value(), c.isTold) << c.name;
        if (told && c.fun > 0) {
            EXPECT_EQ(told->senderId, "somebody") << c.name;
            EXPECT_EQ(told->houses.front().fun, c.fun) << c.name;
        }
    }
}

}  // namespace
}  // namespace vandrel
