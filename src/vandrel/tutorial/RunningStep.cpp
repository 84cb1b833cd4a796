#include "vandrel/tutorial/RunningStep.h"

#include "pelk/time/Timer.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/elements/ElementRegistry.h"
#include "vandrel/game/friends/Inbox.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/save/CityLoader.h"
#include "vandrel/game/save/SyncController.h"
#include "vandrel/ui/UIController.h"
#include "vandrel/ui/avatar/MoodPopup.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/popups/Popup.h"
#include "vandrel/ui/popups/PurchaseNoticePopup.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

/// Some speak about a popup, or open it.
bool isAboutPopup(const Step& step) {
    const auto& touchable = step.touches.touchable;
    return !step.screen.empty() || step.town.selectResident ||
           (touchable && std::ranges::count(*touchable, "main_popup"));
}

void askForNotifications() {
    pelk::performAfterDelay(0, [] { inbox().fetch(); });
}

}  // namespace

RunningStep::RunningStep(const Step& step, std::function<bool()> isDone)
    : _step(step),
      _stage{.isDone = std::move(isDone), .mapArrow = step.mapArrow.cell},
      _notificationsHold(getSyncController().holdNotifications()) {
    begin();
    giveWay();
    _following = quarlo::GameLoop([this](double) { follow(); });
}

void RunningStep::begin() {
    if (!_step.screen.empty() && !cityLoader().isCityLoaded()) setActionState(_step.screen);
    add(holdTouches(_step.touches));
    add(moveCamera(_step.camera, _stage));
    if (_step.progress.opensDesigner) MoodPopup::showCharacterDesigner();
    fillVenues(_step.town);
    play(_step.progress.sound);
    add(speak(_step.speech, _stage));
    add(pointOnScreen(_step.pointing, _stage));
    add(showSwipe(_step.swipe));
    add(placeGhost(_step.placement));
    add(deselect(_step.town));
    holdSaving(_step.progress, _stage);
    add(pointOnMap(_step.mapArrow, _stage));
    add(holdParade(_step.parade));
    setTriggers(_step.progress);
    selectResident(_step.town);
    add(changeRules(_step.town));
    if (_step.progress.opensPurchaseNotice) PurchaseNoticePopup::give();
    add(turnPages(_step.magazine));
}

void RunningStep::add(StepEffectPointer effect) {
    if (effect) _effects.push_back(std::move(effect));
}

RunningStep::~RunningStep() {
    _following.stop();
    while (!_effects.empty()) _effects.pop_back();
    _notificationsHold.reset();
    askForNotifications();
}

void RunningStep::follow() {
    giveWay();
    for (const StepEffectPointer& effect : _effects) effect->follow();
    if (!std::exchange(_wasDone, _stage.isDone()) && _wasDone)
        pelk::performAfterDelay(0, [] { quarlo::events().fire(DoneTutorialStep()); });
}

bool RunningStep::hasNothingLeft() const {
    // What a message or the loading picture covers may still be there.
    const bool canTell = cityLoader().isCityLoaded() && !quarlo::renderService().isLoading() &&
                         !getPopupController().isShowing();
    const bool isScreenLeft =
        !_step.endsWithout.empty() && canTell && !quarlo::elementRegistry().find(_step.endsWithout);
    const auto target = _stage.target.lock();
    return isScreenLeft || (!_step.camera.target.empty() && (!target || target->isDestroyed()));
}

void RunningStep::giveWay() {
    const bool mustWait = isCovered();
    if (std::exchange(_stage.givesWay, mustWait) == mustWait) return;
    for (const StepEffectPointer& effect : _effects) effect->giveWay(mustWait);
}

/// Messages and rewards come in between, and a parade doesn't wait until the helper has finished. Who is on
/// another screen when a step points at the town must find the way back.
bool RunningStep::isCovered() const {
    if (isAboutPopup(_step)) return Popup::isOnTop();
    const bool disturbsParade =
        parade().isRunning() && !_step.parade.pauses && !_step.speech.bubble.layout.empty();
    return disturbsParade || getPopupController().isShowing() ||
           (_stage.mapArrow && !uiController().isTownOpen());
}

}  // namespace vandrel
