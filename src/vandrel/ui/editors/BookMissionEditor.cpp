#include "vandrel/ui/editors/BookMissionEditor.h"

#include "pelk/Platform.h"
#include "quarlo/log/Logger.h"
#include "quarlo/map/camera/CameraController.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/RoadDesignElement.h"
#include "vandrel/game/map/inFront.h"
#include "vandrel/game/map/missions/MovingProtesters.h"
#include "vandrel/game/map/missions/ParadeObject.h"
#include "vandrel/game/map/peeps/CarController.h"
#include "vandrel/game/map/street/KeyController.h"
#include "vandrel/game/map/street/ProtestersController.h"
#include "vandrel/game/map/streetPosition.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/ui/editors/MissionFolder.h"
#include "vandrel/ui/hud/HudController.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <utility>

namespace vandrel {
namespace {

constinit const quarlo::Logger bookMissionEditorLog(BookMissionEditor::kClassName);

const MissionFolder bookMissionFiles("data/book/missions/");
constexpr const char* newMission = "new_book_mission.json";
int colorCount() { return static_cast<int>(tables().missionObjects.colors.size()); }

/// Whether a whole float fits on the street there.
bool isGround(quarlo::Cell cell) {
    const auto cells = blockOf(cell);
    return std::all_of(cells.begin(), cells.end(), [](quarlo::Cell part) {
        return getMap().isStreet(part) && getMap().isCellFree(part);
    });
}

/// Streets are two cells wide, and a place on them is named by one lane: the other means the same place.
quarlo::Cell placeUnderPointer() {
    const quarlo::Cell cell = EditorPanel::cellUnderPointer();
    for (const quarlo::Cell step : {quarlo::Cell{0, 0}, {1, 0}, {0, -1}, {1, -1}}) {
        if (isGround(cell + step)) return cell + step;
    }
    return cell;
}

template <class... Values>
std::string line(const char* format, Values... values) {
    char text[128];
    std::snprintf(text, sizeof text, format, values...);
    return std::string(text) + "\n";
}

std::string asClock(double seconds) {
    const int whole = static_cast<int>(seconds);
    char text[16];
    std::snprintf(text, sizeof text, "%02d:%02d", whole / 60, whole % 60);
    return text;
}

}  // namespace

BookMissionEditor::BookMissionEditor()
    : _panel({0.1f, 0.1f, 1, 1}, makeKeys(), [this] { return describe(); }) {}

BookMissionEditor::~BookMissionEditor() {
    hidePlan();
    if (_word == WordEditorStates::ENTERING_WORD) pelk::platform().keyboard.stop();
}

std::vector<EditorPanel::Key> BookMissionEditor::makeKeys() {
    const auto placing = [this](const char* what, auto change) {
        return [this, what, change] {
            if (isPlacing()) this->change(what, change);
        };
    };
    const auto place = [placing](const char* what, auto cycle) {
        return placing(what, [cycle](MissionPlan& plan) { return cycle(plan, placeUnderPointer()); });
    };
    const auto adjust = [placing](auto act) {
        return placing("", [act](MissionPlan& plan) {
            act(plan);
            return true;
        });
    };
    const auto step = [this](int steps) { return [this, steps] { moveCursor(steps); }; };

    return {
        {"w", [this] { pressW(); }},
        {"e", [this] { pressE(); }},
        {"l", [this] { pressL(); }},
        {"c", [this] { pressC(); }},
        {"s",
         [this] {
             if (isPlacing()) save();
         }},
        {"r", adjust([](MissionPlan& plan) { plan.addSpeed(-0.05); })},
        {"u", adjust([](MissionPlan& plan) { plan.addZoom(0.05); })},
        {"i", adjust([](MissionPlan& plan) { plan.addZoom(-0.05); })},
        {"t", adjust([](MissionPlan& plan) { plan.addTime(5); })},
        {"y", adjust([](MissionPlan& plan) { plan.addTime(-5); })},
        {"d", adjust([](MissionPlan& plan) { plan.switchDynamicRoadblocks(); })},
        {"v", place("star", [](MissionPlan& plan, auto cell) { return plan.cycleStar(cell, isGround); })},
        {"b", place("roadblock",
                    [](MissionPlan& plan, auto cell) { return plan.cycleRoadblock(cell, isGround); })},
        {"m", place("mover", [](MissionPlan& plan, auto cell) { return plan.cycleMover(cell, isGround); })},
        {"j", place("color key", [](MissionPlan& plan,
                                    auto cell) { return plan.cycleColorKey(cell, colorCount(), isGround); })},
        {"k",
         place("color block", [](MissionPlan& plan,
                                 auto cell) { return plan.cycleColorBlock(cell, colorCount(), isGround); })},
        {"f", place("start", [](MissionPlan& plan, auto cell) { return plan.cycleStart(cell, isGround); })},
        {"n", placing("mark",
                      [](MissionPlan& plan) {
                          const auto building = EditorPanel::buildingUnderPointer();
                          if (building) plan.markBuilding(building->getCellPos());
                          return building != nullptr;
                      })},
        // While a file is being chosen, these keys move through the list.
        {"k", step(1)},
        {"h", step(-1)},
        {"u", step(10)},
        {"j", step(-10)},
    };
}

template <class Change>
void BookMissionEditor::change(const char* what, Change change) {
    _note.clear();
    if (change(_plan)) return showPlan();
    _note = std::string("No room for a ") + what + " here";
    const quarlo::Cell cell = EditorPanel::cellUnderPointer();
    bookMissionEditorLog.info("Can't add", what, "on cell:", cell.x, cell.y, "- area is BLOCKED");
}

void BookMissionEditor::pressW() {
    if (_isEditing) {
        _word = _word == WordEditorStates::NONE ? WordEditorStates::MENU : WordEditorStates::NONE;
        return;
    }
    _isOn = !_isOn;
    bookMissionEditorLog.info("BOOK MISSION EDITOR: turned", _isOn ? "ON" : "OFF");
}

void BookMissionEditor::pressE() {
    if (!_isOn) return;
    if (!_isEditing) {
        openMission({}, "");
    } else if (_word == WordEditorStates::MENU) {
        enterWord();
    } else {
        change("", [](MissionPlan& plan) {
            plan.addSpeed(0.05);
            return true;
        });
    }
}

void BookMissionEditor::enterWord() {
    _word = WordEditorStates::ENTERING_WORD;
    pelk::Keyboard& keyboard = pelk::platform().keyboard;
    keyboard.start(
        [this, &keyboard](const std::string& typed) {
            std::string word;
            for (const char letter : typed) {
                if (std::isalpha(static_cast<unsigned char>(letter)))
                    word += static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
            }
            _plan.setWord(word);
            if (word != typed) keyboard.setText(word);
        },
        [this, &keyboard](const std::string&) {
            _word = WordEditorStates::MENU;
            keyboard.stop();
        },
        _plan.mission().wordToCapture);
}

void BookMissionEditor::pressL() {
    if (!_isOn) return;
    if (isLoading()) {
        load();
    } else if (!_isEditing) {
        openLoadMenu();
    } else if (_word == WordEditorStates::MENU) {
        change("letter", [](MissionPlan& plan) { return plan.cycleLetter(placeUnderPointer(), isGround); });
    }
}

void BookMissionEditor::pressC() {
    if (isLoading()) return _files.clear();
    if (!isPlacing()) return;
    const double now = pelk::platform().clock.deviceTime();
    if (_closeAsked && now - *_closeAsked <= CLOSE_EDITOR_TIMEOUT) return closeMission();
    _closeAsked = now;
}

void BookMissionEditor::openMission(MissionPlan plan, std::string name) {
    bookMissionEditorLog.info("Setting up for a mission");
    getCarController().setSpawningEnabled(false);
    getCarController().removeAllCars();
    getMapController().getFunMap().freeCamera();
    getProtestersController().clear();
    getKeyController().clear();
    getHudController().hide();
    getHudController().hideBottomHud();

    _plan = std::move(plan);
    _name = std::move(name);
    _isEditing = true;
    _word = WordEditorStates::NONE;
    _files.clear();
    _closeAsked.reset();
    showPlan();
}

void BookMissionEditor::closeMission() {
    _isEditing = false;
    _closeAsked.reset();
    _note.clear();
    _plan = {};
    hidePlan();
    showStart();
    getCarController().setSpawningEnabled(true);
    getMapController().getFunMap().callCameraBack();
    getHudController().show();
    getHudController().showBottomHud();
}

void BookMissionEditor::openLoadMenu() {
    _files = bookMissionFiles.list();
    _cursor = 0;
}

void BookMissionEditor::moveCursor(int steps) {
    if (!isLoading()) return;
    const int count = static_cast<int>(_files.size()), next = static_cast<int>(_cursor) + steps;
    _cursor = static_cast<std::size_t>(next >= count ? 0 : next < 0 ? count - 1 : next);
}

void BookMissionEditor::load() {
    const std::string name = _files[_cursor];
    const auto file = bookMissionFiles.read(name);
    auto plan = file ? MissionPlan::read(*file) : std::nullopt;
    // A mission that can't be read must not be saved over.
    const bool isRead = plan.has_value();
    openMission(std::move(plan).value_or(MissionPlan()), isRead ? name : "");
    _note.clear();
    if (isRead) return bookMissionEditorLog.info("Loaded mission filepath:", name);
    _note = "COULD NOT READ " + name;
    bookMissionEditorLog.error("Mission file invalid, loading failed!", name);
}

void BookMissionEditor::save() {
    const std::string name = _name.empty() ? newMission : _name;
    if (bookMissionFiles.write(name, _plan.toFile())) {
        _note.clear();
        bookMissionEditorLog.info("BOOK MISSION EDITOR: saved current mission:", name);
    } else {
        _note = "COULD NOT WRITE " + name;
        bookMissionEditorLog.error("BOOK MISSION EDITOR: could not write the mission:", name);
    }
}

void BookMissionEditor::showPlan() {
    hidePlan();
    const auto show = [this](const auto& object, quarlo::Cell cell, double above) {
        object->setPriority(getMap().getCellPriority(cell).value_or(0) + above);
        _shown.push_back(object);
    };
    const auto lay = [&show](const auto& object, quarlo::Cell cell, double above) {
        object->setPos(cell);
        show(object, cell, above);
    };
    const BookMission& mission = _plan.mission();
    for (const quarlo::Cell cell : mission.stars) lay(std::make_shared<Star>(), cell, 10);
    for (const auto& block : mission.roadblocks)
        lay(std::make_shared<ParadeRoadblock>(block.rotation, block.color), block.cell, 10000);
    for (const quarlo::Cell cell : mission.movers) {
        const auto mover = std::make_shared<MovingProtesters>(getMap());
        mover->spawn(cell);
        show(mover, cell, 100);
    }
    for (const auto& key : mission.colorKeys) lay(std::make_shared<ColorKey>(key.color), key.cell, 100);
    for (const auto& block : mission.colorBlocks)
        lay(std::make_shared<ParadeRoadblock>(block.rotation, block.color), block.cell, 100);
    for (const auto& letter : mission.wordLetters)
        lay(std::make_shared<Letter>(letter.letter), letter.cell, 100);
    showMarkers();
    showStart();
}

void BookMissionEditor::showMarkers() {
    int number = 0;
    for (const quarlo::Cell cell : _plan.mission().markedBuildings) {
        ++number;
        const auto building = std::dynamic_pointer_cast<Structure>(getMap().getObjectOnCell(cell));
        if (!building) continue;
        const auto marker = std::make_shared<ParadeStructureMarker>(number);
        marker->setPosOnStructure(*building);
        marker->setPriority(building->getPriority() + InFront::storyNumber);
        _shown.push_back(marker);
    }
}

void BookMissionEditor::hidePlan() {
    for (const auto& object : std::exchange(_shown, {})) object->destroy();
}

void BookMissionEditor::showStart() {
    for (auto* mark : {&_start, &_startArrow}) {
        if (*mark) (*mark)->destroy();
        mark->reset();
    }
    const auto& start = _plan.mission().forcePosition;
    if (!start) return;
    const auto& layer = getMap().getObjectLayer();
    const auto show = [](RoadDesignElement& mark, quarlo::Cell cell, double above) {
        mark.setPos(cell);
        mark.setPriority(getMap().getCellPriority(cell).value_or(0) + above);
        mark.show();
    };
    using Type = RoadDesignElement::Type;
    show(_start.emplace(layer, getMap(), Type::pin, tables().map.designIndicators.start), start->cell, 100);
    show(_startArrow.emplace(layer, getMap(), Type::roadIndicator, arrowTo(start->direction)),
         start->cell + getDirVector(start->direction), 10000000);
}

std::string BookMissionEditor::describe() const {
    if (!_isOn) return "";
    if (isLoading()) {
        return "-- LOAD BOOK MISSION --\n[" + std::to_string(_cursor + 1) + "/" +
               std::to_string(_files.size()) + "] : " + _files[_cursor] +
               "\nL - Load specified mission\nC - close\nU,H,J,K - navigation (like arrows)\n";
    }
    if (!_isEditing) {
        return "-- BOOK MISSION EDITOR --\nW - toggle book editor\nE - create new mission\nL - load "
               "mission\n";
    }
    const std::string& text = _plan.mission().wordToCapture;
    const std::string word = text.empty() ? "[NO WORD]" : text;
    if (_word == WordEditorStates::MENU) {
        return "-- WORD EDITOR --\nCurrent word: " + word +
               "\nW - Turn off word editor\nE - Edit word\nL - Place letter\n";
    }
    if (_word == WordEditorStates::ENTERING_WORD)
        return "-- WORD EDITOR --\nType word:\n" + word + "\n[Enter] to apply\n";
    if (_closeAsked && pelk::platform().clock.deviceTime() - *_closeAsked < CLOSE_EDITOR_TIMEOUT) {
        return "Are you sure you want to close the editor?\nAll unsaved changes will be lost!\n"
               "Press [C] again to confirm close\n";
    }
    return describePlan();
}

std::string BookMissionEditor::describePlan() const {
    const BookMission& mission = _plan.mission();
    return "-- BOOK MISSION EDITOR --\n" + line("W - WORD EDITOR [%zu]", mission.wordLetters.size()) +
           line("V - STARS [%zu]", mission.stars.size()) +
           line("B - ROADBLOCKS [%zu]", mission.roadblocks.size()) +
           line("M - MOVERS [%zu]", mission.movers.size()) +
           line("J/K - COLOR KEYS/BLOCKS [%zu/%zu]", mission.colorKeys.size(), mission.colorBlocks.size()) +
           line("D - DYNAMIC ROADBLOCKS [%s]", mission.disabledDynamicRoadblocks ? "OFF" : "ON") +
           line("N - MARK BUILDING [%zu]", mission.markedBuildings.size()) +
           line("T/Y - FORCE TIME [%s]", mission.time ? asClock(*mission.time).c_str() : "--") +
           line("F - FORCE POSITION [%s]", mission.forcePosition ? "ON" : "OFF") +
           line("E/R - SPEED [%.2f]", mission.speedMultiplier) +
           line("U/I - ZOOM [%.2f]", mission.zoomMultiplier) + "S - save mission\nC - close editor\n" +
           _note + "\n";
}

}  // namespace vandrel
