#include "vandrel/online/OnlineTest.h"

#include "pelk/files/digest.h"
#include "vandrel/game/online/SIOConnection.h"

#include <random>
#include <set>

namespace vandrel {
namespace {

using pelk::Json;
using PayloadTest = OnlineTest;

/// A value that fits.
Json sampleOf(const Schema& schema) {
    using Type = Schema::Type;
    if (schema.vartype == Type::text) return "text";
    if (schema.vartype == Type::number) return 3;
    if (schema.vartype == Type::flag) return false;
    if (schema.vartype == Type::list) return Json::array({sampleOf(schema.elements.front())});
    Json object = Json::object();
    for (const auto& [name, member] : schema.props) object[name] = sampleOf(member);
    if (!schema.elements.empty()) object["text"] = sampleOf(schema.elements.front());
    return object;
}

std::string sendingOf(const std::string& event, const Json& payload) {
    return "send everybody " + event + " " + payload.dump();
}

/// These end the connection, or the test's own account; the login's tests have them.
const std::set<std::string> busy = {"loggedInOtherDevice", "loggedOut", "loggedIn", "reloginSocnet"};

TEST_F(PayloadTest, NobodyHearsWhatDoesNotFitItsSchema) {
    launch();
    ASSERT_TRUE(plays());
    std::multiset<std::string> heard;
    std::string wishes;
    // What the game itself asks meanwhile is answered, too; unusable credentials are told as errors.
    const std::set<std::string> asked = {
        "statePushed",           "userDetails", "clubsData", "playersStates", "currentTime",
        "notifications",         "friends",     "chats",     "groupChatLeft", "error",
        "notificationsDismissed"};
    for (const auto& [event, schema] : ServerEvents::schemas()) {
        if (busy.contains(event)) continue;
        gameClient().on(event, [&heard, event = event](const Json&) { heard.insert(event); });
        const Json sample = sampleOf(schema);
        for (const Json& wrong : {Json(), Json(5), Json("text"), Json::array({1})}) {
            wishes += sendingOf(event, wrong) + "\n";
        }
        for (const auto& [name, member] : schema.props) {
            if (!member.required) continue;
            Json payload = sample;
            payload.erase(name);
            wishes += sendingOf(event, payload) + "\n";
            payload[name] = member.vartype == Schema::Type::text ? Json(7) : Json("text");
            wishes += sendingOf(event, payload) + "\n";
        }
        wishes += sendingOf(event, sample) + "\n";
    }
    bool isOver = false;
    gameClient().on(ServerEvents::USER_DETAILS,
                    [&](const Json& payload) { isOver = isOver || payload["userid"] == "the last one"; });
    townhall->wish(wishes + sendingOf("userDetails", {{"userid", "the last one"}}));
    ASSERT_TRUE(until([&] { return isOver; }));
    for (const auto& [event, schema] : ServerEvents::schemas()) {
        if (busy.contains(event)) continue;
        const auto times = heard.count(event);
        EXPECT_TRUE(asked.contains(event) ? times >= 1 : times == 1) << event << " " << times;
    }
}

TEST_F(PayloadTest, OfAListTheGoodElementsStay) {
    launch();
    ASSERT_TRUE(plays());
    ASSERT_TRUE(isAllAnswered());  // whoever comes online asks for friends
    Json friends;
    gameClient().on(ServerEvents::FRIENDS, [&](const Json& payload) { friends = payload["list"]; });
    const Json ann = {
        {"userid", "ann"}, {"clubs", {"a", 5}}, {"fb", {{"uid", "1"}, {"uname", "Ann"}}}, {"age", 3}};
    const Json bob = {
        {"userid", "bob"}, {"fb", {{"uid", "2"}}}, {"gc", {{"uid", "3"}, {"uname", "Bob"}}}, {"gp", 5}};
    townhall->wish(sendingOf("friends", {{"list", {ann, {{"name", "nobody"}}, 7, bob}}}));
    ASSERT_TRUE(until([&] { return !friends.is_null(); }));
    EXPECT_EQ(friends, Json::parse(R"([{"userid":"ann","clubs":["a"],"fb":{"uid":"1","uname":"Ann"}},
                                       {"userid":"bob","gc":{"uid":"3","uname":"Bob"}}])"));
}

TEST(Payload, AServerWithoutAClockTellsNoTime) {
    const Json user = {{"userid", "ann"}, {"code", "A1"}};
    for (const auto& [time, isTold] : {std::pair{0, false}, std::pair{1800000000, true}}) {
        const Json login = {{"userData", user}, {"current_ts", time}};
        const auto result =
            ServerDataValidator::validate(login, ServerEvents::schemas().at(ServerEvents::LOGGEDIN));
        EXPECT_TRUE(result.status) << result.msg;
        EXPECT_EQ(result.data.contains("current_ts"), isTold) << time;
    }
}

TEST_F(PayloadTest, CallsThatDontFitAreNotSentAndTheOthersAnswered) {
    launch();
    ASSERT_TRUE(plays());
    std::vector<std::string> refused;
    gameClient().on(ServerEvents::ERROR, [&](const Json& error) { refused.push_back(error["call"]); });
    std::multiset<std::string> heard;
    for (const char* event : {ServerEvents::LOGGEDIN, ServerEvents::RANDOM_PLAYERS, ServerEvents::OPENED_CHAT,
                              ServerEvents::CLUB_CREATED}) {
        gameClient().on(event, [&heard, event](const Json&) { heard.insert(event); });
    }
    gameClient().getFriendState("");
    gameClient().openChat("");
    EXPECT_FALSE(gameClient().createClub(" a b c ", "Three letters", {}));
    gameClient().getRandomPlayers("fb", 3, "parades");
    const Credentials::Account account = credentials().getAccount().value();
    gameClient().relogin({{"userid", account.userId}, {"secret", account.secret}, {"type", "fb"}});
    ASSERT_TRUE(until([&] { return heard.size() == 2; }));
    ASSERT_TRUE(isAllAnswered());
    EXPECT_EQ(refused, std::vector<std::string>{"getFriendState"}) << "only this answer is waited for";
    EXPECT_EQ(heard, (std::multiset<std::string>{"loggedIn", "randomPlayers"}));
}

TEST_F(PayloadTest, AClosedScreenHearsNothingMore) {
    launch();
    ASSERT_TRUE(plays());
    int others = 0, closed = 0, closedItself = 0;
    std::optional<ServerListener> screen, hasty;
    gameClient().on(ServerEvents::SCORES, [&](const Json&) {
        ++others;
        screen.reset();
    });
    screen.emplace().on(ServerEvents::SCORES, [&](const Json&) { ++closed; });
    hasty.emplace().on(ServerEvents::SCORES, [&](const Json&) {
        hasty.reset();
        ++closedItself;
    });
    for (int answers = 1; answers <= 2; ++answers) {
        gameClient().getScores({"ann"});
        ASSERT_TRUE(until([&] { return others == answers; }));
    }
    EXPECT_EQ(closed, 0) << "another one has closed it while they heard the same answer";
    EXPECT_EQ(closedItself, 1);
}

class RandomPayloads {
public:
    explicit RandomPayloads(unsigned seed) : _random(seed) {}

    /// Mostly as expected: what is wrong at the first glance goes no further.
    Json value(const Schema& schema, int depth = 0) {
        using Type = Schema::Type;
        if (pick(30) == 0) return anything(depth);
        if (schema.vartype == Type::text) return text();
        if (schema.vartype == Type::number) return number();
        if (schema.vartype == Type::flag) return pick(2) == 0;
        Json table = schema.vartype == Type::list ? Json::array() : Json::object();
        for (const auto& [name, member] : schema.props) {
            if (pick(15) != 0) table[name] = value(member, depth + 1);
        }
        if (schema.elements.empty()) return table;
        for (int i = pick(4); i > 0; --i) {
            Json element = value(schema.elements.front(), depth + 1);
            if (table.is_array()) {
                table.push_back(std::move(element));
            } else {
                table[text().dump()] = std::move(element);
            }
        }
        return table;
    }

private:
    int pick(int count) { return std::uniform_int_distribution(0, count - 1)(_random); }
    Json text() {
        static const std::vector<std::string> texts = {
            "",
            "ann",
            "{}",
            "[[[",
            "{\"fun\":1e308}",
            "InvalidCreds",
            "\u00e9\u4e16",
            "../../a",
            "%s%n",
            pelk::toBase64(R"({"gameController":{"player":{"level":-7},"mapobjects":"none"}})")};
        return texts[static_cast<std::size_t>(pick(static_cast<int>(texts.size())))];
    }
    Json number() {
        static const std::vector<double> numbers = {0, -1, 1.5, 1e300, -1e300, 2147483648.0, 1.8e9};
        return numbers[static_cast<std::size_t>(pick(static_cast<int>(numbers.size())))];
    }
    Json anything(int depth) {
        if (depth > 4 || pick(2) == 0) return pick(2) == 0 ? text() : number();
        return pick(2) == 0 ? Json::array({anything(depth + 1), Json()})
                            : Json{{"list", anything(depth + 1)}, {"data", text()}};
    }

    std::mt19937 _random;
};

TEST_F(PayloadTest, TenThousandRandomOnesAreBorne) {
    launch();
    ASSERT_TRUE(plays());
    RandomPayloads payloads(20260);
    int heard = 0, sent = 0;
    for (const auto& [event, schema] : ServerEvents::schemas()) {
        gameClient().on(event, [&](const Json&) { ++heard; });
    }
    std::string lastHeard;
    gameClient().on(ServerEvents::USER_DETAILS,
                    [&](const Json& payload) { lastHeard = pelk::readText(payload, "userid").value_or(""); });
    while (sent < 10000) {
        std::string wishes;
        for (int round = 0; round < 20; ++round) {
            for (const auto& [event, schema] : ServerEvents::schemas()) {
                if (busy.contains(event) || event == ServerEvents::CREDS) continue;
                wishes += sendingOf(event, payloads.value(schema)) + "\n";
                ++sent;
            }
        }
        // Some of them make the game log in anew, and nothing reaches it meanwhile.
        const std::string last = "after " + std::to_string(sent);
        townhall->wish(wishes + sendingOf("userDetails", {{"userid", last}}));
        int frames = 0;
        ASSERT_TRUE(until([&] {
            if (++frames % 300 == 0) townhall->wish(sendingOf("userDetails", {{"userid", last}}));
            return lastHeard == last;
        })) << sent;
    }
    EXPECT_GT(heard, 3000);
}

TEST_F(PayloadTest, ALineThatWasNeverOpenedBindsAndSendsNothing) {
    SIOConnection line(townhall->url(), 10);
    const auto hear = [](const Json&) {};
    EXPECT_FALSE(line.on("friends", hear));
    EXPECT_FALSE(line.emit("getFriends", "{}"));
    line.connect();
    EXPECT_TRUE(line.on("friends", hear));
    EXPECT_TRUE(line.emit("getFriends", "{}"));
    line.disconnect();
}

}  // namespace
}  // namespace vandrel
