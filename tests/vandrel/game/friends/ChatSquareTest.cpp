#include "vandrel/game/CityTest.h"
#include "vandrel/game/friends/ChatSquare.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"

#include <string>

namespace vandrel {
namespace {

using pelk::Json;

TEST_F(CityTest, FriendsStrollOnTheSquareAsTheyAreDressedNow) {
    tablesToChange().map.friendWalkSpace = {{5, 40}, {5, 41}};
    const auto refresh = [](int count, const std::string& hat) {
        Json friends = Json::object();
        for (int i = 0; i < count; ++i) friends[std::to_string(i)] = {{"name", "Ann"}};
        friends["0"]["avatarConfig"] = {{"hat", hat}};
        const Json record = {{"friends", friends}};
        friendManager().deserialize(quarlo::SavedRecord(record));
        quarlo::events().fire(FriendManager::FRIENDS_REFRESH);
        return mapController().getUnits();
    };
    EXPECT_EQ(refresh(30, "").size(), 20u) << "so many come at a time";
    const auto all = refresh(30, "");
    ASSERT_EQ(all.size(), 30u);
    const auto dressed = refresh(30, "hat_2");
    EXPECT_EQ(dressed.size(), 30u);
    EXPECT_EQ(
        std::ranges::count_if(dressed, [&](const auto& unit) { return std::ranges::count(all, unit) == 0; }),
        1);
    EXPECT_EQ(refresh(3, "hat_2").size(), 3u) << "the others are no friends any more";
}

}  // namespace
}  // namespace vandrel
