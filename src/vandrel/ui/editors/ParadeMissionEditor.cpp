#include "vandrel/ui/editors/ParadeMissionEditor.h"

#include "quarlo/log/Logger.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/street/ProtestersController.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/ui/editors/MissionFolder.h"

#include <utility>

namespace vandrel {
namespace {

constinit const quarlo::Logger paradeMissionEditorLog(ParadeMissionEditor::kClassName);

const MissionFolder paradeMissionFiles("data/parade_missions/");
constexpr const char* file = "new_parade_mission.json";

std::shared_ptr<Protesters> protestersOn(quarlo::Cell cell) {
    return std::dynamic_pointer_cast<Protesters>(getMapController().getMap().getObjectOnCell(cell));
}

}  // namespace

ParadeMissionEditor::ParadeMissionEditor()
    : _panel({1, 1, 1, 1}, makeKeys(), [this] { return describe(); }) {}

std::vector<EditorPanel::Key> ParadeMissionEditor::makeKeys() {
    const auto whileOn = [this](void (ParadeMissionEditor::*act)()) {
        return [this, act] {
            if (_isOn) (this->*act)();
        };
    };
    return {{"q", [this] { toggle(); }},
            {"p", whileOn(&ParadeMissionEditor::placeProtesters)},
            {"m", whileOn(&ParadeMissionEditor::markBuilding)},
            {"e", whileOn(&ParadeMissionEditor::switchDoors)},
            {"s", whileOn(&ParadeMissionEditor::save)},
            {"d", whileOn(&ParadeMissionEditor::reset)}};
}

void ParadeMissionEditor::toggle() {
    _isOn = !_isOn;
    paradeMissionEditorLog.info("PARADE MISSION EDITOR: turned", _isOn ? "ON" : "OFF");
}

void ParadeMissionEditor::placeProtesters() {
    const quarlo::Cell cell = EditorPanel::cellUnderPointer();
    if (getProtestersController().canSpawn(cell)) {
        if (!getProtestersController().createProtesters(cell)) return;
        _protesters.push_back(cell);
        paradeMissionEditorLog.info("PARADE MISSION EDITOR: placed protesters at", cell.x, cell.y);
    } else if (const auto group = protestersOn(cell)) {
        const quarlo::Cell anchor = group->getCellPos();
        getProtestersController().removeProtesters(*group);
        if (std::erase(_protesters, anchor) > 0)
            paradeMissionEditorLog.info("PARADE MISSION EDITOR: removed protesters at", anchor.x, anchor.y);
    }
}

void ParadeMissionEditor::markBuilding() {
    const auto building = EditorPanel::buildingUnderPointer();
    if (!building) return;
    const quarlo::Cell cell = building->getCellPos();
    if (!building->getMissionMark().isMarkedForParadeMission()) {
        _buildings.push_back(cell);
        building->getMissionMark().markForMission(nullptr);
        paradeMissionEditorLog.info("PARADE MISSION EDITOR: marked building at", cell.x, cell.y);
    } else if (std::erase(_buildings, cell) > 0) {
        building->getMissionMark().unmarkForMission();
        paradeMissionEditorLog.info("PARADE MISSION EDITOR: unmarked building at", cell.x, cell.y);
    }
}

void ParadeMissionEditor::switchDoors() {
    for (const auto& structure : city().getMapObjects()) structure->toggleEntranceDisplay();
}

void ParadeMissionEditor::save() {
    pelk::Json mission = pelk::Json::object();
    if (!_protesters.empty()) mission["protesters"] = listed(_protesters);
    if (!_buildings.empty()) mission["buildings"] = listed(_buildings);
    if (paradeMissionFiles.write(file, mission)) {
        _note.clear();
        paradeMissionEditorLog.info("PARADE MISSION EDITOR: saved current parade mission");
    } else {
        _note = std::string("COULD NOT WRITE ") + file;
        paradeMissionEditorLog.error("PARADE MISSION EDITOR: could not write the mission:", file);
    }
}

void ParadeMissionEditor::reset() {
    for (const quarlo::Cell cell : std::exchange(_protesters, {})) {
        if (const auto group = protestersOn(cell)) getProtestersController().removeProtesters(*group);
    }
    for (const quarlo::Cell cell : std::exchange(_buildings, {})) {
        if (const auto building = city().structureAt(cell)) building->getMissionMark().unmarkForMission();
    }
    _note.clear();
    paradeMissionEditorLog.info("PARADE MISSION EDITOR: successfully reset current mission data");
}

std::string ParadeMissionEditor::describe() const {
    if (!_isOn) return "";
    return "Q - toggle mission editor\nP - place/remove protesters at cursor position\n"
           "M - mark/unmark building at cursor position\nS - save current mission config to file\n"
           "D - reset current mission config,\nMarked buildings: " +
           std::to_string(_buildings.size()) + "\nPlaced protesters: " + std::to_string(_protesters.size()) +
           "\n" + _note;
}

}  // namespace vandrel
