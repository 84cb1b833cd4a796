#include "vandrel/achievements/tasks/CountingTask.h"

#include "quarlo/localization/amounts.h"

#include <algorithm>

namespace vandrel {

void CountingTask::handleEvent(const std::string& event, const quarlo::EventValues& values) {
    if (std::ranges::find(_counting.resetBy, event) != _counting.resetBy.end() && !isDone()) _count = 0;
    if (event == _counting.event) _count += quarlo::rounded(worthOf(values));
}

void CountingTask::deserialize(const quarlo::Json& record) {
    _count = pelk::readNumber(record, _counting.savedAs).value_or(0);
}

}  // namespace vandrel
