#include "vandrel/ui/hud/parade/ParadeController.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/localization/durations.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/parade/Powerup.h"
#include "vandrel/game/map/streetPosition.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/floatTrade.h"
#include "vandrel/game/player/people/FriendMarks.h"
#include "vandrel/game/save/CityLoader.h"
#include "vandrel/ui/hud/HudController.h"

#include <utility>

namespace vandrel {

using namespace quarlo;

ParadeController::ParadeController(HudController& hud)
    : _hud(hud), _run(hud), _bookMissionHud(hud.getLayer()), _paradeMissionHud(hud.getLayer()) {
    hud.neighbours.parade = this;
    hud.neighbours.openFloatDesigner = [this] { show(); };
    hud.neighbours.steerParade = [this](const auto& touch) { return _run.handleTouch(touch); };
    _start->setOnDoneCallback([this] { start(); });
    _start->setOnCancelCallback([this] {
        leaveStart();
        parade().putBack();
        show(std::exchange(_mission, {}));
    });
    events().addEventHandler(*this, {LaunchedParade::name, CollectedPowerup::name, ParadeFinished::name,
                                     ParadeLeft::name, SavedScreen::name});
}

ParadeController::~ParadeController() {
    _hud.neighbours.parade = nullptr;
    _hud.neighbours.openFloatDesigner = [] {};
    _hud.neighbours.steerParade = [](const auto&) { return false; };
}

void ParadeController::show(std::optional<Mission> mission, const std::string& tab) {
    if (!_floats.expired()) return;
    _mission = std::move(mission);
    // A friend's city bears one parade a day.
    if (const auto& friendId = guestId()) {
        const FriendMarks::GuestParade guest = friendMarks().canLaunchGuestParade(*friendId);
        if (!guest.allowed) {
            return screens().showMessage(
                {.title = tr("GUESTING_PARADE_POPUP_TITLE", "Parade limit exceeded"),
                 .text = format(tr("GUESTING_PARADE_POPUP_CONTENT",
                                   "You will be able to run parade for this friend after ${time}"),
                                {{"time", shortTime(guest.secondsLeft.value_or(0))}}),
                 .buttons = {{.title = tr("GUESTING_PARADE_POPUP_OK", "OK"), .skin = Message::Style::red}}});
        }
    }
    _floats = Screen::open<FlotillaDesigner>(_mission ? std::optional(_mission->mission) : std::nullopt, tab,
                                             [this](FlotillaDesigner::Exit exit) { leaveFloats(exit); });
}

void ParadeController::leaveFloats(FlotillaDesigner::Exit exit) {
    // The designer first: as it closes it clears the screen that a restart would open.
    if (const auto floats = std::exchange(_floats, {}).lock()) floats->hide();
    switch (exit) {
        case FlotillaDesigner::Exit::start:
            return place();
        case FlotillaDesigner::Exit::book:
            if (std::exchange(_mission, {})) reopenBook();
            return;
        case FlotillaDesigner::Exit::city:
            _mission.reset();
    }
}

void ParadeController::place() {
    if (_mission) {
        parade().place(_mission->mission, _mission->chapter);
    } else {
        parade().place();
    }
    _start->start();
    _hud.pushBottomHud(_start, {.canSelect = false});
    // Nothing can be saved during the run, and phones may end the game at any time.
    events().fire(WorthSaving());
}

void ParadeController::openParadeStartDesigner(ParadeStartDesigner::Start saved) {
    _mission.reset();  // only parades without one are saved
    _start->setLoadData(saved);
    tidyLineUp();
    if (!parade().whyNotPlace()) return place();
    show();
    if (const auto floats = getFlotillaDesigner()) floats->start();  // it tells what is missing
}

/// What was open when the player left the game.
void ParadeController::reopen() {
    const ActionState saved = actionState();
    if (isGuesting()) return;
    if (saved.state == ActionStates::FlotillaDesigner) {
        const std::string tab = saved.info.is_string() ? saved.info.get<std::string>() : "";
        const bool isKnown =
            tab == FlotillaDesigner::TABS::Inventory || tables().shops.flotillaShop.contains(tab);
        show({}, isKnown ? tab : "");
    } else if (saved.state == ActionStates::ParadeStartDesigner) {
        const auto number = [&](const char* key) {
            const auto found = saved.info.find(key);
            return found != saved.info.end() && found->is_number_integer() ? found->get<int>() : 0;
        };
        openParadeStartDesigner({{number("x"), number("y")}, wrapDir(number("dir"))});
    }
}

void ParadeController::leaveStart() {
    _hud.removeBottomHud(*_start);
    _start->stop();
}

void ParadeController::start() {
    leaveStart();
    parade().start(_start->getStartPos(),
                   _start->getDirection().value_or(ParadeStartDesigner::DEFAULT_START_DIR));
}

void ParadeController::handleEvent(const Event& event) {
    if (event == SavedScreen::name) {
        reopen();
    } else if (event == LaunchedParade::name) {
        _run.show();
        _run.start(parade().flotilla()->shared_from_this());
    } else if (const auto* collected = event.as<CollectedPowerup>()) {
        if (std::holds_alternative<ExtraTime>(collected->powerup->record().effect)) _run.playTimeBonus();
    } else {
        // Before it runs it may have been given up by its player, or because another city comes.
        leaveStart();
        _run.finish();
    }
}

}  // namespace vandrel
