// What a long parade costs in a grown city, with all screens: twenty floats, the mayor's with its walkers,
// and sixty boosts on the streets.
#include "allocations.h"
#include "fullCity.h"
#include "playedGame.h"

#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"

#include <algorithm>
#include <cstdio>
#include <utility>

namespace {

constexpr std::size_t structures = 1000;
constexpr int floatCount = 20, pickupCount = 60, friendCount = 12;
constexpr quarlo::Cell from{4, 178};
constexpr int startDirection = 1;
/// A round through the town that is longer than the parade.
constexpr std::pair<quarlo::Cell, int> turns[] = {
    {{-20, 187}, 1}, {{-20, 203}, 2}, {{25, 203}, 3}, {{25, 187}, 4}};

/// Friends live in the first houses; they walk along with the mayor.
void moveFriendsIn() {
    pelk::Json friends = pelk::Json::object();
    for (int i = 0; i < friendCount; ++i) friends["friend" + std::to_string(i)] = pelk::Json::object();
    const pelk::Json record{{"friends", friends}};
    vandrel::friendManager().deserialize(quarlo::SavedRecord(record));
    auto friendId = friends.begin();
    for (const auto& structure : vandrel::city().getMapObjects()) {
        if (friendId == friends.end()) break;
        if (structure->isGrayBuilding()) continue;
        structure->getResident().setFriend(friendId.key());
        if (structure->getResident().getFriend()) ++friendId;  // the mayor's house takes nobody
    }
}

void lineUp() {
    vandrel::SectionInventory& inventory = vandrel::sectionInventory();
    auto& order = inventory.getFlotillaOrder();
    order.clear();
    for (const vandrel::FloatRecord& record : vandrel::tables().floats) {
        if (order.size() == floatCount) break;
        const auto place = record.special == vandrel::SpecialFloat::mayor ? order.begin() : order.end();
        order.insert(place, inventory.addItem(record.id));
    }
}

void steer(vandrel::Flotilla& parade) {
    for (const auto& [corner, direction] : turns) {
        if (parade.getPosition() == corner) parade.setNextDirection(direction);
    }
}

/// Everything that is on the screen, or would be if the camera looked there.
std::size_t countProps() {
    std::size_t props = 0;
    for (const auto& layer : quarlo::renderService().getLayers()) props += layer->getProps().size();
    return props;
}

struct Allocations {
    int frames = 0;
    std::size_t count = 0;

    void add(std::size_t ofFrame) {
        ++frames;
        count += ofFrame;
    }
    [[nodiscard]] double mean() const { return frames > 0 ? static_cast<double>(count) / frames : 0; }
};

struct Figures {
    double logic = 0, frame = 0, longest = 0;
    int frames = 0;
    // Straight on, with nothing to pick up and nobody new to please. Where something else comes into the
    // picture, such as a resident, a bubble or a note, the frame counts as one with news.
    Allocations straight, withNews;
};

/// Drives from the press of "Start" until the page with the result has stood for a second.
Figures run(Frame& frame) {
    Figures figures;
    const auto measured = [&figures](const auto& work) {
        const double time = workMilliseconds(work);
        figures.longest = std::max(figures.longest, time);
        return time;
    };
    vandrel::parade().place();
    measured([&] {
        vandrel::parade().start(from, startDirection);
        frame.whole();
    });
    bool wasStraight = false;
    while (vandrel::Flotilla* parade = vandrel::parade().flotilla()) {
        steer(*parade);
        const int direction = parade->getDirection(), pickups = parade->getPowerupsPickedUp();
        const double fun = parade->getTotalFunSpread();
        const std::size_t props = countProps(), before = allocations;
        double logic = 0;
        const double whole = measured([&] {
            logic = workMilliseconds([&] { frame.step(); });
            frame.draw();
        });
        figures.logic += logic;
        figures.frame += whole;
        ++figures.frames;
        const std::size_t ofFrame = allocations - before;
        const bool isStraight = vandrel::parade().flotilla() && parade->getDirection() == direction &&
                                parade->getPowerupsPickedUp() == pickups &&
                                parade->getTotalFunSpread() == fun;
        // The screen tells a frame later what happened.
        if (std::exchange(wasStraight, isStraight) && isStraight)
            (countProps() > props ? figures.withNews : figures.straight).add(ofFrame);
    }
    for (int i = 0; i < 60; ++i) measured([&] { frame.whole(); });
    return figures;
}

}  // namespace

int main() {
    enterRunFolder();
    PlayedGame game("parade");
    fillCity(structures);
    moveFriendsIn();
    lineUp();
    vandrel::tablesToChange().misc.snakePowerupsCount = pickupCount;
    vandrel::tablesToChange().misc.flotillaBaseDuration = 60;
    Frame frame(game.platform);
    for (int i = 0; i < 120; ++i) frame.whole();

    const Figures figures = run(frame);
    std::printf("parade_frames %d count\n", figures.frames);
    std::printf("parade_logic_ms %.3f ms\n", figures.logic / figures.frames);
    std::printf("parade_pan_frame_ms %.3f ms\n", figures.frame / figures.frames);
    std::printf("parade_longest_frame_ms %.1f ms\n", figures.longest);
    std::printf("parade_straight_frames %d count\n", figures.straight.frames);
    std::printf("parade_straight_frame_allocations %.2f count\n", figures.straight.mean());
    std::printf("parade_frames_with_news %d count\n", figures.withNews.frames);
    std::printf("parade_news_frame_allocations %.2f count\n", figures.withNews.mean());
}
