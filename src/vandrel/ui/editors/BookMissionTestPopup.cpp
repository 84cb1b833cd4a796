#include "vandrel/ui/editors/BookMissionTestPopup.h"

#include "quarlo/log/Logger.h"
#include "quarlo/tools/FileHandler.h"
#include "vandrel/config/BookMission.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/map/missions/BookMissionController.h"
#include "vandrel/ui/editors/MissionFolder.h"
#include "vandrel/ui/hud/book/BookScreen.h"

namespace vandrel {
namespace {

constinit const quarlo::Logger bookMissionTestPopupLog(BookMissionTestPopup::kClassName);

constexpr const char* path = "data/book/missions/";
const MissionFolder testMissionFiles(path);

/// A button that doesn't close the popup by itself.
template <class Press>
Message::Button buttonFor(const char* title, Message::Style style, Press press) {
    return {.title = title, .skin = style, .onPress = [press] {
                press();
                return Message::Afterwards::stayOpen;
            }};
}

}  // namespace

BookMissionTestPopup::BookMissionTestPopup()
    : Popup({.title = "Test book missions",
             .text = "Use left, right buttons to scroll between missions, and play to play the mission",
             .buttons = {buttonFor("Left", Message::Style::red, [this] { move(-1); }),
                         buttonFor("Right", Message::Style::red, [this] { move(1); }),
                         buttonFor("Play!", Message::Style::green, [this] { play(); })}}),
      _files(testMissionFiles.list()) {
    bookMissionTestPopupLog.x("full path:",
                              quarlo::fileHandler().getFullPath(path, quarlo::PathType::bundle));
    if (_files.empty()) bookMissionTestPopupLog.x("No book missions found to load!");
    for (int number = 0; const std::string& file : _files)
        bookMissionTestPopupLog.x("k", ++number, ":", file);
    move(0);
}

void BookMissionTestPopup::move(int steps) {
    if (_files.empty()) return setText("No book missions found to load!");
    const int count = static_cast<int>(_files.size());
    _shown = static_cast<std::size_t>((static_cast<int>(_shown) + steps + count) % count);
    setText("[" + std::to_string(_shown + 1) + "] " + _files[_shown]);
}

void BookMissionTestPopup::play() {
    const auto keptAlive = shared_from_this();
    bookMissionTestPopupLog.x("play!");
    cancel();
    if (_files.empty()) return;
    const auto file = testMissionFiles.read(_files[_shown]);
    const auto mission = file ? readBookMission(file->dump()) : std::nullopt;
    if (!mission) return screens().showMessage({.title = "Not a mission", .text = _files[_shown]});
    bookMissionTestPopupLog.x("CHECK MEETS CITY REQUIREMENTS: ", checkMeetsCityRequirements(*mission));
    bookScreen().play(*mission);
}

}  // namespace vandrel
