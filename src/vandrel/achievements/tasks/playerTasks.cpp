#include "quarlo/events/Events.h"
#include "vandrel/achievements/tasks/CountingTask.h"
#include "vandrel/achievements/tasks/taskKinds.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"

#include <algorithm>

namespace vandrel {
namespace {

using quarlo::Event, quarlo::Json, quarlo::PartSettings;

/// A kind of task that is done when `event` has happened often enough; its settings say how often under the
/// name `amount`.
AchievementTaskFactory::Make counts(const char* event, const char* savedAs, const char* amount) {
    return [=](PartSettings& settings) {
        return std::make_shared<CountingTask>(
            Counting{.event = event, .required = settings.requiredNumber(amount), .savedAs = savedAs});
    };
}
/// A kind of task that is done when `event` happens once.
AchievementTaskFactory::Make waitsFor(const char* event, const char* savedAs) {
    return [=](PartSettings&) {
        return std::make_shared<CountingTask>(Counting{.event = event, .savedAs = savedAs, .isFlag = true});
    };
}

quarlo::TaskPointer addResident(PartSettings& settings) {
    const bool stranger = settings.flag("add_stranger");
    return std::make_shared<CountingTask>(
        Counting{.event = stranger ? GameEvents::ADD_STRANGER : GameEvents::ADD_FRIEND,
                 .required = settings.requiredNumber("residents_to_add"),
                 .savedAs = "friends_added"});
}

/// Counts the houses in which somebody lives.
class HaveResidentsAchievementTask : public CountingTask {
public:
    explicit HaveResidentsAchievementTask(PartSettings& settings)
        : CountingTask(
              {.required = settings.requiredNumber("resident_count"), .savedAs = "total_residents"}) {}

    void handleEvent(const Event& event) override {
        if (event != GameEvents::ADD_FRIEND && event != GameEvents::ADD_STRANGER) return;
        const auto isInhabited = [](const std::shared_ptr<Structure>& structure) {
            return structure->getResident().getFriend().has_value();
        };
        setCount(static_cast<double>(std::ranges::count_if(city().getMapObjects(), isInhabited)));
    }
};

/// Counts changes of clothes. A task may ask for a pause between them, and for all of them within a time.
class ChangeAppearanceAchievementTask : public CountingTask {
public:
    explicit ChangeAppearanceAchievementTask(PartSettings& settings)
        : CountingTask({.required = settings.number("required_changes").value_or(1), .savedAs = "progress"}),
          _delay(settings.number("change_delay").value_or(0)),
          _timeline(settings.number("timeline")) {}

    void handleEvent(const Event& event) override {
        if (event != GameEvents::AppearanceChanged) return;
        const double now = gameClock().getTime();
        if (getCount() == 0 || (_timeline && now > _firstChange + *_timeline)) {
            _firstChange = now;
            setCount(0);
        } else if (now >= _lastChange && now < _lastChange + _delay) {
            // A change that lies ahead comes from a clock that was wrong, and nobody waits for it.
            return;
        }
        _lastChange = now;
        setCount(getCount() + 1);
    }
    [[nodiscard]] Json serialize() const override {
        Json record = CountingTask::serialize();
        record.update({{"initial_change", _firstChange}, {"last_change", _lastChange}});
        return record;
    }
    void deserialize(const Json& record) override {
        CountingTask::deserialize(record);
        _firstChange = pelk::readNumber(record, "initial_change").value_or(0);
        _lastChange = pelk::readNumber(record, "last_change").value_or(0);
    }

private:
    double _delay;
    std::optional<double> _timeline;
    double _firstChange = 0, _lastChange = 0;  // game times
};

// These two open a form. They are done when it closes, whether or not the player has filled it in.

class AskToConnectSocialTask : public CountingTask {
public:
    explicit AskToConnectSocialTask(PartSettings&)
        : CountingTask(
              {.event = GameEvents::CONNECTED_TO_SOCIAL, .savedAs = "cycledThrough", .isFlag = true}) {}
    void onStart() override { screens().askToConnectSocial(); }
};

class GatherInterestsAchievementTask : public CountingTask {
public:
    explicit GatherInterestsAchievementTask(PartSettings&)
        : CountingTask({.event = GameEvents::INTERESTS_GATHERED, .savedAs = "gathered_data"}) {}
    void onStart() override { screens().gatherInterests(); }
};

/// Refreshes the list of quests at once, and is done with that.
class RefreshAchievementsPopupTask : public CountingTask {
public:
    explicit RefreshAchievementsPopupTask(PartSettings&)
        : CountingTask({.event = GameEvents::QUESTS_POPUP_REFRESHED, .savedAs = "refreshed"}) {}
    void onStart() override { quarlo::events().fire(GameEvents::QUESTS_POPUP_REFRESHED); }
};

/// Done when the player has read the helper's texts. A tutorial without any is done at once.
class CycleThroughTutorialTask : public CountingTask {
public:
    explicit CycleThroughTutorialTask(PartSettings& settings)
        : CountingTask({.event = CycledThroughText::name, .savedAs = "cycled_through", .isFlag = true}) {
        const Json* steps = settings.find("tutorial");
        if (!steps) settings.refuse("tutorial", "is missing");
        if (!steps || !steps->is_array()) return;
        _hasTexts = std::ranges::any_of(*steps, [](const Json& step) {
            const Json* reminder = pelk::findMember(step, "reminder");
            return pelk::findMember(step, "rig") || (reminder && pelk::findMember(*reminder, "popup"));
        });
    }
    void onStart() override {
        if (!_hasTexts) setCount(1);
    }
    /// A save from before this step existed has no record of it: the player is past it.
    void deserialize(const Json& record) override {
        record.is_null() ? setCount(1) : CountingTask::deserialize(record);
    }

private:
    bool _hasTexts = false;
};

}  // namespace

void addPlayerTasks(AchievementTaskFactory& kinds) {
    kinds.add("add_friend_to_residence", [](PartSettings& settings) {
        return std::make_shared<CountingTask>(
            Counting{.event = GameEvents::ADD_FRIEND, .required = settings.number("count").value_or(1)});
    });
    kinds.add("add_resident", addResident);
    kinds.add("answer_quiz", counts(GameEvents::CORRECT_QUIZ_ANSWER, "correct_answers", "answer_count"));
    kinds.add<HaveResidentsAchievementTask>("have_residents");
    kinds.add("invite_friends", [](PartSettings& settings) {
        return std::make_shared<CountingTask>(
            Counting{.event = counted<FriendInvite>(
                         [](const auto& invited) { return static_cast<double>(invited.ids.size()); }),
                     .required = settings.requiredNumber("count"),
                     .savedAs = "invited_people"});
    });
    kinds.add("login_to_facebook", waitsFor(SocialLogin::name, "logged_in"));
    kinds.add<AskToConnectSocialTask>("ask_to_connect_social");
    kinds.add<ChangeAppearanceAchievementTask>("change_appearance");
    kinds.add("change_mood", waitsFor(PickedMood::name, "finished"));
    kinds.add<GatherInterestsAchievementTask>("gather_interests");
    kinds.add<CycleThroughTutorialTask>("cycle_through_ftue");
    kinds.add<RefreshAchievementsPopupTask>("refresh_quests_popup");
    kinds.add("touch", counts(GameEvents::TOUCH_EVENT, "touches", "touches"));
}

}  // namespace vandrel
