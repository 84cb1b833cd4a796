#pragma once

#include "vandrel/ui/editors/EditorPanel.h"

#include <string>
#include <vector>

namespace vandrel {

/// Marks the houses of a parade's mission and places its protesters, with keys and the pointer. For
/// developers; Q opens it.
class ParadeMissionEditor {
public:
    static constexpr const char* kClassName = "vandrel.game.map.parade.ParadeMissionEditor";

    ParadeMissionEditor();

private:
    [[nodiscard]] std::vector<EditorPanel::Key> makeKeys();
    void toggle();
    void placeProtesters();
    void markBuilding();
    void switchDoors();
    void save();
    void reset();
    [[nodiscard]] std::string describe() const;

    bool _isOn = false;
    std::vector<quarlo::Cell> _buildings, _protesters;  // by their anchors
    std::string _note;                                  // what came of the last save
    EditorPanel _panel;
};

}  // namespace vandrel
