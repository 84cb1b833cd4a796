#include "FreePlayer.h"
#include "stories.h"

#include "missions/TourFinder.h"
#include "pelk/window/WindowEvents.h"
#include "quarlo/base/Random.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/map/parade/BookMissionController.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/player/floatTrade.h"

#include <algorithm>
#include <limits>
#include <map>
#include <memory>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

constexpr double handSeconds = 3;    // from one deed to the next
constexpr double storySeconds = 20;  // to read, choose the floats and look at the result
constexpr double idleSeconds = 5;
constexpr int hastyTries = 1;      // at each story, before its way is thought out
constexpr int missedPercent = 12;  // of all turns
constexpr double paradeStep = 1.0 / 15, restStep = 0.5;

template <class Kind>
std::vector<std::shared_ptr<Kind>> standing() {
    std::vector<std::shared_ptr<Kind>> found;
    for (const auto& structure : city().getMapObjects()) {
        if (auto one = std::dynamic_pointer_cast<Kind>(structure)) found.push_back(std::move(one));
    }
    return found;
}

BookMission::Start usualStart() {
    constexpr BookMission::Start first{{4, 178}, 1};
    const auto& last = player().getLastParadeLaunch();
    return last ? BookMission::Start{last->cell, last->direction} : first;
}

/// What a building may become now, the best for its price.
std::optional<UpgradeData> bestUpgrade(const Structure& structure) {
    std::optional<UpgradeData> best;
    double most = -1;
    const Successors successors = getSuccessors(structure.getRecord());
    for (const bool different : {false, true}) {
        for (const std::string& id : different ? successors.different : successors.own) {
            const UpgradeData upgrade{.upgrade = id, .different = different};
            if (whyNotUpgrade(structure, upgrade)) continue;
            const double worth =
                (1 + tables().structures.find(id)->coinsPerMinute) / (1 + getUpgradePrice(upgrade));
            if (worth > most) best = upgrade;
            most = std::max(most, worth);
        }
    }
    return best;
}

}  // namespace

FreePlayer::FreePlayer(pelk::Platform& platform)
    : _platform(platform), _now(platform.clock.wallTime()), _begin(_now) {
    platform.clock.setWallClock([this] { return _now; });
}

void FreePlayer::pass(double seconds, double step) {
    for (double passed = 0; passed < seconds; passed += step) {
        _now += step;
        _platform.step(step);
    }
}

void FreePlayer::sit(double seconds) {
    const double end = _now + seconds;
    while (_now < end) {
        if (act()) continue;
        pass(idleSeconds, restStep);
        _waited += idleSeconds;
    }
}

void FreePlayer::leaveFor(double seconds) {
    pelk::reportPause();
    _now += seconds;
    _platform.device.onResume();
    pass(idleSeconds, restStep);
}

bool FreePlayer::act() {
    if (openFinished() || build() || harvest() || paradeThroughStory() || paradeThroughTown()) {
        pass(handSeconds, restStep);
        return true;
    }
    return false;
}

bool FreePlayer::openFinished() {
    for (const auto& building : standing<Building>()) {
        if (building->isWorking() || building->isConstructing()) continue;
        building->startWorking();
        return true;
    }
    return false;
}

/// One tap after the other, but not for a handful of coins.
bool FreePlayer::harvest() {
    constexpr double worthATap = 0.25;
    for (const auto& venue : standing<Venue>()) {
        if (!venue->isWorking() || venue->getMaxCoins() <= 0) continue;
        if (venue->getCoins() < venue->getMaxCoins() * worthATap) continue;
        venue->harvestCoins();
        return true;
    }
    return false;
}

bool FreePlayer::build() {
    if (!player().canUseBuilders()) return false;
    std::vector<std::shared_ptr<Structure>> wanted;
    if (const auto story = nextStory()) wanted = missingBuildings(*story);
    // What the story waits for comes first, and its coins are not spent on others.
    const bool isSaving = !wanted.empty() && std::ranges::any_of(wanted, [](const auto& structure) {
        return !whyNotUpgrade(*structure);
    });
    if (!isSaving) wanted = city().getMapObjects();
    std::shared_ptr<Structure> best;
    std::optional<UpgradeData> upgrade;
    double lowest = std::numeric_limits<double>::max();
    for (const auto& structure : wanted) {
        if (whyNotUpgrade(*structure)) continue;
        const auto chosen = bestUpgrade(*structure);
        if (!chosen || getUpgradePrice(*chosen) >= lowest) continue;
        best = structure;
        upgrade = chosen;
        lowest = getUpgradePrice(*chosen);
    }
    if (!best) return false;
    structureUpgrader().startUpgrade(best, *upgrade);
    return best->isConstructing();
}

std::optional<BookMission> FreePlayer::nextStory() {
    if (book().isMissionDone()) book().advanceChapter();
    return missionOf(book().getCurrentChapterIndex());
}

std::string FreePlayer::hurdles() {
    static const std::map<Refusal, std::string> names = {{Refusal::constructing, "builds"},
                                                         {Refusal::playerLevel, "level"},
                                                         {Refusal::fun, "fun"},
                                                         {Refusal::sad, "sad"},
                                                         {Refusal::coins, "coins"},
                                                         {Refusal::builders, "builders"}};
    const auto story = nextStory();
    if (!story) return "no story is left";
    std::string found;
    for (const auto& house : missingBuildings(*story)) {
        const WhyNot no = whyNotUpgrade(*house);
        const auto name = no ? names.find(*no) : names.end();
        found += house->getId() + (name == names.end() ? " waits" : " lacks " + name->second) + ", ";
    }
    for (const auto& [id, count] : missingFloats(*story, {}).missing) found += id + ", ";
    return found;
}

void FreePlayer::fillLineUp(int most) {
    tidyLineUp();
    SectionInventory& inventory = player().getSectionInventory();
    const auto count = [&] {
        return std::ranges::count_if(inventory.getFlotillaOrder(),
                                     [](auto& item) { return item != nullptr; });
    };
    const std::vector<SectionInventory::Item> owned = inventory.getItems();
    for (const auto& item : owned) {
        if (count() < most && !isInLineUp(item)) (void)joinLineUp(item);
    }
    for (const FloatRecord& record : tables().floats) {
        constexpr double part = 0.3;  // of the coins, for something that is used up
        if (count() >= most || !hasFreeSlot()) break;
        const int price = floatShopPrice(tables().floats, record.id);
        if (record.special || record.level > 1 || price > player().getCoins() * part) continue;
        if (!whyNotBuyFloat(record.id)) (void)buyFloat(record.id);
    }
    for (const auto& item : owned) {
        if (count() > most && isInLineUp(item)) leaveLineUp(item);
    }
}

bool FreePlayer::paradeThroughStory() {
    const auto story = nextStory();
    if (!story || !missingBuildings(*story).empty() || player().getStamina() < 1) return false;
    fillLineUp(story->numMaxSections);
    std::vector<std::string> lineUp;
    for (const auto& item : player().getSectionInventory().getFlotillaOrder()) {
        if (item) lineUp.push_back(item->getId());
    }
    const MissingFloats missing = missingFloats(*story, lineUp);
    for (const auto& [id, count] : missing.missing) {
        if (whyNotBuyFloat(id) || !player().hasCoins(floatShopPrice(tables().floats, id))) continue;
        (void)buyFloat(id);
        return true;
    }
    if (!missing.isMet() || parade().whyNotPlace()) return false;
    pass(storySeconds, restStep);
    const int chapter = book().getCurrentChapterIndex(), level = player().getLevel();
    parade().place(story, chapter);
    drive(*story, story->forcePosition, ++_tries > hastyTries ? Driver::Style::clever : Driver::Style::hasty);
    pass(storySeconds, restStep);
    if (player().getLevel() > level) _tries = 0;
    return true;
}

/// Along the houses that the next story waits for.
bool FreePlayer::paradeThroughTown() {
    if (player().getStamina() < 1) return false;
    fillLineUp(std::numeric_limits<int>::max());
    if (parade().whyNotPlace()) return false;
    BookMission errand;
    if (const auto story = nextStory()) {
        for (const auto& house : missingBuildings(*story))
            errand.markedBuildings.push_back(house->getCellPos());
    }
    parade().place();
    drive(errand, {}, Driver::Style::clever);
    pass(storySeconds / 2, restStep);
    return true;
}

/// When there is nothing more to do it takes the street that it has seen least.
void FreePlayer::drive(const BookMission& errand, std::optional<BookMission::Start> forced,
                       Driver::Style style) {
    const BookMission::Start start = forced.value_or(usualStart());
    parade().start(start.cell, start.direction);
    constexpr std::size_t patience = 20;
    Driver driver(errand, start, patience, style);
    const TourFinder streets(mapController().getMap(), errand, parade().flotilla()->getLength(),
                             tables().floats.find("mayor")->funRadius);
    auto run = streets.begin(start.cell, start.direction);
    std::map<int, int> seen;
    while (parade().flotilla()) {
        Flotilla& flotilla = *parade().flotilla();
        if (run && streets.cellOf(run->place) != flotilla.getPosition() &&
            !streets.step(*run, flotilla.getDirection())) {
            run.reset();
        }
        if (driver.knowsTheWay() && run && !streets.isDone(*run)) {
            const auto direction = driver.direct();
            const bool isTurn = direction && *direction != flotilla.getDirection();
            const bool isMissed = isTurn && quarlo::randomSource().whole(1, 100) <= missedPercent;
            if (direction && !isMissed) flotilla.setNextDirection(*direction);
        } else if (run) {
            int rarest = std::numeric_limits<int>::max();
            for (const int way : streets.waysFrom(*run)) {
                constexpr int stepsAhead = 6;
                TourFinder::Run next = *run;
                for (int i = 0; i < stepsAhead && streets.step(next, way); ++i) {
                }
                if (seen[next.place] >= rarest) continue;
                rarest = seen[next.place];
                flotilla.setNextDirection(way);
            }
            ++seen[run->place];
        }
        pass(paradeStep, paradeStep);
    }
    ++_parades;
}

}  // namespace vandrel
