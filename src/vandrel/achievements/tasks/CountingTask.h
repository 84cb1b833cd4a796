#pragma once

#include "quarlo/achievements/AchievementTask.h"

#include <concepts>
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

/// An event that a task counts.
struct CountedEvent {
    CountedEvent() = default;
    CountedEvent(const char* counted) : name(counted) {}

    std::string name;
    /// How much it counts; one when absent.
    std::function<double(const quarlo::Event& event)> worth;
};
/// An event that counts as much as its values say: `counted<ReceivedCoins>([](const auto& coins) { ... })`.
template <quarlo::EventWithValues E, std::invocable<const E&> Worth>
[[nodiscard]] CountedEvent counted(Worth worth) {
    CountedEvent event = E::name;
    event.worth = [worth = std::move(worth)](const quarlo::Event& heard) -> double {
        const E* values = heard.as<E>();
        return values ? worth(*values) : 0;
    };
    return event;
}

/// What a task counts.
struct Counting {
    CountedEvent event{};
    double required = 1;
    /// Where the saved record keeps the count.
    std::string savedAs = "count";
    /// Whether the record says only that it has happened.
    bool isFlag = false;
    /// Events that begin the count anew, such as a parade's start for what has to be done within one parade.
    std::vector<std::string> resetBy{};
    /// Whether they also undo a task that is done: in a group it hears events until the others are, too.
    bool resetsWhenDone = false;
};

/// Done when something has happened often enough. Most tasks are of this kind.
class CountingTask : public quarlo::AchievementTask {
public:
    explicit CountingTask(Counting counting) : _counting(std::move(counting)) {}

    [[nodiscard]] quarlo::QuestProgress getProgress() const override {
        return quarlo::QuestProgress::of(_count, _counting.required);
    }
    void handleEvent(const quarlo::Event& event) override;
    [[nodiscard]] quarlo::Json serialize() const override;
    void deserialize(const quarlo::Json& record) override;

protected:
    [[nodiscard]] virtual double worthOf(const quarlo::Event& event) {
        return _counting.event.worth ? _counting.event.worth(event) : 1;
    }
    [[nodiscard]] double getCount() const { return _count; }
    void setCount(double count) { _count = count; }

private:
    Counting _counting;
    double _count = 0;
};

}  // namespace vandrel
