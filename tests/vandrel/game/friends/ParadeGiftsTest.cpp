#include "vandrel/game/CityTest.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/friends/ParadeGifts.h"

#include <string>

namespace vandrel {
namespace {

using pelk::Json;

class ParadeGiftsTest : public CityTest {
protected:
    ParadeGiftsTest() {
        screens().showMessage = [this](const Message& message) { told = message.text.get(); };
    }

    const std::shared_ptr<Building> house = place("small_living_house_b_1", {10, 40});
    std::string told;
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
    constexpr double wrap = 2147483648;  // half of what an int tells apart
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
        {"so far that the sum is near", Json::array({fun(30, {10 - wrap, 40 - wrap})}), 0, true},
        {"some of it", {7, fun(3, cell)}, 3, true},
        {"more than any parade gives", Json::array({fun(1e9, cell)}), most, true},
        {"much, in small portions", Json::array({fun(most, cell), fun(most, cell)}), most, true},
    };
    for (const Case& c : cases) {
        house->setFun({0, 10 * most});
        told.clear();
        paradeGifts().unwrap("somebody", c.content);
        gameLoops().updateFastUI(1);
        EXPECT_DOUBLE_EQ(house->getFun().current, c.fun) << c.name;
        EXPECT_EQ(told.starts_with("A friend launched a parade in your city!"), c.isTold) << c.name << told;
    }
}

}  // namespace
}  // namespace vandrel
