#include "vandrel/tutorial/RunningStep.h"

#include "pelk/Platform.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/touches/TouchInputService.h"
#include "vandrel/game/CityLoader.h"
#include "vandrel/game/SyncController.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/manipulators/StreetObjectSelector.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/missions/ParadeMissionController.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/street/KeyController.h"
#include "vandrel/game/map/street/TargetController.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Improvement.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/tutorial/TutorialTaskWrapper.h"
#include "vandrel/ui/UIController.h"
#include "vandrel/ui/avatar/MoodPopup.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/hud/HudController.h"
#include "vandrel/ui/hud/book/BookScreen.h"
#include "vandrel/ui/hud/parade/ParadeController.h"
#include "vandrel/ui/hud/residents/ResidentSelector.h"
#include "vandrel/ui/popups/Popup.h"
#include "vandrel/ui/popups/PurchaseNoticePopup.h"

#include <algorithm>
#include <array>
#include <utility>

namespace vandrel {
namespace {

using quarlo::Cell;

/// Whatever a step is about, the player can always answer messages and open the settings.
constexpr std::array MANDATORY_WHITELIST = {"button",  // of a message box
                                            "button_1",
                                            "button_2",
                                            "button_3",
                                            "no_internet_ok",
                                            "location_ok",
                                            "checkbox",
                                            "facebook",
                                            "settings_cancel",
                                            "music",
                                            "sound",
                                            "settings_music",
                                            "settings_sound",
                                            "pause",
                                            "settings",
                                            "claim",
                                            "levelup_popup",
                                            "claim_clickable",
                                            "claim_icon",
                                            "ftue_main_window",
                                            "3p_center",
                                            "3p_left",
                                            "3p_right",
                                            "ftue_character_female_big",
                                            "magazine_button"};

StructureMap& map() { return mapController().getMap(); }

template <class Kind>
std::shared_ptr<Kind> standingAt(Cell cell) {
    return std::dynamic_pointer_cast<Kind>(city().structureAt(cell));
}

const KeyRecord* findKindOf(const KeyOnStreet& key) {
    const auto& kinds = tables().keys;
    if (key.category != "key") return nullptr;
    return key.kind.empty() && kinds.size() > 0 ? &*kinds.begin() : kinds.find(key.kind);
}

/// Some speak about a popup, or open it.
bool isAboutPopup(const Step& step) {
    return !step.screen.empty() || step.selectResident ||
           (step.touchable && std::ranges::count(*step.touchable, "main_popup"));
}

/// Messages and rewards come in between. Who is on another screen when a step points at the town must find
/// the way back.
bool isCovered(const Step& step) {
    if (isAboutPopup(step)) return Popup::isOnTop();
    return getPopupController().isShowing() || (step.mapArrow && !uiController().isTownOpen());
}

std::vector<HelperLine> chooseLines(const Step& step) {
    if (step.chooser.empty()) return step.bubble.lines;
    constexpr auto network = pelk::SocialNetwork::facebook;
    const pelk::Social& social = *pelk::platform().outside.social;
    if (step.chooser == "remember_login" && social.isLoggedIn(network))
        player().setPermanentTrigger(PermanentTriggers::WAS_LOGGED_IN_TO_FACEBOOK);
    const bool knowsPlayer = step.chooser == "by_remembered_login"
                                 ? player().getPermanentTrigger(PermanentTriggers::WAS_LOGGED_IN_TO_FACEBOOK)
                                 : social.isLoggedIn(network);
    return knowsPlayer ? step.linesWithLogin : step.linesWithoutLogin;
}

void askForNotifications() {
    pelk::performAfterDelay(0, [] {
        if (syncController().canDisplayNotifications() && !gameClient().isOffline())
            gameClient().getNotifications();
    });
}

}  // namespace

RunningStep::RunningStep(const Step& step) : _step(step) {
    _holds.push_back(syncController().holdNotifications());
    _step.bubble.lines = chooseLines(step);
    begin();
}

void RunningStep::begin() {
    if (!_step.screen.empty() && !cityLoader().isCityLoaded()) setActionState(_step.screen);
    holdTouches();
    findTarget();
    moveCamera();
    if (_step.opensDesigner) MoodPopup::showCharacterDesigner();
    if (const auto& sound = _step.sound) {
        pelk::performAfterDelay(sound->delay,
                                [key = sound->sound] { quarlo::audioService().playSound(key); });
    }
    speak(_step.bubble);
    remind();
    if (_step.arrow) point(*_step.arrow, _step.arrowDelay);
    steer();
    placeGhost();
    changeCity();
    if (_step.saves) syncController().save();
    if (_step.preventsSaving) _savingHold = syncController().holdSaving();
    pointOnMap();
    holdParade();
    changePlayer();
    turnPages();
    giveWay();
    _following = quarlo::GameLoop([this](double) { follow(); });
}

RunningStep::~RunningStep() {
    _following.stop();
    for (pelk::TimerHandle* timer : {&_pointing, &_reminding, &_deselecting}) timer->stop();
    _holds.clear();
    askForNotifications();

    if (!_step.onlyStreetObject.empty()) streetObjectSelector().setTargetID("");
    if (_step.onlyStructure) structureSelector().setDesiredStructureCoords({});
    freeTouches();

    if (_finger) _finger->destroy();
    if (_ghost) {
        _ghost->destroy();
        structureBuyer().setLimitCell({});
    }
    if (_mapArrow) _mapArrow->destroy();
    Flotilla* flotilla = parade().flotilla();
    if (_step.pausesParade && flotilla) flotilla->resume();
    _helper->hide();

    for (const FunMultiplier& multiplier : _step.funMultipliers) {
        if (const auto building = standingAt<Building>(multiplier.cell)) building->setFunMultiplier(1);
    }
    for (const BuildTime& time : _step.buildTimes) {
        if (const auto structure = standingAt<Structure>(time.cell)) structure->setOverrideBuildTime({});
    }
    if (_step.book.opens && _step.book.closesOnFinish) bookScreen().close();
}

// What the player may do meanwhile

void RunningStep::holdTouches() {
    if (!_step.canTapStreets) _holds.push_back(streetObjectSelector().hold());
    if (!_step.onlyStreetObject.empty()) streetObjectSelector().setTargetID(_step.onlyStreetObject);
    if (!_step.canSelect) _holds.push_back(structureSelector().hold());
    if (_step.onlyStructure) structureSelector().setDesiredStructureCoords(_step.onlyStructure);
    filterTouches();
    if (!_step.leavesTouches && _step.locksMap) _holds.push_back(structureSelector().holdMapTaps());
}

void RunningStep::filterTouches() {
    if (_step.leavesTouches) return;
    quarlo::TouchInputService& touches = quarlo::touchInputService();
    if (_step.touchable) {
        auto labels = std::make_shared<std::vector<std::string>>(*_step.touchable);
        labels->insert(labels->end(), MANDATORY_WHITELIST.begin(), MANDATORY_WHITELIST.end());
        touches.setFilterLabels(this, std::move(labels));
    }
    if (!_step.untouchable.empty()) {
        touches.setLabelBlacklist(this, std::make_shared<std::vector<std::string>>(_step.untouchable));
    }
}

void RunningStep::freeTouches() {
    quarlo::touchInputService().setFilterLabels(this, nullptr);
    quarlo::touchInputService().setLabelBlacklist(this, nullptr);
}

// Where the player looks

void RunningStep::findTarget() {
    const auto lookAt = [this](pelk::Vec2 place) {
        if (_step.zoom) _step.zoom->place = place + _step.targetOffset;
    };
    if (const auto target = TargetController::getPosForTarget(_step.target)) {
        _step.mapArrow = target->cell;
        lookAt(target->world);
    }
    const auto& mission = paradeMissionController().getCurrentMission().mission;
    const auto building = _step.showsMission && mission ? mission->getRandomUnmarkedBuilding() : nullptr;
    if (building) lookAt(building->getProp().getLoc());
}

void RunningStep::moveCamera() {
    quarlo::CameraController& camera = quarlo::cameraController();
    if (_step.locksCamera) _holds.push_back(camera.hold());
    if (_step.cameraPlace) {
        _step.cameraJumps ? camera.forceCameraPosition(*_step.cameraPlace)
                          : camera.setPosition(*_step.cameraPlace);
    }
    const auto& zoom = _step.zoom;
    if (!zoom || !zoom->place) return;
    double level = zoom->level.value_or(camera.getZoomValue());
    if (zoom->percentage) {
        level = camera.getZoomMin() +
                std::min(*zoom->percentage, 1.0) * (camera.getZoomMax() - camera.getZoomMin());
    }
    camera.seekZoom(level, zoom->seconds, *zoom->place, pelk::ease::out);
}

void RunningStep::speak(const BubbleSettings& bubble) {
    if (bubble.layout.empty()) return;
    HelperLady::Speech speech{.closePopupOnTextOver = bubble.closesAfterLast,
                              .offset = bubble.offset,
                              .fireworks = bubble.fireworks,
                              .hideOnParade = bubble.hidesDuringParade};
    for (const auto& [slot, text] : bubble.strings) speech.strings[slot] = localized(text);
    for (const HelperLine& line : bubble.lines) {
        speech.consequentText.push_back(localized(line.text));
        speech.moods.push_back(line.mood);
    }
    _helper->show(bubble.layout, speech);
}

void RunningStep::remind() {
    if (!_step.reminder) return;
    _reminding = pelk::every(_step.reminder->seconds, [this] {
        if (_givesWay || TutorialTaskWrapper::DISABLE_FTUE) return;
        const ReminderSettings& reminder = *_step.reminder;
        if (reminder.bubble && !_helper->isElementVisible() && _helper->canShow()) speak(*reminder.bubble);
        if (reminder.arrow && _arrows.empty()) point(*reminder.arrow, reminder.arrowDelay);
    });
}

void RunningStep::point(const ScreenArrowSettings& arrow, double delay) {
    if (delay <= 0) return void(_arrows.emplace_back(arrow));
    _pointing = pelk::performAfterDelay(delay, [this, arrow] { _arrows.emplace_back(arrow); });
}

void RunningStep::pointOnMap() {
    if (!_step.mapArrow) return;
    constexpr double aboveObject = 120, aboveGround = 1000, unknownGround = 1000000;
    const Cell cell = *_step.mapArrow;
    const std::shared_ptr<quarlo::MapObject> object = map().getObjectOnCell(cell);
    _mapArrow = std::make_shared<ArrowPointer>(
        object ? object->getLayer() : map().getObjectLayer(), object, _step.mapArrowLook, cell,
        dynamic_cast<const Structure*>(object.get()) ? ArrowPointer::Target::structure
                                                     : ArrowPointer::Target::other);
    const double ground =
        _step.mapArrowPriority.value_or(map().getCellPriority(cell).value_or(unknownGround));
    _mapArrow->setPriority(object ? object->getPriority() + aboveObject : ground + aboveGround);
    _mapArrow->setOffset(_step.mapArrowOffset);
    _mapArrow->show();
    const auto building = std::dynamic_pointer_cast<Building>(object);
    if (building && _step.fillsFun) building->addFun(building->getFun().maximum);
}

void RunningStep::giveWay() {
    const bool mustWait = isCovered(_step);
    if (std::exchange(_givesWay, mustWait) == mustWait) return;
    if (mustWait) {
        freeTouches();
        _helper->hide(HelperLady::OnlyHide::yes);
    } else {
        filterTouches();
        _helper->unHide();
    }
}

void RunningStep::follow() {
    giveWay();
    for (ScreenArrow& arrow : _arrows) _givesWay ? arrow.hide() : arrow.follow();
    // After a restart it is there later than the step.
    const auto start = _step.locksSteering ? paradeController().getParadeStartDesigner() : nullptr;
    if (!start || start == _heldStart.lock()) return;
    _holds.push_back(start->hold());
    _heldStart = start;
}

// The parade

void RunningStep::steer() {
    if (_step.roadPath.empty()) return;
    for (const KeyOnStreet& key : _step.keys) {
        if (const KeyRecord* record = findKindOf(key))
            keyController().addKey(keyController().createKey(*record), key.cell);
    }
    Flotilla* flotilla = parade().flotilla();
    if (flotilla && _step.swipeDirection) flotilla->setNextForcedDirection(*_step.swipeDirection);
    _finger = FingerSwipe::show(_step.fingerPath.empty() ? _step.roadPath : _step.fingerPath);
}

void RunningStep::holdParade() {
    Flotilla* flotilla = parade().flotilla();
    if (_step.pausesParade && flotilla) flotilla->pause();
    if (_step.locksSteering) _holds.push_back(paradeController().getSnakeController().hold());
}

// The city

void RunningStep::placeGhost() {
    if (_step.placementStart) structureBuyer().setPosition(*_step.placementStart);
    if (!_step.ghost) return;
    const auto& [id, cell] = *_step.ghost;
    const StructureFactory factory(map());
    _ghost = factory.create(id);
    if (!_ghost) return;
    const std::optional<int> turn = StructureBuyer::findRotation(*_ghost, cell);
    const auto improvement = std::dynamic_pointer_cast<Improvement>(_ghost);
    if (turn && improvement && !improvement->isStand()) improvement->setOffset(*turn);
    if (turn && improvement && improvement->isStand() && *turn <= _ghost->getRotationCount()) {
        _ghost->destroy();
        _ghost = factory.create(id, *turn);
    }
    _ghost->setMap(&map());
    map().setObjectCellPos(*_ghost, cell);
    _ghost->setPriority(StructureMap::TOP_PRIORITY);
    _ghost->getProp().setColor({0.5F, 0.8F, 0.5F, 0.8F});
    structureBuyer().setLimitCell(cell, _ghost);
    resumePlacement();
}

void RunningStep::resumePlacement() {
    if (cityLoader().isCityLoaded() || !_ghost || actionState().state == ActionStates::StructureBuyer) return;
    const pelk::Vec2 place =
        map().getGeometry().getWorldPosFromCell(_step.placementStart.value_or(_step.ghost->cell));
    setActionState(ActionStates::StructureBuyer,
                   {{"structureId", _step.ghost->structure}, {"pos", {{"x", place.x}, {"y", place.y}}}});
}

void RunningStep::changeCity() {
    for (const Cell cell : _step.fillWithCoins) {
        if (const auto venue = standingAt<Venue>(cell)) venue->fill();
    }
    for (const FunMultiplier& multiplier : _step.funMultipliers) {
        if (const auto building = standingAt<Building>(multiplier.cell))
            building->setFunMultiplier(multiplier.factor);
    }
    for (const BuildTime& time : _step.buildTimes) {
        if (const auto structure = standingAt<Structure>(time.cell))
            structure->setOverrideBuildTime(time.seconds);
    }
    if (_step.deselects) _deselecting = pelk::performAfterDelay(0, [] { structureSelector().deselect(); });
    if (!_step.selectResident) return;
    if (const auto home = standingAt<Structure>(*_step.selectResident))
        ResidentSelector::selectResident(home, ResidentSelector::Force::yes);
}

// The player and the magazine

void RunningStep::changePlayer() {
    for (const SetTrigger& trigger : _step.triggers)
        player().setPermanentTrigger(trigger.name, trigger.value);
    if (_step.book.advancesChapter) book().advanceFTUELevel();
    if (_step.book.chapter) book().advanceFTUELevel(_step.book.chapter);
    if (_step.opensPurchaseNotice) PurchaseNoticePopup::give();
}

void RunningStep::turnPages() {
    const BookStep& pages = _step.book;
    BookScreen& screen = bookScreen();
    if (pages.missionDone) screen.forceSetMissionDone(*pages.missionDone);
    if (pages.showsCoverAgain) screen.resetBookOpenStatus();
    if (pages.opens) {
        screen.open(pages.canShowCover ? BookScreen::Cover::allowed : BookScreen::Cover::none);
    } else if (pages.closes) {
        screen.close();
    }

    std::vector<Book::PageAnimation> animations;
    for (const BookStep::Animation& page : pages.animations) {
        animations.push_back({.side = page.side,
                              .startAnimation = page.start,
                              .loop = page.loop,
                              .finishAnimation = page.finish,
                              .moving = page.moving});
    }
    if (!animations.empty()) screen.setBookAnim(std::move(animations));
    std::vector<Book::PageText> texts;
    for (const BookStep::Text& page : pages.texts) {
        texts.push_back({.side = page.side,
                         .label = page.label,
                         .text = page.text.english,
                         .textKey = page.text.key,
                         .moving = page.moving});
    }
    if (!texts.empty()) screen.setBookTexts(std::move(texts));

    if (pages.startCloses) screen.setStartButtonFunction(nullptr);
    if (pages.hidesCloseButton) screen.disableCloseButton();
    if (pages.startText) screen.setStartButtonText(pages.startText->key, pages.startText->english);
}

}  // namespace vandrel
