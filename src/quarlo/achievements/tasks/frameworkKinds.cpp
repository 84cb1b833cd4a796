/*
 * Defines tasks that count touches or wait for an event, a requirement on completed quests, and
 * groups of requirements and rewards, and registers them by id. Constructors read the settings and
 * note mistakes there, since the factory drops a bad part afterwards. Events change a task's
 * counter or flag, which getProgress reports and serialize and deserialize carry through a save.
 * Groups make their members through the global service, so the kinds have to be registered before
 * a group is made.
 */
#include "quarlo/achievements/tasks/frameworkKinds.h"

#include "quarlo/achievements/AchievementService.h"
#include "quarlo/achievements/GroupAchievementReward.h"
#include "quarlo/achievements/tasks/SequenceAchievementTask.h"
#include "quarlo/rig/SlotTouches.h"
#include "quarlo/ui/elements/Rig.h"

#include <algorithm>
#include <optional>

namespace quarlo {
namespace {

/// Taps on a button: a slot of a skeleton, or a whole element.
class TouchElementAchievementTask : public AchievementTask {
public:
    // Where `slot` is there, it decides both the event and the name. `element` then stays unread,
    // so finish reports a record that has both.
    explicit TouchElementAchievementTask(PartSettings& settings)
        : _event(settings.find("slot") ? TouchedSlot::name : TouchedElement::name),
          _name(settings.requiredText(settings.find("slot") ? "slot" : "element")),
          _required(settings.number("touch_count").value_or(1)) {}

    [[nodiscard]] QuestProgress getProgress() const override {
        return QuestProgress::of(_touched, _required);
    }
    void handleEvent(const Event& event) override {
        if (event == _event && event.getArgument() == EventArgument(_name)) ++_touched;
    }
    [[nodiscard]] Json serialize() const override { return {{"touched", _touched}}; }
    void deserialize(const Json& record) override {
        _touched = pelk::readNumber(record, "touched").value_or(0);
    }

private:
    std::string _event, _name;
    double _required, _touched = 0;
};

/// Never done.
class DummyAchievementTask : public AchievementTask {
public:
    explicit DummyAchievementTask(PartSettings& /*settings*/) {}
    [[nodiscard]] QuestProgress getProgress() const override { return {0, 1}; }
};

/// An event, perhaps with a certain first value.
class WaitForEventAchievementTask : public AchievementTask {
public:
    explicit WaitForEventAchievementTask(PartSettings& settings) : _event(settings.requiredText("event")) {
        // Without `argument` any event of that name will do. A list or an object can't be
        // compared, so read gives nothing and the part is refused.
        const Json* argument = settings.find("argument");
        if (!argument) return;
        _argument = read(*argument);
        if (!_argument) settings.refuse("argument", "is no event's first value: " + argument->dump());
    }

    [[nodiscard]] QuestProgress getProgress() const override { return {_hasFired ? 1.0 : 0.0, 1}; }
    void handleEvent(const Event& event) override {
        if (event == _event && (!_argument || event.getArgument() == *_argument)) _hasFired = true;
    }
    [[nodiscard]] Json serialize() const override { return {{"event_fired", _hasFired}}; }
    void deserialize(const Json& record) override {
        _hasFired = pelk::readBool(record, "event_fired").value_or(false);
    }

private:
    // Numbers become double whatever their form, so 3 and 3.0 in the settings mean the same.
    static std::optional<EventArgument> read(const Json& argument) {
        if (argument.is_boolean()) return argument.get<bool>();
        if (argument.is_number()) return argument.get<double>();
        if (argument.is_string()) return argument.get<std::string>();
        return std::nullopt;
    }

    std::string _event;
    std::optional<EventArgument> _argument;
    bool _hasFired = false;
};

// Met when the service calls every listed quest completed. It asks anew each time and keeps no
// answer; an empty list is met at once.
class CompletedQuestsAchievementRequirement : public AchievementRequirement {
public:
    explicit CompletedQuestsAchievementRequirement(PartSettings& settings) {
        const Json* quests = settings.find("quests");
        if (!quests || !quests->is_array()) settings.refuse("quests", "needs a list of quests");
        if (!quests) return;
        // An id written as a number is taken by its JSON text, so 12 becomes "12".
        for (const Json& id : *quests) _quests.push_back(id.is_string() ? id.get<std::string>() : id.dump());
    }
    [[nodiscard]] bool meetsRequirements() const override {
        return std::ranges::all_of(
            _quests, [](const std::string& id) { return achievementService().isQuestCompleted(id); });
    }

private:
    std::vector<std::string> _quests;
};

// Met when all members are. Entries that createAll left out don't count, and a group without
// members is met at once.
class GroupAchievementRequirement : public AchievementRequirement {
public:
    explicit GroupAchievementRequirement(PartSettings& settings)
        : _requirements(achievementService().requirements.createAll(settings, "requirements")) {}
    [[nodiscard]] bool meetsRequirements() const override {
        return std::ranges::all_of(_requirements, &AchievementRequirement::meetsRequirements);
    }

private:
    std::vector<RequirementPointer> _requirements;
};

}  // namespace

GroupAchievementReward::GroupAchievementReward(PartSettings& settings)
    : GroupAchievementReward(achievementService().rewards.createAll(settings, "rewards")) {}

// The id "group" can stand three times because each factory keeps its own list. Within one factory
// the first match wins, so a kind added earlier under the same id goes before these.
void addFrameworkKinds(AchievementService& service) {
    service.tasks.add<GroupAchievementTask>(GroupAchievementTask::ID);
    service.tasks.add<SequenceAchievementTask>(SequenceAchievementTask::ID);
    service.tasks.add<TouchElementAchievementTask>("touch_element");
    service.tasks.add<DummyAchievementTask>("dummy_task");
    service.tasks.add<WaitForEventAchievementTask>("wait_for_event");
    service.requirements.add<CompletedQuestsAchievementRequirement>("completed_quests");
    service.requirements.add<GroupAchievementRequirement>("group");
    service.rewards.add<GroupAchievementReward>("group");
}

}  // namespace quarlo
