#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/Scores.h"
#include "vandrel/online/OnlineTest.h"

namespace vandrel {
namespace {

TEST_F(OnlineTest, AStoryThatWasWonOfflineComesToTheLeaderboard) {
    launch();
    ASSERT_TRUE(plays());
    earn(1);
    townhall->wish("cut everybody");
    ASSERT_TRUE(until([] { return gameClient().isOffline(); }));
    playerScores().report(3, 500);
    playerScores().report(3, 200);
    leave();
    launch();
    ASSERT_TRUE(plays());
    ASSERT_TRUE(isAllAnswered());

    const std::string me = credentials().getUserId();
    pelk::Json scores;
    ServerListener server;
    server.on(ServerEvents::SCORES, [&](const pelk::Json& answer) { scores = answer["list"]; });
    gameClient().getScores({me});
    ASSERT_TRUE(until([&] { return !scores.is_null(); }));
    EXPECT_EQ(scores, pelk::parseJson("{\"" + me + "\":[{\"level\":3,\"score\":500}]}"));
}

}  // namespace
}  // namespace vandrel
