#pragma once

#include "quarlo/tools/Locks.h"
#include "quarlo/touches/TouchInputService.h"
#include "vandrel/game/map/structures/Structure.h"

#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

namespace vandrel {

/// Shows what can be done with the selected structure. While `hide` runs it is still the selected one.
struct SelectionButtons {
    std::function<void(const std::shared_ptr<Structure>&)> show = [](const auto&) {};
    std::function<void()> hide = [] {};
};

/// The one structure that the player has selected. A tap on a house selects it, a tap on the ground lets it
/// go.
class StructureSelector : public quarlo::TouchReceiver {
public:
    static constexpr const char* kClassName = "vandrel.game.map.manipulators.StructureSelector";

    StructureSelector();
    ~StructureSelector() override;

    void initSelectionController(SelectionButtons controller) { _controller = std::move(controller); }
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) override;

    void select(const std::shared_ptr<Structure>& structure, Quiet quiet = Quiet::no);
    void deselect();
    void deselectIfSelected(const Structure& structure);
    /// nullptr when there is none.
    [[nodiscard]] const std::shared_ptr<Structure>& getSelectedStructure() const { return _selected; }

    /// Meanwhile nothing can be selected, and bubbles don't answer. What is selected stays so.
    [[nodiscard]] quarlo::Hold hold() const { return _selecting.hold(); }
    [[nodiscard]] bool isEnabled() const { return !_selecting.isLocked(); }
    /// Meanwhile taps on the map are ignored altogether.
    [[nodiscard]] quarlo::Hold holdMapTaps() const { return _mapTaps.hold(); }
    /// Only the structure on this cell can be selected.
    void setDesiredStructureCoords(std::optional<quarlo::Cell> cell) { _desiredStructureCoords = cell; }

private:
    [[nodiscard]] std::shared_ptr<Structure> findTapped(quarlo::Cell touched) const;
    [[nodiscard]] bool canSelect(const Structure& structure) const;
    void showSelection();
    void hideSelection();

    SelectionButtons _controller;
    std::shared_ptr<Structure> _selected;
    quarlo::Locks _selecting, _mapTaps;
    std::optional<quarlo::Cell> _desiredStructureCoords;
    std::vector<std::weak_ptr<Structure>> _inFront;  ///< half transparent, so that all of it is seen
};

[[nodiscard]] StructureSelector& getStructureSelector();

}  // namespace vandrel
