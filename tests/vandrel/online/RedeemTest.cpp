#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/redeem.h"
#include "vandrel/online/OnlineTest.h"

#include <utility>
#include <vector>

namespace vandrel {
namespace {

TEST_F(OnlineTest, ACodePaysOnce) {
    launch();
    ASSERT_TRUE(plays());
    std::vector<std::pair<bool, std::string>> answers;
    quarlo::events().listen<CodeAnswered>([&answers](const CodeAnswered& answer) {
        answers.emplace_back(answer.isGood, answer.text);
        return quarlo::Events::Then::listenOn;
    });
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
