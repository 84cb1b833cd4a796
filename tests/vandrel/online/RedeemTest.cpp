#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/packs.h"
#include "vandrel/game/player/redeem.h"
#include "vandrel/online/OnlineTest.h"

#include <utility>
#include <vector>

namespace vandrel {
namespace {

class RedeemTest : public OnlineTest {
protected:
    void SetUp() override {
        quarlo::events().listen<CodeAnswered>([this](const CodeAnswered& answer) {
            answers.emplace_back(answer.isGood, answer.text);
            return quarlo::Events::Then::listenOn;
        });
        launch();
        ASSERT_TRUE(plays());
    }

    std::vector<std::pair<bool, std::string>> answers;
};

TEST_F(RedeemTest, ACodeForStaminaIsGoodUntilSomeIsMissing) {
    getPlayer().fillStamina();
    sendCode("snails");
    ASSERT_TRUE(until([&] { return answers.size() == 1; }));
    EXPECT_EQ(answers.front(), std::pair(false, describeFullStamina().get()));
    getPlayer().useStamina();
    sendCode("snails");
    ASSERT_TRUE(until([&] { return answers.size() == 2; }));
    EXPECT_TRUE(answers.back().first);
    EXPECT_TRUE(getPlayer().isStaminaFull());
}

TEST_F(RedeemTest, ACodePaysOnce) {
    const double coins = wallet().getCoins();
    for (std::size_t tries = 1; tries <= 2; ++tries) {
        sendCode("parade");
        ASSERT_TRUE(until([&] { return answers.size() == tries; }));
        EXPECT_EQ(wallet().getCoins(), coins + 5000);
    }
    EXPECT_EQ(answers.front(), std::pair(true, std::string("5000 coins\n")));
    EXPECT_FALSE(answers.back().first);
    EXPECT_FALSE(answers.back().second.empty()) << "the server says why";
}

}  // namespace
}  // namespace vandrel
