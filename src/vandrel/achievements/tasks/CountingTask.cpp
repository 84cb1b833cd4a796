#include "vandrel/achievements/tasks/CountingTask.h"

#include "quarlo/localization/amounts.h"

#include <algorithm>

namespace vandrel {

void CountingTask::handleEvent(const quarlo::Event& event) {
    const auto isIt = [&event](const std::string& name) { return event == name; };
    const bool canReset = _counting.resetsWhenDone || !isDone();
    if (canReset && std::ranges::any_of(_counting.resetBy, isIt)) _count = 0;
    if (isIt(_counting.event.name)) _count += quarlo::rounded(worthOf(event));
}

quarlo::Json CountingTask::serialize() const {
    if (_counting.isFlag) return {{_counting.savedAs, _count > 0}};
    return {{_counting.savedAs, _count}};
}

void CountingTask::deserialize(const quarlo::Json& record) {
    const bool hasHappened = pelk::readBool(record, _counting.savedAs).value_or(false);
    _count = pelk::readNumber(record, _counting.savedAs).value_or(hasHappened ? 1 : 0);
}

}  // namespace vandrel
