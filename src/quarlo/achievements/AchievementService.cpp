/*
 * Builds quests from table records, keeps a limited number of them current, and delivers events to
 * them and to the achievements. `_quests` owns every quest, while `_currentQuests` and
 * `_completedQuests` hold ids that say where each stands. A claimed quest comes back through
 * `setClaimed`, which frees its place and calls `fillQuests`, and that begins the next one.
 * Beginning or claiming can lead back into these same methods, so loops work on copies or check
 * again, and lists are brought up to date before others are called.
 */
#include "quarlo/achievements/AchievementService.h"

#include "pelk/base/contains.h"
#include "pelk/base/findValue.h"
#include "quarlo/base/Random.h"

#include <algorithm>
#include <cassert>
#include <random>
#include <utility>

namespace quarlo {
namespace {

// Not owned: the constructor sets it and the destructor clears it, so `achievementService()` works
// only in between.
AchievementService* current = nullptr;

Json serializeAll(const std::map<std::string, std::shared_ptr<Achievement>>& quests) {
    Json records = Json::object();
    for (const auto& [id, quest] : quests) records[id] = quest->serialize();
    return records;
}

}  // namespace

AchievementService& achievementService() {
    assert(current && "quests need an AchievementService");
    return *current;
}

AchievementService::AchievementService() {
    assert(!current && "one AchievementService at a time");
    current = this;
}

AchievementService::~AchievementService() { current = nullptr; }

std::shared_ptr<Achievement> AchievementService::createAchievement(const QuestRecord& record) const {
    // The constructor is private and open to this class as a friend, which `std::make_shared` is
    // not.
    const std::shared_ptr<Achievement> quest(new Achievement(record));
    const std::string place = record.file.empty() ? record.id : record.file + ", " + record.id;
    if (!record.requirement.is_null())
        quest->_requirement = requirements.create(record.requirement, place + ", requirement");
    for (const QuestLevelRecord& level : record.levels) {
        TaskPointer task = tasks.create(level.task, place + ", task");
        if (!task) return nullptr;
        // Steps of a tutorial pay nothing.
        RewardPointer reward =
            level.reward.is_null() ? nullptr : rewards.create(level.reward, place + ", reward");
        // The level keeps a reference to the quest, which therefore must already be at its final
        // address.
        quest->_levels.push_back(
            std::make_shared<AchievementLevel>(*quest, level, std::move(task), std::move(reward)));
    }
    // A quest without levels is refused, since `getCurrentLevel` indexes the list unchecked.
    return record.levels.empty() ? nullptr : quest;
}

// Loads

void AchievementService::stop() {
    events().removeEventHandler(*this);
    _checkQuestsLoop.stop();
}

void AchievementService::clear() {
    // Aborting looks the current ids up in `_quests`, so it has to come before the maps are
    // emptied.
    abortQuests();
    for (const auto& [id, achievement] : *_achievements) achievement->abort();
    changeAchievements().clear();
    _quests.clear();
    _currentQuests.clear();
    _completedQuests.clear();
    _completedAchievements.clear();
}

void AchievementService::initConfig(const QuestTable& table) {
    if (_ignoreDeserialization) return;
    clear();
    _maxQuests = table.maxQuests;
    _checkQuestsTimer = table.checkQuestsTimer;
    _checkQuestsEvents = table.checkQuestsEvents;
    // Only the key counts for `isQuestCompleted`; the value is not looked at.
    for (const std::string& id : table.completed) _completedQuests[id] = true;
    for (const QuestRecord& record : table.quests) {
        if (auto quest = createAchievement(record)) _quests[record.id] = std::move(quest);
    }
}

void AchievementService::start() {
    // Before `fillQuests`, which begins what it inserts by itself: the other way round, new quests
    // would be started twice.
    if (!_ignoreDeserialization) startCurrentQuests();
    fillQuests();
    events().addEventHandler(*this);
    if (_checkQuestsTimer) _checkQuestsLoop = GameLoop(*_checkQuestsTimer, [this](double) { fillQuests(); });
}

void AchievementService::ignoreDeserialization(bool ignore) {
    // Setting the same value again does nothing, so quests are not started or aborted twice in a
    // row.
    if (std::exchange(_ignoreDeserialization, ignore) == ignore) return;
    ignore ? abortQuests() : startCurrentQuests();
}

void AchievementService::startCurrentQuests() {
    // A copy, because a quest that begins may complete another and so change the list. What is
    // inserted meanwhile is missing from the copy, but `insert` has begun it already.
    const auto quests = _currentQuests;
    for (const std::string& id : quests) _quests.at(id)->getCurrentLevel().onStart();
}

void AchievementService::abortQuests() {
    for (const std::string& id : _currentQuests) _quests.at(id)->abort();
}

// Quests

std::shared_ptr<Achievement> AchievementService::getQuest(const std::string& id) const {
    return pelk::findValue(_quests, id).value_or(nullptr);
}

bool AchievementService::hasClaimableQuest() const {
    return std::ranges::any_of(_currentQuests,
                               [&](const std::string& id) { return _quests.at(id)->isClaimable(); });
}

void AchievementService::fillQuests() {
    if (_currentQuests.size() >= _maxQuests) return;
    std::vector<std::shared_ptr<Achievement>> candidates;
    for (const auto& [id, quest] : _quests) {
        if (isWaiting(id) && quest->meetsRequirements()) candidates.push_back(quest);
    }
    // Shuffles from the back, swapping each place with a random one up to itself. The map yields
    // quests in the order of their ids, which would otherwise decide between equal priorities.
    for (std::size_t i = candidates.size(); i > 1; --i) {
        std::swap(candidates[i - 1], candidates[randomSource().whole(0, static_cast<int>(i) - 1)]);
    }
    // Stable, so that the shuffled order survives among equals: priorities 5, 1, 5 put both fives
    // first, in random order, and then the 1.
    std::ranges::stable_sort(candidates, std::greater(), &Achievement::getPriority);

    for (const auto& quest : candidates) {
        // One that begins may complete another, and what follows that one is then there already.
        if (_currentQuests.size() < _maxQuests && isWaiting(quest->getId())) insert(quest);
    }
}

bool AchievementService::isWaiting(const std::string& id) const {
    return !isQuestCompleted(id) && !pelk::contains(_currentQuests, id);
}

void AchievementService::insert(const std::shared_ptr<Achievement>& quest) {
    const std::size_t end = _currentQuests.size();
    // The freed place is used once; further quests go to the end. When the second of A, B, C is
    // claimed, D goes to place 1 and gives A, D, C. The limit covers a list that has become
    // shorter since.
    const std::size_t place = std::min(std::exchange(_lastRemoval, std::nullopt).value_or(end), end);
    _currentQuests.insert(_currentQuests.begin() + static_cast<std::ptrdiff_t>(place), quest->getId());
    // Begun only after it is listed, so that a nested `fillQuests` finds it taken and doesn't
    // insert it again.
    quest->getCurrentLevel().onStart();
}

void AchievementService::setClaimed(Achievement& achievement) {
    if (!achievement.isDone()) return;
    // Refers to the quest's own record, not to the entry in the list, so it outlives the erasing
    // below.
    const std::string& id = achievement.getId();
    if (const auto place = std::ranges::find(_currentQuests, id); place != _currentQuests.end()) {
        _lastRemoval = static_cast<std::size_t>(place - _currentQuests.begin());
        _currentQuests.erase(place);
        // Must precede `fillQuests`: the quest has left the current list and would otherwise count
        // as waiting and be given again.
        _completedQuests[id] = true;
        fillQuests();
    } else {
        _completedAchievements[id] = true;
    }
    events().fire(CompletedAchievement{achievement.shared_from_this()});
}

// Achievements

void AchievementService::addAchievement(const std::shared_ptr<Achievement>& achievement, Begin begin) {
    changeAchievements()[achievement->getId()] = achievement;
    if (begin == Begin::now) achievement->getCurrentLevel().onStart();
}

void AchievementService::removeAchievement(const std::string& id) { changeAchievements().erase(id); }

AchievementService::Quests& AchievementService::changeAchievements() {
    // A second owner means that `handleEvent` is walking through the map. It keeps the old one,
    // and the change goes into a copy that shares the same achievements.
    if (_achievements.use_count() > 1) _achievements = std::make_shared<Quests>(*_achievements);
    return *_achievements;
}

std::shared_ptr<Achievement> AchievementService::getAchievement(const std::string& id) const {
    return pelk::findValue(*_achievements, id).value_or(nullptr);
}

// Events

void AchievementService::onGameLoaded() {
    for (const auto& [id, achievement] : *_achievements) {
        // Achievements pass this to all their levels, quests below only to the current one.
        for (const auto& level : achievement->getLevels()) level->onGameLoaded();
    }
    for (const std::string& id : _currentQuests) _quests.at(id)->getCurrentLevel().onGameLoaded();
}

void AchievementService::handleEvent(const Event& event) {
    // They come and go meanwhile: one that was added waits for the next event.
    const std::shared_ptr<Quests> achievements = _achievements;
    for (const auto& [id, achievement] : *achievements) {
        // Skips what was removed, or replaced under the same id, since the event began.
        if (getAchievement(id) == achievement) achievement->handleEvent(event);
    }
    // By their places, so that one that has just been given doesn't hear what completed its predecessor.
    for (std::size_t i = 0; i < _currentQuests.size(); ++i) {
        // Held here, so that the quest stays alive until its handler returns, even if the service
        // lets go of it meanwhile.
        const std::shared_ptr<Achievement> quest = _quests.at(_currentQuests[i]);
        quest->handleEvent(event);
    }
    // Comes last, so that quests given because of this event don't hear it.
    if (pelk::contains(_checkQuestsEvents, event.getName())) fillQuests();
}

// Saving

Json AchievementService::serialize() const {
    Json completed = Json::object();
    for (const auto& [id, isCompleted] : _completedQuests) completed[id] = isCompleted;
    Json currentQuests = Json::array();
    for (const std::string& id : _currentQuests) currentQuests.push_back(id);
    return {{"achievements", serializeAll(*_achievements)},
            {"quests", serializeAll(_quests)},
            {"currentQuests", std::move(currentQuests)},
            {"completedQuests", std::move(completed)}};
}

void AchievementService::deserialize(const SavedRecord& record) {
    if (_ignoreDeserialization) return;
    // The first city's record knows of none, but the table has some that count as completed from the start.
    std::map<std::string, bool> completed;
    record.read("completedQuests", completed);
    // `merge` adds missing keys and leaves existing ones: "a" from the table and "b" from the
    // record give both. It comes before the loops below, which ask `isQuestCompleted`.
    _completedQuests.merge(completed);
    const SavedRecord quests = record.at("quests");
    for (const auto& [id, quest] : _quests) {
        const Json* saved = pelk::findMember(quests.json(), id);
        if (saved && !isQuestCompleted(id)) quest->deserialize(*saved);
    }
    std::vector<std::string> currentQuests;
    record.read("currentQuests", currentQuests);
    for (const std::string& id : currentQuests) {
        const bool isTaken = pelk::contains(_currentQuests, id);
        // Drops ids that the table doesn't have, that repeat, or that are completed; elsewhere
        // `_quests.at` relies on each current id being known. The quests are not begun here but in
        // `start`. A record may bring more than `_maxQuests`; then `fillQuests` adds none until
        // enough places are free.
        if (_quests.contains(id) && !isTaken && !isQuestCompleted(id)) _currentQuests.push_back(id);
    }
    // Explanations begin anew when their event comes again.
    (void)record.has("achievements");
}

}  // namespace quarlo
