#pragma once

#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/ui/base/Screen.h"

#include <functional>
#include <utility>

namespace vandrel {

/// Cards that show what a building can become. Whoever opens it says what a choice does; it stays open until
/// then.
class BuildingSelectionPopup : public Screen {
public:
    using OnUpgrade = std::function<void(const UpgradeData&)>;
    void setOnUpgradeCallback(OnUpgrade callback) { _onUpgrade = std::move(callback); }
    /// In place of closing it.
    void setOnCancelCallback(std::function<void()> callback) { onCancel = std::move(callback); }

protected:
    using Screen::Screen;
    /// Nothing happens once it is closed.
    void upgrade(const UpgradeData& choice);

private:
    OnUpgrade _onUpgrade;
};

}  // namespace vandrel
