#include "FreePlayer.h"
#include "stories.h"

#include "missions/TourFinder.h"
#include "pelk/window/WindowEvents.h"
#include "quarlo/achievements/AchievementService.h"
#include "quarlo/base/Random.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/manipulators/builders.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/map/missions/BookMissionController.h"
#include "vandrel/game/map/missions/ParadeMission.h"
#include "vandrel/game/map/missions/ParadeMissionController.h"
#include "vandrel/game/map/street/KeyController.h"
#include "vandrel/game/map/street/RoadworksController.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/dailyReward.h"
#include "vandrel/game/player/floatTrade.h"
#include "vandrel/game/player/packs.h"
#include "vandrel/game/player/paying.h"
#include "vandrel/game/player/people/Persona.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <limits>
#include <map>
#include <memory>
#include <set>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

constexpr double storySeconds = 20;  // to read, choose the floats and look at the result
constexpr double idleSeconds = 5;
constexpr double pettyPart = 0.03;  // of the coins, for something that is used up or only nice
constexpr double cheapPart = 0.1;   // of the coins, for something that stays
constexpr double finePart = 0.2;    // of the coins, for clothes and what adorns the town
constexpr int fewGems = 8;          // for a house that is nearly done
constexpr double paradeStep = 1.0 / 15, restStep = 0.5;

constexpr BookMission::Start townHall{{4, 178}, 1};
/// Crossings all over the town. The player starts a round near its houses.
constexpr quarlo::Cell crossings[] = {{4, 178},  {-4, 187},  {8, 203},  {25, 187},
                                      {13, 162}, {-20, 187}, {-20, 162}};

std::pair<int, int> toPair(quarlo::Cell cell) { return {cell.x, cell.y}; }

template <class Kind>
std::vector<std::shared_ptr<Kind>> standing() {
    std::vector<std::shared_ptr<Kind>> found;
    for (const auto& structure : city().getMapObjects()) {
        if (auto one = std::dynamic_pointer_cast<Kind>(structure)) found.push_back(std::move(one));
    }
    return found;
}

BookMission::Start usualStart() {
    const auto& last = getPlayer().getLastParadeLaunch();
    return last ? BookMission::Start{last->cell, last->direction} : townHall;
}

/// For the line-up.
TourFinder streetsFor(const BookMission& errand) {
    const auto& order = sectionInventory().getFlotillaOrder();
    const auto floats = std::ranges::count_if(order, [](const auto& item) { return item != nullptr; });
    constexpr int length = 2, gap = 1;
    return {getMapController().getMap(), errand, static_cast<int>(floats) * (length + gap) - gap,
            tables().floats.find("mayor")->funRadius};
}

/// Whether the parade could drive on for so long. Streets that only end are short.
bool leadsOn(const TourFinder& streets, const TourFinder::Run& from, int direction) {
    constexpr int farEnough = 20;
    std::vector<TourFinder::Run> runs = {from};
    if (!streets.step(runs.front(), direction)) return false;
    for (int steps = 1; steps < farEnough; ++steps) {
        std::set<std::pair<int, int>> seen;
        for (const TourFinder::Run& run : std::exchange(runs, {})) {
            for (const int way : streets.waysFrom(run)) {
                TourFinder::Run next = run;
                if (streets.step(next, way) && seen.emplace(next.place, next.direction).second)
                    runs.push_back(std::move(next));
            }
        }
    }
    return !runs.empty();
}

/// The place nearest to a house that can be reached between the roadblocks.
std::optional<quarlo::Cell> nearestTo(quarlo::Cell house, BookMission::Start start) {
    const TourFinder streets = streetsFor({});
    const auto first = streets.begin(start.cell, start.direction);
    if (!first) return std::nullopt;
    std::set<std::pair<int, int>> seen;
    std::vector<TourFinder::Run> ring = {*first};
    quarlo::Cell nearest = start.cell;
    while (!ring.empty()) {
        for (const TourFinder::Run& run : std::exchange(ring, {})) {
            const quarlo::Cell here = streets.cellOf(run.place);
            if (stepsBetween(here, house) < stepsBetween(nearest, house)) nearest = here;
            for (const int way : streets.waysFrom(run)) {
                TourFinder::Run next = run;
                if (streets.step(next, way) && seen.emplace(next.place, next.direction).second)
                    ring.push_back(std::move(next));
            }
        }
    }
    return nearest;
}

bool isBeingBuilt(quarlo::Cell house) {
    const auto structure = city().structureAt(house);
    return structure && structure->isConstructing();
}

/// How much a player would like to see it stand there. Its card says which float it unlocks.
double appealOf(const std::string& id, Taste taste) {
    if (taste != Taste::looks || techTree().isUnlocked(id)) return 0;
    return techTree().getBuildingUnlocks(id).empty() ? 1 : 2;
}

/// What a building may become now: what the player likes, else the finest when it costs little or the best
/// for its price.
std::optional<UpgradeData> bestUpgrade(const Structure& structure, Taste taste) {
    std::optional<UpgradeData> best;
    double most = -1;
    const Successors successors = getSuccessors(structure.getRecord());
    for (const bool different : {false, true}) {
        for (const std::string& id : different ? successors.different : successors.own) {
            const UpgradeData upgrade{.upgrade = id, .different = different};
            if (whyNotUpgrade(structure, upgrade)) continue;
            const double price = getUpgradePrice(upgrade),
                         earns = tables().structures.find(id)->coinsPerMinute;
            const bool isCheap = price < wallet().getCoins() * cheapPart;
            constexpr double earningMinutes = 100;  // that a player thinks ahead
            constexpr double aboveAnyPrice = 1e9;
            const double worth = aboveAnyPrice * appealOf(id, taste) +
                                 (isCheap ? 1 + price + earns * earningMinutes : (1 + earns) / (1 + price));
            if (worth > most) best = upgrade;
            most = std::max(most, worth);
        }
    }
    return best;
}

std::string nameOf(Refusal refusal) {
    static const std::map<Refusal, std::string> names = {
        {Refusal::constructing, "time"}, {Refusal::playerLevel, "level"}, {Refusal::fun, "fun"},
        {Refusal::sad, "care"},          {Refusal::coins, "coins"},       {Refusal::builders, "builders"}};
    const auto name = names.find(refusal);
    return name == names.end() ? "nothing" : name->second;
}

/// The decoration that brings houses most fun for a small part of the coins.
const StructureRecord* bestDecoration() {
    const StructureRecord* best = nullptr;
    for (const StructureRecord& record : tables().structures) {
        if (record.type != StructureType::improvement || whyNotBuy(record)) continue;
        if (record.price == 0 || record.price > wallet().getCoins() * pettyPart) continue;
        const auto worth = [](const StructureRecord& each) {
            return std::pair(each.funImprovement, -each.price);
        };
        if (!best || worth(record) > worth(*best)) best = &record;
    }
    return best;
}

/// One that the town never had, the cheapest first.
const StructureRecord* newDecoration() {
    const StructureRecord* cheapest = nullptr;
    for (const StructureRecord& record : tables().structures) {
        if (record.type != StructureType::improvement || techTree().isUnlocked(record.id)) continue;
        if (record.price == 0 || record.price > wallet().getCoins() * finePart || whyNotBuy(record)) continue;
        if (!cheapest || record.price < cheapest->price) cheapest = &record;
    }
    return cheapest;
}

/// What a story wants to see. One that is new takes its time.
void joinOrBuy(const std::string& id, int wanted) {
    const std::vector<std::string> family = floatFamily(tables().floats, id);
    const std::vector<SectionInventory::Item> owned = sectionInventory().getItems();
    int found = 0;
    for (const auto& item : owned) {
        if (found == wanted || std::ranges::find(family, item->getId()) == family.end()) continue;
        ++found;
        if (!item->isConstructing()) (void)addItemToFlotilla(item);
    }
    // Of a family whose first float is locked a later one may be for sale.
    const auto canBuy = [](const std::string& each) {
        return !whyNotBuyFloat(each) && wallet().hasCoins(getFullPrice(tables().floats, each));
    };
    for (; found < wanted; ++found) {
        const auto one = std::ranges::find_if(family, canBuy);
        if (one == family.end()) return;
        (void)buyFloat(*one);
    }
}

enum class Keys { free, saved };

/// The one that brings most fun for a small part of the coins.
const FloatRecord* bestFloat(Keys keys) {
    constexpr double leastPrice = 3000;
    const FloatRecord* best = nullptr;
    for (const FloatRecord& record : tables().floats) {
        const double limit =
            std::max(wallet().getCoins() * pettyPart, std::min(leastPrice, wallet().getCoins()));
        if (record.special || getFullPrice(tables().floats, record.id) > limit) continue;
        if (whyNotBuyFloat(record.id) || (keys == Keys::saved && !record.keys.empty())) continue;
        if (!best || record.funAmount * record.funRadius > best->funAmount * best->funRadius) best = &record;
    }
    return best;
}

/// One that the player never had, for a small part of the coins.
const FloatRecord* newFloat(const std::set<std::string>& known) {
    for (const FloatRecord& record : tables().floats) {
        if (record.special || known.contains(record.id) || whyNotBuyFloat(record.id)) continue;
        if (getFullPrice(tables().floats, record.id) <= wallet().getCoins() * pettyPart) return &record;
    }
    return nullptr;
}

}  // namespace

FreePlayer::FreePlayer(pelk::Platform& platform, const Habits& habits)
    : _platform(platform), _habits(habits), _now(platform.clock.wallTime()), _begin(_now) {
    platform.clock.setWallClock([this] { return _now; });
}

void FreePlayer::pass(double seconds, double step) {
    for (double passed = 0; passed < seconds; passed += step) {
        _now += step;
        _platform.step(step);
    }
}

void FreePlayer::sit(double seconds) {
    _leavesAt = _now + seconds;
    _treats = {};
    offerDailyReward(_now);
    while (_now < _leavesAt) {
        if (act()) continue;
        pass(idleSeconds, restStep);
        _waited += idleSeconds;
    }
}

void FreePlayer::leaveFor(double seconds) {
    _pause = seconds;
    while (buildWithin(std::numeric_limits<double>::max())) pass(_habits.handSeconds, restStep);
    pelk::reportPause();
    _now += seconds;
    _platform.device.onResume();
    // A phone ends a game that sleeps for so long. The next start gives the player the time, too, and lays
    // all keys anew.
    constexpr double longestSleep = 3 * 3600.0;
    if (seconds > longestSleep) {
        getPlayer().update(seconds, Player::Passing::advance);
        getKeyController().clear();
        getKeyController().attemptSpawnRandomKeys();
    }
    pass(idleSeconds, restStep);
}

bool FreePlayer::act() {
    using Deed = bool (FreePlayer::*)();
    struct Kind {
        const char* name;
        Deed deed;
    };
    static constexpr Kind kinds[] = {{"opening", &FreePlayer::openFinished},
                                     {"quests", &FreePlayer::claimAnyQuest},
                                     {"gems", &FreePlayer::hire},
                                     {"building", &FreePlayer::build},
                                     {"harvesting", &FreePlayer::harvest},
                                     {"decorating", &FreePlayer::decorate},
                                     {"dressing", &FreePlayer::dress},
                                     {"stories", &FreePlayer::paradeThroughStory},
                                     {"parades", &FreePlayer::paradeThroughTown},
                                     {"gems", &FreePlayer::spendGems}};
    const double begin = _now;
    for (const Kind& kind : kinds) {
        if (!(this->*kind.deed)()) continue;
        pass(_habits.handSeconds, restStep);
        _spent[kind.name] += _now - begin;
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

bool FreePlayer::claimAnyQuest() {
    for (const std::string& id : quarlo::achievementService().getCurrentQuestIds()) {
        const auto quest = quarlo::achievementService().getQuest(id);
        if (!quest || !quest->isClaimable()) continue;
        quest->claim();
        return true;
    }
    return false;
}

/// One tap after the other, but not for a handful of coins.
bool FreePlayer::harvest() {
    constexpr double worthATap = 0.25;
    for (const auto& venue : standing<Venue>()) {
        if (!venue->isWorking() || venue->isConstructing() || venue->getMaxCoins() <= 0) continue;
        if (venue->getCoins() < venue->getMaxCoins() * worthATap) continue;
        venue->harvestCoins();
        return true;
    }
    return false;
}

/// Houses that a parade has to visit next. Builders there would only be in its way.
std::set<std::shared_ptr<Structure>> FreePlayer::visitedNext() {
    std::vector<quarlo::Cell> cells;
    if (const auto story = nextStory()) cells = story->markedBuildings;
    if (const auto& round = getParadeMissionController().getCurrentMission().mission) {
        const auto& others = round->getRecord().buildings;
        cells.insert(cells.end(), others.begin(), others.end());
    }
    std::set<std::shared_ptr<Structure>> houses;
    for (const quarlo::Cell cell : cells) houses.insert(city().structureAt(cell));
    return houses;
}

bool FreePlayer::buildWithin(double seconds) {
    if (!crew().canUseBuilders()) return false;
    std::vector<std::shared_ptr<Structure>> missing;
    if (const auto story = nextStory()) missing = missingBuildings(*story);
    const std::set<std::shared_ptr<Structure>> visited = visitedNext();
    // What the story waits for comes first, and its coins are not spent on others.
    const bool isSaving =
        std::ranges::any_of(missing, [](const auto& structure) { return !whyNotUpgrade(*structure); });
    const auto& wanted = isSaving ? missing : city().getMapObjects();
    // Streets open where the town grows, so it has to grow towards a house that no parade reaches yet.
    const auto far = std::ranges::find_if(
        missing, [](const auto& house) { return whyNotUpgrade(*house) == Refusal::fun; });
    std::shared_ptr<Structure> best;
    std::optional<UpgradeData> upgrade;
    double lowest = std::numeric_limits<double>::max();
    constexpr double aboveAnyPrice = 1e6;
    for (const auto& structure : wanted) {
        if (whyNotUpgrade(*structure) || (!isSaving && visited.contains(structure))) continue;
        const auto chosen = bestUpgrade(*structure, _habits.taste);
        if (!chosen) continue;
        const double buildTime = tables().structures.find(chosen->upgrade)->buildTime;
        // The rich begin with what is dear, others with what they can pay soonest.
        const double price = getUpgradePrice(*chosen);
        double rank = price < wallet().getCoins() * cheapPart ? -price : price;
        if (far != missing.end() && structure->getLevel() == 0) {
            const quarlo::Cell goal = (*far)->getCellPos(), here = structure->getCellPos();
            rank = std::hypot(goal.x - here.x, goal.y - here.y) - aboveAnyPrice;
        }
        const bool isGrey = _habits.taste == Taste::colour && structure->getLevel() == 0;
        double appeal = isGrey ? 1 : appealOf(chosen->upgrade, _habits.taste);
        // By day rather what the player soon sees, the long ones for the night.
        constexpr double soon = 2.5, aboveAnyAppeal = 2;
        if (appeal > 0 && buildTime < soon * _pause) appeal += aboveAnyAppeal;
        rank -= 2 * aboveAnyPrice * appeal;
        if (rank >= lowest) continue;
        if (!isSaving && buildTime > seconds) continue;
        best = structure;
        upgrade = chosen;
        lowest = rank;
    }
    if (!best) return false;
    getStructureUpgrader().startUpgrade(best, *upgrade);
    return best->isConstructing();
}

std::shared_ptr<Structure> FreePlayer::findPlain() const {
    constexpr int enough = 3;
    std::vector<std::shared_ptr<Structure>> wanted;
    if (const auto story = nextStory()) wanted = missingBuildings(*story);
    for (const auto& building : standing<Building>()) wanted.push_back(building);
    for (const auto& structure : wanted) {
        const auto found = _decorations.find(toPair(structure->getCellPos()));
        if (found != _decorations.end() && found->second >= enough) continue;
        if (whyNotUpgrade(*structure) == Refusal::fun) return structure;
    }
    return nullptr;
}

/// Something small from the market, beside a house that wants fun; once in a sitting something that the town
/// never had.
bool FreePlayer::decorate() {
    if (!crew().canUseBuilders()) return false;
    if (!_treats.decoration) {
        const StructureRecord* fresh = newDecoration();
        for (const auto& house : standing<Building>()) {
            if (!fresh || !house->isWorking() || !placeBeside(*house, fresh->id)) continue;
            _treats.decoration = true;
            return true;
        }
    }
    const StructureRecord* chosen = bestDecoration();
    const std::shared_ptr<Structure> house = chosen ? findPlain() : nullptr;
    if (!house) return false;
    ++_decorations[toPair(house->getCellPos())];
    return placeBeside(*house, chosen->id);
}

bool FreePlayer::placeBeside(const Structure& house, const std::string& decoration) {
    const quarlo::Cell corner = house.getCellPos();
    if (!getStructureBuyer().start(decoration)) return false;
    const auto [width, height] = house.getCellSize();
    for (int x = corner.x - width; x <= corner.x + 1; ++x) {
        for (int y = corner.y - 1; y <= corner.y + height; ++y) {
            getStructureBuyer().setPosition({x, y});
            if (getStructureBuyer().canBuild() && getStructureBuyer().confirm()) return true;
        }
    }
    (void)getStructureBuyer().abort();
    return false;
}

/// Clothes are for those who have what they need: all builders come before any that cost gems.
bool FreePlayer::dress() {
    if (_treats.clothes) return false;
    for (const auto& [part, tag] : tables().designer.prices) {
        if (persona().isPartUnlocked(part)) continue;
        if (tag.currency == Currency::coins) {
            if (tag.price > wallet().getCoins() * finePart) continue;
            wallet().payCoins(tag.price);
        } else {
            const bool hasAllBuilders = crew().getBuilders().total >= tables().player.buildersByLevel.back();
            if (!hasAllBuilders || !wallet().hasPremium(tag.price)) continue;
            wallet().payPremium(tag.price);
        }
        persona().unlockPart(part);
        _treats.clothes = true;
        return true;
    }
    return false;
}

bool FreePlayer::isBuilderWanted() {
    const auto& byLevel = tables().player.buildersByLevel;
    const auto next = std::min(static_cast<std::size_t>(playerLevel()), byLevel.size() - 1);
    return getBuilderPrice() && crew().getBuilders().total < byLevel[next];
}

bool FreePlayer::hire() { return isBuilderWanted() && hireBuilder() == Gems::enough; }

bool FreePlayer::spendGems() {
    if (const auto story = nextStory()) {
        for (const auto& house : missingBuildings(*story)) {
            if (!house->isConstructing() || getCompletionPremiumPrice(*house) > fewGems) continue;
            if (finishForGems(house->getCellPos()) == Gems::enough) return true;
        }
    }
    if (_habits.savesGems && isBuilderWanted()) return false;
    for (const ShopPack& pack : tables().shops.packs) {
        if (pack.type != PackType::stamina || whyNotBuyPack(pack)) continue;
        buyPack(pack);
        return true;
    }
    return false;
}

std::map<std::string, int> FreePlayer::brakes() {
    std::map<std::string, int> found;
    for (const auto& building : standing<Building>()) {
        const Successors successors = getSuccessors(building->getRecord());
        if (successors.own.empty()) {
            ++found["done"];
            continue;
        }
        const WhyNot no = whyNotUpgrade(*building, {.upgrade = successors.own.front()});
        ++found[no ? nameOf(*no) : "nothing"];
    }
    return found;
}

std::optional<BookMission> FreePlayer::nextStory() {
    // The last one stays open, and winning it again brings nothing new.
    if (playerLevel() > std::ssize(tables().book.chapters)) return std::nullopt;
    if (getBook().isMissionDone()) getBook().advanceChapter();
    return missionOf(getBook().getCurrentChapterIndex());
}

std::string FreePlayer::hurdles() {
    const auto story = nextStory();
    if (!story) return "no story is left";
    std::string found;
    for (const auto& house : missingBuildings(*story)) {
        const WhyNot no = whyNotUpgrade(*house);
        found += house->getId() + " lacks " + (no ? nameOf(*no) : "nothing") + ", ";
    }
    for (const auto& [id, count] : missingFloats(*story, {}).missing) found += id + ", ";
    return found;
}

void FreePlayer::fillLineUp(int most, const std::map<std::string, int>& required) {
    tidyLineUp();
    SectionInventory& inventory = sectionInventory();
    if (!required.empty()) {
        inventory.getFlotillaOrder().resize(1);  // the mayor
        for (const auto& [id, wanted] : required) joinOrBuy(id, wanted);
    }
    const auto count = [&] {
        return std::ranges::count_if(inventory.getFlotillaOrder(),
                                     [](auto& item) { return item != nullptr; });
    };
    const std::vector<SectionInventory::Item> owned = inventory.getItems();
    for (const auto& item : owned) {
        if (count() < most && !isInLineUp(item)) (void)addItemToFlotilla(item);
    }
    for (const auto& item : owned) _knownFloats.insert(item->getId());
    if (const FloatRecord* fresh = _treats.newFloat ? nullptr : newFloat(_knownFloats)) {
        (void)buyFloat(fresh->id);
        _treats.newFloat = true;
    }
    const auto story = nextStory();
    const Keys keys = story && !story->requiredSections.empty() ? Keys::saved : Keys::free;
    // New ones take their time; they come along in a later parade.
    while (count() + inventory.getFloatsUnderConstructionCount() <
           std::min(most, inventory.getUnlockedFloatCount())) {
        const FloatRecord* next = bestFloat(keys);
        if (!next) break;
        (void)buyFloat(next->id);
    }
    for (const auto& item : owned) {
        if (count() > most && isInLineUp(item)) leaveLineUp(item);
    }
}

bool FreePlayer::paradeThroughStory() {
    const auto story = nextStory();
    if (!story || !checkMeetsCityRequirements(*story) || getPlayer().getStamina() < 1) return false;
    fillLineUp(story->numMaxSections, {story->requiredSections.begin(), story->requiredSections.end()});
    std::vector<std::string> lineUp;
    for (const auto& item : sectionInventory().getFlotillaOrder()) {
        if (item) lineUp.push_back(item->getId());
    }
    if (!missingFloats(*story, lineUp).isMet() || parade().whyNotPlace()) return false;
    if (std::ranges::any_of(story->markedBuildings, isBeingBuilt)) return false;
    const BookMission::Start start = story->forcePosition.value_or(usualStart());
    const auto isOpen = [&] {
        const TourFinder streets = streetsFor(*story);
        const auto run = streets.begin(start.cell, start.direction);
        return run && streets.finish(*run);
    };
    if (!getRoadworksController().getRoadworks().empty() && !isOpen() && !(endRoadworks() && isOpen())) {
        constexpr double patience = 120;
        pass(patience, restStep);
        return true;
    }
    pass(storySeconds, restStep);
    const int chapter = getBook().getCurrentChapterIndex(), level = playerLevel();
    parade().place(story, chapter);
    drive(*story, start, ++_tries > _habits.hastyTries ? Driver::Style::clever : Driver::Style::hasty);
    pass(storySeconds, restStep);
    if (playerLevel() > level) {
        std::fprintf(stderr, "Story %d is won after %d parades, after %.1f hours\n", chapter, _tries,
                     getAge() / 3600);
        _tries = 0;
    }
    return true;
}

/// To a house that the next story waits for, from where the way is short. Its street may still be shut.
FreePlayer::Errand FreePlayer::findErrand() {
    Errand best{.start = usualStart()};
    const auto story = nextStory();
    if (!story) return best;
    std::size_t shortest = std::numeric_limits<std::size_t>::max();
    for (const auto& house : missingBuildings(*story)) {
        if (whyNotUpgrade(*house) != Refusal::fun) continue;
        BookMission mission;
        mission.markedBuildings = {house->getCellPos()};
        const TourFinder streets = streetsFor(mission);
        for (const BookMission::Start& start : {townHall, usualStart()}) {
            const auto run = streets.begin(start.cell, start.direction);
            const auto tour = run ? streets.finish(*run) : std::nullopt;
            if (!tour || tour->path.size() >= shortest) continue;
            shortest = tour->path.size();
            best = {mission, start};
        }
    }
    return best;
}

/// Each time to whichever house is nearest. When the usual start is too far away the player looks for
/// another.
std::optional<FreePlayer::Errand> FreePlayer::findRound() {
    const auto& round = getParadeMissionController().getCurrentMission().mission;
    if (!round || std::ranges::any_of(round->getRecord().buildings, isBeingBuilt)) return std::nullopt;
    std::vector<BookMission::Start> starts = {townHall, usualStart()};
    for (const quarlo::Cell crossing : crossings) {
        if (getMapController().getFunMap().hasFun(crossing)) starts.push_back({crossing, 1});
    }
    constexpr double spared = 0.75;  // of the time, for wrong turns
    const MiscSettings& misc = tables().misc;
    const double seconds = misc.flotillaBaseDuration + misc.flotillaLevelDuration * playerLevel();
    const double steps = spared * seconds * misc.flotillaBaseSpeed;
    std::set<std::pair<int, int>> last;
    for (const quarlo::Cell house : round->getRecord().buildings) {
        const TourFinder streets = streetsFor({.markedBuildings = {house}});
        const auto run = streets.begin(townHall.cell, townHall.direction);
        const auto tour = run ? streets.finish(*run) : std::nullopt;
        const auto ways = tour ? streets.waysFrom(*tour) : std::vector<int>();
        if (std::ranges::none_of(ways, [&](int way) { return leadsOn(streets, *tour, way); }))
            last.insert(toPair(house));
    }
    std::optional<Errand> best;
    std::size_t shortest = std::numeric_limits<std::size_t>::max();
    for (const BookMission::Start& start : starts) {
        Errand errand{.start = start};
        std::vector<quarlo::Cell> rest = round->getRecord().buildings;
        for (quarlo::Cell here = start.cell; !rest.empty();) {
            // Behind a street that only ends there is no other house.
            const auto next = std::ranges::min_element(rest, {}, [&](quarlo::Cell cell) {
                return std::pair(last.contains(toPair(cell)), stepsBetween(cell, here));
            });
            here = *next;
            errand.mission.markedBuildings.push_back(here);
            rest.erase(next);
        }
        const TourFinder streets = streetsFor(errand.mission);
        for (const int direction : {1, 2, 3, 4}) {
            const auto run = streets.begin(start.cell, direction);
            const auto tour = run ? streets.finish(*run) : std::nullopt;
            if (!tour || tour->path.size() >= shortest) continue;
            shortest = tour->path.size();
            best = errand;
            best->start.direction = direction;
        }
        if (static_cast<double>(shortest) <= steps) break;
    }
    return best;
}

/// They may close the only way to a house.
bool FreePlayer::endRoadworks() {
    bool hasEnded = false;
    for (const auto& works : std::vector(getRoadworksController().getRoadworks())) {
        if (works->getSpeedUpPrice() > wallet().getCoins() * cheapPart) continue;
        getRoadworksController().speedUp(works);
        hasEnded = true;
    }
    return hasEnded;
}

bool FreePlayer::paradeThroughTown() {
    if (getPlayer().getStamina() < 1) return false;
    fillLineUp(std::numeric_limits<int>::max());
    if (parade().whyNotPlace()) return false;
    parade().place();
    // By turns, for a house that a story waits for wants fun as well.
    Errand errand = findErrand();
    const bool wantsRound = errand.mission.markedBuildings.empty() || !_isOnRound;
    auto round = wantsRound ? findRound() : std::nullopt;
    if (wantsRound && !round && endRoadworks()) round = findRound();
    _isOnRound = round.has_value();
    if (round) errand = *round;
    const auto open = getParadeMissionController().getCurrentMission().mission;
    drive(errand.mission, errand.start, Driver::Style::clever);
    if (_isOnRound) ++_roundTries;
    if (open && open != getParadeMissionController().getCurrentMission().mission) {
        std::fprintf(stderr, "Round %d is done after %d parades, after %.1f hours\n", open->getIndex(),
                     std::exchange(_roundTries, 0), getAge() / 3600);
    }
    pass(storySeconds / 2, restStep);
    return true;
}

/// When there is nothing more to do it takes the street that it has seen least, of those that lead on.
void FreePlayer::drive(BookMission errand, BookMission::Start start, Driver::Style style) {
    parade().start(start.cell, start.direction);
    constexpr std::size_t patience = 20;
    std::optional<Driver> driver(std::in_place, errand, start, patience, style);
    if (!driver->knowsTheWay() && !errand.markedBuildings.empty()) {
        // Roadblocks shut its street, but fun reaches over some of them.
        if (const auto place = nearestTo(errand.markedBuildings.front(), start)) {
            errand = {.stars = {*place}};
            driver.emplace(errand, start, patience, style);
        }
    }
    const TourFinder streets = streetsFor(errand);
    auto run = streets.begin(start.cell, start.direction);
    while (parade().flotilla()) {
        Flotilla& flotilla = *parade().flotilla();
        if (run && streets.cellOf(run->place) != flotilla.getPosition() &&
            !streets.step(*run, flotilla.getDirection())) {
            run.reset();
        }
        if (driver->knowsTheWay() && run && !streets.isDone(*run)) {
            const auto direction = driver->direct();
            const bool isTurn = direction && *direction != flotilla.getDirection();
            const bool isMissed = isTurn && quarlo::randomSource().whole(1, 100) <= _habits.missedPercent;
            if (direction && !isMissed) flotilla.setNextDirection(*direction);
        } else if (run) {
            int rarest = std::numeric_limits<int>::max();
            for (const int way : streets.waysFrom(*run)) {
                if (!leadsOn(streets, *run, way)) continue;
                constexpr int stepsAhead = 6;
                TourFinder::Run next = *run;
                for (int i = 0; i < stepsAhead && streets.step(next, way); ++i) {
                }
                const int times = _seen[toPair(streets.cellOf(next.place))];
                if (times >= rarest) continue;
                rarest = times;
                flotilla.setNextDirection(way);
            }
            ++_seen[toPair(streets.cellOf(run->place))];
        }
        pass(paradeStep, paradeStep);
    }
    ++_parades;
}

}  // namespace vandrel
