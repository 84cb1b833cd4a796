#include "quarlo/map/GameObject.h"
#include "vandrel/achievements/tasks/CountingTask.h"
#include "vandrel/achievements/tasks/LaunchParadeAchievementTask.h"
#include "vandrel/achievements/tasks/taskKinds.h"
#include "vandrel/achievements/tasks/taskSettings.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Powerup.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/game/player/floatTrade.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using quarlo::Event, quarlo::Json, quarlo::PartSettings, quarlo::QuestProgress;

/// Counts the metres that parades have gone; the player reads kilometres.
class RunParadeDistanceTask : public CountingTask {
public:
    explicit RunParadeDistanceTask(PartSettings& settings)
        : CountingTask({.event = counted<TraveledDistance>([](const auto& way) { return way.metres; }),
                        .required = settings.requiredNumber("distance"),
                        .savedAs = "reached_position"}) {}

    [[nodiscard]] QuestProgress getProgress() const override {
        const QuestProgress metres = CountingTask::getProgress();
        return {metres.done / 1000, metres.total / 1000};
    }
};

/// Done when a parade ends with exactly so many pickups taken, often none.
class CountPowerupAchievementTask : public CountingTask {
public:
    explicit CountPowerupAchievementTask(PartSettings& settings)
        : CountingTask({.event = CollectedPowerup::name, .savedAs = "collected_powerups"}),
          _amount(settings.requiredNumber("amount")) {}

    [[nodiscard]] QuestProgress getProgress() const override {
        return {getCount() == _amount ? 1.0 : 0.0, 1};
    }
    [[nodiscard]] bool isDone() const override { return _isOver && getCount() == _amount; }
    void handleEvent(const Event& event) override {
        if (event == GameEvents::PARADE_START) setCount(0);
        if (event == GameEvents::PARADE_START || event == GameEvents::PARADE_END) {
            _isOver = event == GameEvents::PARADE_END;
        }
        CountingTask::handleEvent(event);
    }
    [[nodiscard]] Json serialize() const override {
        Json record = CountingTask::serialize();
        record["finished"] = _isOver;
        return record;
    }
    void deserialize(const Json& record) override {
        CountingTask::deserialize(record);
        _isOver = pelk::readBool(record, "finished").value_or(false);
    }

private:
    double _amount;
    bool _isOver = false;  // the parade, not the task
};

quarlo::TaskPointer grabPowerup(PartSettings& settings) {
    const auto kind = readId(tables().powerups, settings, "powerup");
    if (!kind) settings.refuse("powerup", "is missing");
    std::vector<std::string> resetBy;
    if (settings.flag("reset_on_parade_finish")) resetBy = {GameEvents::PARADE_END};
    return std::make_shared<CountingTask>(
        Counting{.event = counted<CollectedPowerup>([kind](const CollectedPowerup& collected) {
                     return collected.powerup->getId() == kind;
                 }),
                 .required = settings.requiredNumber("amount"),
                 .savedAs = "collected_powerups",
                 .resetBy = std::move(resetBy),
                 .resetsWhenDone = true});
}

/// Counts the most pickups that were ever at work at the same time.
class HoldPowerupAchievementTask : public CountingTask {
public:
    explicit HoldPowerupAchievementTask(PartSettings& settings)
        : CountingTask({.event = CollectedPowerup::name,
                        .required = settings.requiredNumber("amount"),
                        .savedAs = "held_powerups"}) {}

private:
    double worthOf(const Event& event) override {
        const auto* collected = event.as<CollectedPowerup>();
        return collected ? std::max(collected->flotilla->getModifierCount() - getCount(), 0.0) : 0;
    }
};

quarlo::TaskPointer reachFlotillaPosition(PartSettings& settings) {
    const auto target = requiredSetting<quarlo::Cell>(settings, "target_position");
    return std::make_shared<CountingTask>(Counting{
        .event =
            counted<FlotillaMoved>([target](const FlotillaMoved& moved) { return moved.head == target; }),
        .savedAs = "reached_position",
        .isFlag = true});
}

/// Counts the cells of the planned route.
class PlanParadeAchievementTask : public CountingTask {
public:
    explicit PlanParadeAchievementTask(PartSettings& settings)
        : CountingTask({.event = ParadeChanged::name,
                        .required = settings.number("path_length").value_or(1),
                        .savedAs = "paradeLength"}) {}

private:
    double worthOf(const Event& event) override {
        const auto* route = event.as<ParadeChanged>();
        return route ? route->cells - getCount() : 0;
    }
};

/// Gives the player floats. They come at once, so the task is done when it begins.
class GiftFlotillasAchievementTask : public quarlo::AchievementTask {
public:
    explicit GiftFlotillasAchievementTask(PartSettings& settings)
        : _floats(requiredSetting<std::vector<std::string>>(settings, "flotillas")) {
        for (const std::string& id : _floats) expectIn(tables().floats, id, settings, "flotillas");
    }

    void onStart() override {
        for (const std::string& id : _floats) giftFlotilla(id);
        _isFinished = true;
    }
    [[nodiscard]] bool isDone() const override { return _isFinished; }
    [[nodiscard]] Json serialize() const override { return {{"finished", _isFinished}}; }
    void deserialize(const Json& record) override {
        _isFinished = pelk::readBool(record, "finished").value_or(false);
    }

private:
    std::vector<std::string> _floats;
    bool _isFinished = false;
};

}  // namespace

void addParadeTasks(AchievementTaskFactory& kinds) {
    kinds.add<LaunchParadeAchievementTask>("launch_parade");
    kinds.add("change_parade_direction", [](PartSettings&) {
        return std::make_shared<CountingTask>(
            Counting{.event = ChangedDirection::name, .savedAs = "changed_direction", .isFlag = true});
    });
    kinds.add("reach_flotilla_position", reachFlotillaPosition);
    kinds.add<RunParadeDistanceTask>("run_parade_distance");
    kinds.add<PlanParadeAchievementTask>("plan_parade");
    kinds.add<CountPowerupAchievementTask>("count_powerup");
    kinds.add("grab_powerup", grabPowerup);
    kinds.add<HoldPowerupAchievementTask>("hold_powerup");
    kinds.add("buy_flotilla", [](PartSettings& settings) {
        return std::make_shared<CountingTask>(Counting{.event = GameEvents::BUY_FLOTILLA_EVENT,
                                                       .required = settings.number("count").value_or(1),
                                                       .savedAs = "boughtFlotillas"});
    });
    kinds.add("add_to_flotilla", [](PartSettings& settings) {
        return std::make_shared<CountingTask>(Counting{.event = AddedToFlotilla::name,
                                                       .required = settings.requiredNumber("amount"),
                                                       .savedAs = "added_sections"});
    });
    kinds.add<GiftFlotillasAchievementTask>("gift_flotillas");
    kinds.add("float_unlock", [](PartSettings& settings) {
        return std::make_shared<CountingTask>(Counting{.event = UnlockedFloat::name,
                                                       .required = settings.requiredNumber("amount"),
                                                       .savedAs = "unlocked_floats"});
    });
}

}  // namespace vandrel
