// What a player waits for on the way to a friend's city of 1,000 structures and home again, what visits to
// fifty friends leave in memory, and how the strip of 1,000 friends and a chat of 2,000 messages scroll.
// Started by friends.mjs, which brings the server's address.
#include "fullCity.h"
#include "longChat.h"
#include "playedGame.h"

#include "quarlo/touches/TouchInputService.h"
#include "vandrel/game/AppLife.h"
#include "vandrel/game/friends/Visits.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/ui/hud/friends/FriendsController.h"

#include <cstdio>
#include <string>
#include <vector>

namespace {

using vandrel::cityLoader;
using vandrel::friendManager;
using vandrel::getSyncController;
using vandrel::guestId;
using vandrel::isGuesting;

constexpr int measuredVisits = 9, hosts = 50, friends = 1000;
/// The first host's city has so many, each other one as many more than the last.
constexpr std::size_t structures = 20;

/// Builds a friend's city and leaves it to the server. Gives the friend's id.
std::string settleFriend(const std::string& server, std::size_t structures) {
    pelk::Platform platform;
    const auto step = [&] { platform.step(frameSeconds); };
    const pelk::Window window({.size = screen});
    const quarlo::Framework framework;
    const TemporaryUserdata userdata("friend");
    userdata.use();
    const auto opened = openGame();
    quarlo::config().game.server.url = server;

    int pushes = 0;
    vandrel::gameClient().on(vandrel::ServerEvents::STATE_PUSHED, [&](const auto&) { ++pushes; });
    vandrel::appLife().start(vandrel::AppLife::Ready::yes);
    playUntil(step, [&] { return cityLoader().isCityLoaded() && pushes > 0; });
    fillCity(structures);
    getSyncController().save();
    playUntil(step, [&] { return pushes > 1; });
    platform.fileWriter.finish();
    return vandrel::credentials().getUserId();
}

class Traveller {
public:
    explicit Traveller(pelk::Platform& platform) : _frame(platform) {}

    /// Milliseconds from the tap until the city can be seen.
    double visit(const std::string& friendId) {
        return travel([&] { vandrel::visits().visitFriend(friendId); },
                      [&] { return guestId() == friendId; });
    }
    double returnHome() {
        return travel([] { vandrel::visits().returnHome(); }, [] { return !isGuesting(); });
    }
    /// The longest frame while a finger throws what it touches to its end.
    double scroll(pelk::Vec2 from, pelk::Vec2 to, int flicks = 40) {
        using Type = quarlo::Touch::Type;
        const auto touch = [](Type phase, pelk::Vec2 place) {
            quarlo::touchInputService().onTouch({.phase = phase, .finger = 0, .position = place});
        };
        double longest = 0;
        const auto play = [&](int frames) {
            for (int i = 0; i < frames; ++i)
                longest = std::max(longest, workMilliseconds([&] { _frame.whole(); }));
        };
        for (int flick = 0; flick < flicks; ++flick) {
            touch(Type::down, from);
            for (int i = 1; i <= 8; ++i) {
                touch(Type::move, from + (to - from) * (i / 8.0));
                play(1);
            }
            touch(Type::up, to);
            play(30);
        }
        return longest;
    }
    /// Of all ways so far, with the game's work alone. Behind the loading picture no city is drawn.
    [[nodiscard]] double longestFrameOnTheWay() const { return _longest; }
    void play(double seconds) {
        for (double time = 0; time < seconds; time += frameSeconds) _frame.whole();
    }

private:
    template <class Start, class Condition>
    double travel(Start start, Condition isThere) {
        const double time = milliseconds([&] {
            start();
            playUntil([&] { _longest = std::max(_longest, workMilliseconds([&] { _frame.step(); })); },
                      [&] {
                          return isThere() && cityLoader().isCityLoaded() &&
                                 !quarlo::renderService().isLoading();
                      });
        });
        play(1);
        return time;
    }

    Frame _frame;
    double _longest = 0;
};

void knowFriends() {
    const char* const faces[] = {"flora", "juniper", "kofi", "mabel", "otto"};
    pelk::Json records = pelk::Json::object();
    for (int i = 0; i < friends; ++i) {
        const std::string face = faces[i % 5];
        records["friend" + std::to_string(i)] = {{"name", face + std::to_string(i)},
                                                 {"imageUrl", "ui/friends/neighbours/" + face + ".png"}};
    }
    const pelk::Json saved = {{"friends", std::move(records)}};
    friendManager().deserialize(quarlo::SavedRecord(saved));
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        std::fputs("./measure friends starts this program with the address of a game server.\n", stderr);
        return 2;
    }
    enterRunFolder();
    std::vector<std::string> hostIds;
    for (std::size_t i = 1; i <= hosts; ++i) hostIds.push_back(settleFriend(arguments[1], structures * i));
    PlayedGame game("friends", arguments[1]);
    Traveller traveller(game.platform);
    for (const std::string& friendId : hostIds) vandrel::gameClient().addFriend(friendId);
    friendManager().refreshFriends();
    traveller.play(1);

    std::vector<double> there, back;
    for (int i = 0; i < measuredVisits; ++i) {
        there.push_back(traveller.visit(hostIds.back()));
        back.push_back(traveller.returnHome());
    }
    std::printf("friends_visit_ms %.0f ms\n", medianOf(there));
    std::printf("friends_home_ms %.0f ms\n", medianOf(back));
    std::printf("friends_way_longest_frame_work_ms %.0f ms\n", traveller.longestFrameOnTheWay());

    const double before = keptKilobytes();
    for (const std::string& friendId : hostIds) traveller.visit(friendId);
    traveller.returnHome();
    std::printf("friends_memory_kept_by_%d_visits_mb %.1f MB\n", hosts, (keptKilobytes() - before) / 1024);

    // Alone, or the server would tell who the friends really are.
    stayOffline();
    vandrel::gameClient().disconnect();
    knowFriends();
    // What a save costs is measured with the city.
    const quarlo::Hold savingHold = getSyncController().holdSaving();
    vandrel::friendsController().showFriendChat("");
    traveller.play(1);
    std::printf("friends_scroll_longest_frame_ms %.1f ms\n", traveller.scroll({900, 585}, {260, 585}));

    LongTalk talk(2000);
    const auto chat = vandrel::Screen::open<LongChat>(talk);
    traveller.play(1);
    std::printf("friends_chat_longest_frame_ms %.1f ms\n", traveller.scroll({568, 480}, {568, 160}, 110));
    chat->hide();
}
