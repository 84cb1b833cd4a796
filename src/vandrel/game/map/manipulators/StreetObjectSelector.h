#pragma once

#include "quarlo/map/Cell.h"
#include "quarlo/tools/Locks.h"
#include "quarlo/touches/TouchInputService.h"

#include <functional>
#include <string>
#include <vector>

namespace vandrel {

/// Gives taps to bubbles, to what stands on the streets, and to places that answer without showing anything
/// there. Asked before the selector of structures.
class StreetObjectSelector : public quarlo::TouchReceiver {
public:
    static constexpr const char* kClassName = "vandrel.game.map.manipulators.StreetObjectSelector";

    StreetObjectSelector();
    ~StreetObjectSelector() override;

    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) override;

    /// Meanwhile taps go on to the structures.
    [[nodiscard]] quarlo::Hold hold() const { return _locks.hold(); }
    /// Only objects of this id answer, and do so even while it is held; empty: all.
    void setTargetID(std::string id) { _targetId = std::move(id); }

    struct Area {
        std::function<bool(quarlo::Cell)> isInBounds;
        std::function<void()> onTouch;
    };
    /// For as long as the game runs.
    void addFakeObject(Area area) { _areas.push_back(std::move(area)); }

private:
    quarlo::Locks _locks;
    std::string _targetId;
    std::vector<Area> _areas;
};

[[nodiscard]] StreetObjectSelector& getStreetObjectSelector();

}  // namespace vandrel
