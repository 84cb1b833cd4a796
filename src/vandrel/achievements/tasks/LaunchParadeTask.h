#pragma once

#include "vandrel/achievements/tasks/CountingTask.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// Parades that set out with certain floats, or in a friend's city.
class LaunchParadeTask : public CountingTask {
public:
    explicit LaunchParadeTask(const quarlo::Json& settings);

private:
    double worthOf(const quarlo::Event& event) override;
    [[nodiscard]] bool accepts(const std::vector<std::string>& floats) const;

    bool _inFriendsCity, _keyFloatsOnly;
    double _atLeast;
    std::optional<std::string> _category;
    double _categoryShare = 0;
    std::map<std::string, int> _sections;
};

}  // namespace vandrel
