#pragma once

#include "vandrel/game/map/RoadDesignElement.h"
#include "vandrel/ui/editors/EditorPanel.h"
#include "vandrel/ui/editors/MissionPlan.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// Lays out missions of the book on the city's map, with keys and the pointer. For developers; W opens it.
class BookMissionEditor {
public:
    static constexpr const char* kClassName = "vandrel.game.map.parade.BookMissionEditor";
    static constexpr double CLOSE_EDITOR_TIMEOUT = 2;  ///< seconds

    BookMissionEditor();
    ~BookMissionEditor();

private:
    enum class WordEditorStates { NONE, MENU, ENTERING_WORD };

    [[nodiscard]] std::vector<EditorPanel::Key> makeKeys();
    /// Whether keys lay out the mission; false while its word is typed.
    [[nodiscard]] bool isPlacing() const { return _isOn && _isEditing && _word == WordEditorStates::NONE; }
    [[nodiscard]] bool isLoading() const { return _isOn && !_isEditing && !_files.empty(); }
    /// Changes the plan and shows it. `what` is named in the log when nothing can lie there.
    template <class Change>
    void change(const char* what, Change change);

    void pressW();
    void pressE();
    void pressL();
    void pressC();
    void enterWord();

    void openMission(MissionPlan plan, std::string name);
    void closeMission();
    void openLoadMenu();
    void moveCursor(int steps);
    void load();
    void save();

    void showPlan();
    void hidePlan();
    void showMarkers();
    void showStart();
    [[nodiscard]] std::string describe() const;
    [[nodiscard]] std::string describePlan() const;

    bool _isOn = false, _isEditing = false;
    WordEditorStates _word = WordEditorStates::NONE;
    std::vector<std::string> _files;  // while one is being chosen
    std::size_t _cursor = 0;
    std::string _name;  // of the file that was loaded
    std::string _note;  // what went wrong with the last save or load
    std::optional<double> _closeAsked;

    MissionPlan _plan;
    std::vector<std::shared_ptr<quarlo::GameObject>> _shown;  // the plan on the map
    std::optional<RoadDesignElement> _start, _startArrow;
    EditorPanel _panel;
};

}  // namespace vandrel
