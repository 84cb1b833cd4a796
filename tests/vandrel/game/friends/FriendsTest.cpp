#include "vandrel/game/CityTest.h"
#include "vandrel/game/map/manipulators/StructureUpgrader.h"
#include "vandrel/game/map/structures/residentFriends.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Profile.h"

namespace vandrel {
namespace {

using pelk::Json;

class FriendsTest : public CityTest {
protected:
    static void know(const Json& friends) {
        const Json record = {{"friends", friends}};
        friendManager().deserialize(quarlo::SavedRecord(record));
    }
};

TEST_F(FriendsTest, AStrangersRecordNeverBreaksAScreen) {
    const std::string web = "https://pictures.example/ann.png";
    const std::string longName(201, 'a'), snails = [] {
        std::string text;
        for (int i = 0; i < 60; ++i) text += "\U0001F40C";
        return text;
    }();
    struct Case {
        const char* name;
        Json record;
        std::string shownName, picture;
        int level;
    };
    const Case cases[] = {
        {"the network's name goes first",
         {{"name", "ann77"}, {"level", 7}, {"socialInfo", {{"fb", {{"uname", "Ann"}, {"image", web}}}}}},
         "Ann",
         web,
         7},
        {"only the game knows them",
         {{"name", "\u738b\u5c0f\u660e"}, {"imageUrl", web}},
         "\u738b\u5c0f\u660e",
         web,
         0},
        {"a network without a picture has none",
         {{"imageUrl", web}, {"socialInfo", {{"fb", {{"uid", "1"}}}}}},
         "Anonymous",
         "",
         0},
        {"nothing is known", Json::object(), "Anonymous", "", 0},
        {"an empty name is none", {{"name", ""}}, "Anonymous", "", 0},
        {"members of wrong types",
         {{"name", 5}, {"imageUrl", {1}}, {"level", "9"}, {"socialInfo", {7}}, {"avatarConfig", "hat"}},
         "Anonymous",
         "",
         0},
        {"a level below zero", {{"level", -3}}, "Anonymous", "", 0},
        {"a neighbour's face comes with the game",
         {{"imageUrl", "ui/friends/neighbours/kofi.png"}},
         "Anonymous",
         "ui/friends/neighbours/kofi.png",
         0},
        {"no other file of this device is a face",
         {{"imageUrl", "ui/../../documents/account"}},
         "Anonymous",
         "",
         0},
        {"a long name is cut", {{"name", longName}}, longName.substr(1), "", 0},
        {"a name stays on its line, and leaves its neighbours alone",
         {{"name", "Bo\n\u202Eb"}},
         "Bo b",
         "",
         0},
        {"letters stay whole", {{"name", "a" + snails}}, "a" + snails.substr(0, 196), "", 0},
    };
    for (const Case& c : cases) {
        const Profile profile = profileOf(readFriendRecord(c.record));
        EXPECT_EQ(profile.name, c.shownName) << c.name;
        EXPECT_EQ(profile.picture, c.picture) << c.name;
        EXPECT_EQ(profile.level, c.level) << c.name;
    }
}

TEST_F(FriendsTest, TheyComeBackFromASaveAsTheyWere) {
    const Json ann = {{"level", 7},
                      {"mood", "mood_3"},
                      {"status", "Tea?"},
                      {"socialInfo", {{"fb", {{"uid", "1"}, {"uname", "Ann"}}}}},
                      {"avatarConfig", {{"hair", "hair_02"}}},
                      {"avatarColors", {{"hair", 3}}},
                      {"name", "ann77"},
                      {"imageUrl", "http://pictures.example/a"}};
    Json asSent = ann;
    asSent["techTree"] = {{"built", {1, 2, 3}}};
    know({{"ann", asSent}, {"nobody", 5}});
    const Json saved = friendManager().serialize();
    EXPECT_EQ(saved, (Json{{"friends", {{"ann", ann}}}}));
    know(saved["friends"]);
    EXPECT_EQ(friendManager().serialize(), saved);
}

TEST_F(FriendsTest, WhatTheyWriteAboutThemselvesNeverFillsThePlayersSave) {
    constexpr std::size_t most = 400'000;  // of the 8 MB that the server takes
    know({{"zoe", {{"name", "Zoe"}}}});
    Json crowd = friendManager().serialize()["friends"];
    for (int i = 0; i < 500; ++i) {
        Json& stranger = crowd["a" + std::to_string(i)];
        const Json network = {{"uid", std::string(5000, 'u')},
                              {"uname", std::string(5000, '"')},
                              {"image", "https://" + std::string(700, 'p')}};
        stranger = {{"name", std::string(5000, '"')},
                    {"status", std::string(5000, '"')},
                    {"imageUrl", "https://" + std::string(700, 'p')},
                    {"socialInfo", {{"fb", network}, {"gc", network}, {"gp", network}}}};
        for (int part = 0; part < 20; ++part)
            stranger["avatarConfig"][std::string(40, 'a') + std::to_string(part)] = std::string(90, 'b');
    }
    know(crowd);
    EXPECT_EQ(friendManager().getFriends().size(), 501u);
    EXPECT_LT(friendManager().serialize().dump().size(), most);
}

TEST_F(FriendsTest, AVisitBringsTheHostsFriendsAlong) {
    FriendManager& friends = friendManager();
    know({{"ann", {{"name", "Ann"}, {"mood", "mood_2"}, {"level", 3}}}});
    const Json theirs = {{"cleo", {{"name", "Cleo"}}}, {"ann", {{"name", "Anna"}, {"level", 4}}}};
    friends.setGuestFriendManager("bob", {{"name", "Bob"}, {"friendManager", {{"friends", theirs}}}});
    EXPECT_EQ(friends.getFriends().size(), 3u);
    const FriendRecord both = friends.getFriends().at("ann");
    EXPECT_EQ(both.name, "Anna") << "as the host knows her";
    EXPECT_EQ(both.level, 4);
    EXPECT_EQ(both.mood, "mood_2") << "what the host doesn't know";
    EXPECT_EQ(friends.getFriend("cleo")->name, "Cleo");
    EXPECT_EQ(friends.serialize()["friends"].size(), 1u) << "they are not the player's";
    friends.setGuestFriendManager();
    EXPECT_EQ(friends.getFriend("bob"), nullptr);
    EXPECT_NE(friends.getFriend("ann"), nullptr);
}

TEST_F(FriendsTest, AResidentWhoseHomeGrowsLooksAsTheyDoToday) {
    const auto home = place("small_living_house_b_1", {10, 40});
    home->getResident().setFriend("ann", FriendRecord{.mood = "mood_1"});
    const auto moodAfterUpgrade = [&] {
        const auto successor = place("small_living_house_b_2", {10, 44});
        StructureUpgrader::carryOverFriendData(*home, *successor);
        const std::string mood = successor->getResident().getFriendData()->mood;
        city().removeMapObject(successor);
        return mood;
    };
    know({{"ann", {{"mood", "mood_2"}}}});
    EXPECT_EQ(moodAfterUpgrade(), "mood_2");
    know(Json::object());
    EXPECT_EQ(moodAfterUpgrade(), "mood_1") << "who is no friend yet is known by what they moved in with";
}

TEST_F(FriendsTest, WhoHasAHomeIsNotOfferedAnother) {
    place("small_living_house_b_1", {10, 40})->getResident().setFriend("ann");
    EXPECT_TRUE(getResidentFriends().occupied.empty()) << "without friends there are no residents";
    know({{"ann", Json::object()}, {"bob", Json::object()}});
    EXPECT_EQ(getResidentFriends().occupied, std::vector<std::string>{"ann"});
    EXPECT_EQ(getResidentFriends().unoccupied, std::vector<std::string>{"bob"});
}

}  // namespace
}  // namespace vandrel
