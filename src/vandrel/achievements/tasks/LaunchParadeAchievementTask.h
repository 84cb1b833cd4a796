#pragma once

#include "quarlo/achievements/PartSettings.h"
#include "quarlo/map/Cell.h"
#include "vandrel/achievements/tasks/CountingTask.h"
#include "vandrel/game/map/parade/Flotilla.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// Parades that set out with certain floats, on a certain way, or in a friend's city.
class LaunchParadeAchievementTask : public CountingTask {
public:
    explicit LaunchParadeAchievementTask(quarlo::PartSettings& settings);

    void handleEvent(const quarlo::Event& event) override;

private:
    double worthOf(const quarlo::Event& event) override;
    [[nodiscard]] bool accepts(const LaunchedParade& launched) const;
    [[nodiscard]] bool acceptsFloats(const std::vector<std::string>& floats) const;
    [[nodiscard]] bool acceptsPath(const std::vector<quarlo::Cell>& path) const;
    /// Whether such a structure stands near the cell.
    [[nodiscard]] bool passes(const std::string& structure, quarlo::Cell cell) const;

    bool _inFriendsCity, _keyFloatsOnly;
    double _atLeast;
    std::optional<std::string> _category;
    std::optional<double> _categoryShare;
    std::map<std::string, int> _sections;

    double _pathLength;
    bool _endsWhereItStarted;
    std::optional<std::string> _startingBuilding, _endingBuilding;
    int _buildingRadius;

    bool _mustComplete;
    std::optional<LaunchedParade> _running;  ///< counts once it is over
};

}  // namespace vandrel
