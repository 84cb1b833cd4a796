#pragma once

#include "quarlo/achievements/AchievementTask.h"

#include <functional>
#include <string>
#include <vector>

namespace vandrel {

/// What a task counts.
struct Counting {
    std::string event;
    double required = 1;
    /// Member of the saved record.
    std::string savedAs = "count";
    /// How much an event counts; one when absent.
    std::function<double(const quarlo::EventValues& values)> worth{};
    /// These begin the count anew: it has to be reached within one parade.
    std::vector<std::string> resetBy{};
};

/// Done when something has happened often enough. Most tasks are of this kind.
class CountingTask : public quarlo::AchievementTask {
public:
    explicit CountingTask(Counting counting) : _counting(std::move(counting)) {}

    [[nodiscard]] quarlo::QuestProgress getProgress() const override {
        return quarlo::QuestProgress::of(_count, _counting.required);
    }
    void handleEvent(const std::string& event, const quarlo::EventValues& values) override;
    [[nodiscard]] quarlo::Json serialize() const override { return {{_counting.savedAs, _count}}; }
    void deserialize(const quarlo::Json& record) override;

protected:
    [[nodiscard]] virtual double worthOf(const quarlo::EventValues& values) {
        return _counting.worth ? _counting.worth(values) : 1;
    }
    [[nodiscard]] double getCount() const { return _count; }
    void setCount(double count) { _count = count; }

private:
    Counting _counting;
    double _count = 0;
};

}  // namespace vandrel
