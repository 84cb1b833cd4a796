#include "first_hour/NewPlayer.h"

#include "quarlo/achievements/AchievementService.h"
#include "quarlo/rig/SlotTextBox.h"
#include "quarlo/touches/TouchInputService.h"
#include "quarlo/ui/elements/ElementRegistry.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/bubbles/ArrowPointer.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/base/notch.h"
#include "vandrel/ui/hud/book/BookScreen.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <initializer_list>
#include <utility>

using namespace vandrel;
using quarlo::Cell, quarlo::Rig, quarlo::UIElement;

namespace {

struct Place {
    std::string quest;
    std::size_t step = 0;  ///< from 1; 0 when the reward waits
};

std::optional<Place> findPlace() {
    const quarlo::AchievementService& quests = quarlo::achievementService();
    for (const std::string& id : quests.getCurrentQuestIds()) {
        if (!id.starts_with("ftue_")) continue;
        const auto quest = quests.getQuest(id);
        if (quest->isClaimable()) return Place{id, 0};
        return Place{id, quest->getLevel().getTask().serialize()["currentTask"].get<std::size_t>()};
    }
    return std::nullopt;
}

const pelk::Json& taskOf(const Place& place) {
    return tables().quests.quests.find(place.quest)->levels.front().task["tasks"][place.step - 1];
}

Step readStep(const Place& place) {
    if (place.quest.empty() || place.step == 0) return {};
    quarlo::PartSettings settings(taskOf(place), "tutorial.json");
    return readSteps(settings).front();
}

pelk::Layer& streets() { return *getMapController().getMap().getObjectLayer(); }
pelk::Vec2 onScreen(Cell cell) {
    return streets().worldToWnd(getMapController().getMap().getGeometry().getWorldPosFromCell(cell));
}

/// On the screen.
std::optional<pelk::Vec2> placeOf(const std::shared_ptr<Rig>& element, const std::string& slot) {
    const bool isThere = element && element->isShowing() && element->isVisible();
    const pelk::Prop* found = isThere ? element->getPropBySlot(slot) : nullptr;
    if (!found) return std::nullopt;
    return element->getLayer()->worldToWnd(found->getWorldLoc());
}

/// Where a finger reaches it.
std::optional<pelk::Vec2> findSlot(const std::shared_ptr<Rig>& element, const std::string& slot) {
    const quarlo::TouchInputService& touches = quarlo::touchInputService();
    const bool isBarred =
        !element || !touches.canTouchLabel(element->getId()) || !touches.canTouchLabel(slot);
    if (isBarred) return std::nullopt;
    // Looks without the button have a speck in its place.
    const auto* button = element->findSlot(slot);
    const bool isSpeck = button && button->attachment && button->attachment->width < 10;
    return isSpeck ? std::nullopt : placeOf(element, slot);
}

/// By the upper or lower edge of the screen.
bool isCutOff(const UIElement& element, pelk::Vec2 screen) {
    for (double x = 0; x < screen.x; x += 20) {
        for (const double y : {1.0, screen.y - 1}) {
            if (element.isTouchInside(quarlo::Touch(0, {x, y}))) return true;
        }
    }
    return false;
}

/// Or it would be, with the phone the other way round.
bool isUnderNotch(const Rig& bubble, pelk::Vec2 screen) {
    const auto* words = bubble.getTextBox("FTUE_TEXT");
    for (double y = 0; words && y < screen.y; y += 5) {
        for (const double x : {notchDepth(), screen.x - notchDepth()}) {
            if (words->inside(bubble.getLayer()->wndToWorld({x, y}))) return true;
        }
    }
    return false;
}

/// Where it points down at a house, that or a sign over it begins close below the middle of the arrow.
bool reachesItsHouse(const MapArrowSettings& settings, double reach) {
    const auto house = vandrel::city().structureAt(*settings.cell);
    if (!house || settings.look != "ftue_arrow_s") return true;
    const auto belongsToIt = [&](const pelk::Prop* prop) {
        auto* object = quarlo::GameObject::ownerOf(*prop);
        const auto* sign = dynamic_cast<const BubbleBase*>(object);
        return object == house.get() ||
               (sign && sign->getId() != ArrowPointer::ID && sign->getOwner<Structure>() == house);
    };
    for (const pelk::Prop* prop : streets().getProps()) {
        const auto* arrow = dynamic_cast<ArrowPointer*>(quarlo::GameObject::ownerOf(*prop));
        if (!arrow || arrow->getOwner<Structure>() != house) continue;
        const pelk::Vec2 middle =
            streets().worldToWnd(arrow->getRigSkeletons().front()->getMainProp().getWorldLoc());
        for (double y = 0; y < reach; ++y) {
            const pelk::Vec2 below = streets().wndToWorld(middle + pelk::Vec2{0, y});
            if (std::ranges::any_of(streets().propsAt(below), belongsToIt)) return true;
        }
        return false;
    }
    return false;
}

}  // namespace

std::string NewPlayer::place() {
    const auto place = findPlace();
    return place ? place->quest + " " + std::to_string(place->step) : "";
}

bool NewPlayer::seesAll() const {
    const pelk::Vec2 screen = _game.middle() * 2;
    const auto pointer =
        placeOf(std::dynamic_pointer_cast<Rig>(quarlo::elementRegistry().find("ftue_arrow")), "arrow");
    if (pointer && !pelk::Rect{0, 0, screen.x, screen.y}.contains(*pointer)) return false;
    const Step step = readStep(findPlace().value_or(Place{}));
    if (step.mapArrow.cell && !reachesItsHouse(step.mapArrow, screen.y * 0.09)) return false;
    const auto bubble = quarlo::elementRegistry().find("ftue_main_window");
    if (!bubble) return true;
    const auto button = quarlo::elementRegistry().find("ftue_button");
    if (isCutOff(*bubble, screen) || (button && isCutOff(*button, screen))) return false;
    if (isUnderNotch(dynamic_cast<const Rig&>(*bubble), screen)) return false;
    const auto covers = [&](pelk::Vec2 point) { return bubble->isTouchInside(quarlo::Touch(0, point)); };
    if (step.mapArrow.cell) return !covers(onScreen(*step.mapArrow.cell));
    const auto& arrow = step.pointing.arrow;
    if (!arrow || arrow->link.size() != 2) return true;
    const auto target = std::dynamic_pointer_cast<Rig>(quarlo::elementRegistry().find(arrow->link[0]));
    const auto place = findSlot(target, arrow->link[1]);
    return !place || !covers(*place);
}

void NewPlayer::tap(pelk::Vec2 place) {
    quarlo::touchInputService().onTouch({pelk::TouchPhase::down, 0, place});
    _game.seconds(0.1);
    quarlo::touchInputService().onTouch({pelk::TouchPhase::up, 0, place});
    _game.seconds(0.4);
}

void NewPlayer::drag(pelk::Vec2 from, pelk::Vec2 to) {
    constexpr int steps = 10;
    quarlo::touchInputService().onTouch({pelk::TouchPhase::down, 0, from});
    for (int i = 1; i <= steps; ++i) {
        _game.frame();
        quarlo::touchInputService().onTouch(
            {pelk::TouchPhase::move, 0, from + (to - from) * (1.0 * i / steps)});
    }
    _game.frame();
    quarlo::touchInputService().onTouch({pelk::TouchPhase::up, 0, to});
    _game.frame();
}

bool NewPlayer::tapSlot(const std::string& globalId, const std::string& slot) {
    const auto place =
        findSlot(std::dynamic_pointer_cast<Rig>(quarlo::elementRegistry().find(globalId)), slot);
    if (place) tap(*place);
    return place.has_value();
}

/// What the arrow points at may first have to show its button.
bool NewPlayer::tapTarget(const Step& step) {
    std::vector<std::string> slots{step.pointing.arrow->link[1]};
    const auto target =
        std::dynamic_pointer_cast<Rig>(quarlo::elementRegistry().find(step.pointing.arrow->link[0]));
    for (const std::string& label : step.touches.touchable.value_or(std::vector<std::string>{})) {
        if (target && label != slots.front() && target->getPropBySlot(label)) slots.push_back(label);
    }
    // What isn't shown yet comes with a tap on the rest.
    const std::string& slot = slots[_taps++ % slots.size()];
    return (!target || !target->getPropBySlot(slot) || target->getPropBySlot(slot)->isShown()) &&
           tapSlot(step.pointing.arrow->link[0], slot);
}

bool NewPlayer::tapPopup(std::initializer_list<const char*> slots) {
    return tapIn(getPopupController().getShown(), slots);
}

bool NewPlayer::closeWindow() {
    return tapPopup({"cancel"}) ||
           tapIn(getWindowController().getShown(), {"cancel", "settings_cancel", "red_btn"});
}

bool NewPlayer::leaveMarket() {
    auto market = quarlo::elementRegistry().find("stands");
    while (market && market->getParent()) market = market->getParent();
    return market && tapIn(market.get(), {"cancel"});
}

bool NewPlayer::closeMagazine() {
    const auto magazine = quarlo::elementRegistry().find("vandrel_book");
    const auto cross =
        magazine ? findSlot(magazine->getElementById<Rig>("button_cancel"), "cancel") : std::nullopt;
    if (cross) tap(*cross);
    return cross.has_value();
}

bool NewPlayer::close() {
    return closeWindow() || tapSlot("confirm_construction", "cancel") ||
           tapSlot("parade_buttons", "cancel") || leaveMarket() || closeMagazine();
}

/// What was opened by mistake may hide what the player is asked for.
bool NewPlayer::tidyUp() {
    constexpr double patience = 30;
    if (parade().isRunning() || _game.elapsed() < _tidied + patience) return false;
    _tidied = _game.elapsed();
    bool isTidier = false;
    while (close()) {
        isTidier = true;
        if (_game.elapsed() > _tidied + patience) break;
    }
    return deselect() || isTidier;
}

bool NewPlayer::tapIn(const quarlo::Window* shown, std::initializer_list<const char*> slots) {
    const auto* window = dynamic_cast<const UIElement*>(shown);
    if (!window) return false;
    const std::function<bool(const UIElement&)> answer = [&](const UIElement& element) {
        for (const auto& child : element.getElements()) {
            for (const char* slot : slots) {
                const auto place = findSlot(std::dynamic_pointer_cast<Rig>(child), slot);
                if (!place) continue;
                tap(*place);
                return true;
            }
            if (answer(*child)) return true;
        }
        return false;
    };
    return answer(*window);
}

/// One quest of the open list after the other: only those that are done answer.
bool NewPlayer::claim() {
    const auto any = quarlo::elementRegistry().find("quest_item");
    if (!any) return false;
    const auto& quests = any->getParent()->getElements();
    const auto place = findSlot(std::dynamic_pointer_cast<Rig>(quests[_taps++ % quests.size()]), "bg");
    if (place) tap(*place);
    return place.has_value();
}

/// The buttons of a selected structure take the place of the others, until the street is tapped.
bool NewPlayer::deselect() {
    if (!getStructureSelector().getSelectedStructure()) return false;
    // Something may hang over one place of it.
    const Cell street{-4 + static_cast<int>(_taps++ % 6), 187};
    if (!look(street)) tap(onScreen(street));
    return true;
}

bool NewPlayer::placeStructure() {
    if (!getStructureBuyer().isBuying()) return false;
    const auto step = readStep(findPlace().value_or(Place{}));
    const auto structure = getStructureBuyer().getStructure();
    const Cell cell = structure->getCellPos();
    if (step.placement.ghost && cell != step.placement.ghost->cell) {
        drag(onScreen(cell), onScreen(step.placement.ghost->cell));
        _game.seconds(0.3);
        return true;
    }
    return tapSlot("confirm_construction", "confirm");
}

/// On the house itself, and when that doesn't help on what hangs over it, half hidden by others.
void NewPlayer::tapHouse(Cell cell) {
    constexpr double aside[] = {0, 30, -30};
    constexpr int heights = 5;
    tap(onScreen(cell) + pelk::Vec2{aside[_tries / heights % 3], -60.0 * (_tries % heights)});
    ++_tries;
}

bool NewPlayer::tapMap(const Step& step) {
    if (step.mapArrow.cell) tapHouse(*step.mapArrow.cell);
    return step.mapArrow.cell.has_value();
}

/// Drags the city until the place is clear of the screen's buttons; false when it is.
bool NewPlayer::look(Cell cell) {
    const double margin = _game.middle().y * 0.6;
    const pelk::Vec2 place = onScreen(cell), reach{_game.middle().x - margin, _game.middle().y - margin};
    const pelk::Vec2 way = place - _game.middle();
    if (std::abs(way.x) < reach.x && std::abs(way.y) < reach.y) return false;
    const pelk::Vec2 step{std::clamp(way.x, -reach.x, reach.x) / 2, std::clamp(way.y, -reach.y, reach.y) / 2};
    drag(_game.middle() + step, _game.middle() - step);
    // The town may end there.
    const pelk::Vec2 moved = onScreen(cell) - place;
    return std::hypot(moved.x, moved.y) > 1;
}

/// Parades fill the houses, and full ones can be upgraded.
bool NewPlayer::upgradeHouses(const pelk::Json& task) {
    const auto selected = std::dynamic_pointer_cast<Building>(getStructureSelector().getSelectedStructure());
    if (selected && selected->getLevel() == 0)
        return selected->isFunFull() ? tapSlot("upgrade_button", "button_bottom") : deselect();
    const Cell middle{task["position"][0].get<int>(), task["position"][1].get<int>()};
    const int distance = task["proximity"].get<int>();
    int builders = 0;
    for (int i = 0; i < (2 * distance + 1) * (2 * distance + 1); ++i) {
        const Cell cell{middle.x - distance + i % (2 * distance + 1),
                        middle.y - distance + i / (2 * distance + 1)};
        const auto house = std::dynamic_pointer_cast<Building>(city().structureAt(cell));
        if (!house || house->getCellPos() != cell) continue;
        if (house->isConstructing()) {
            ++builders;
            continue;
        }
        const bool isReady = house->getLevel() == 0 ? house->isFunFull() : !house->isWorking();
        if (!isReady) continue;
        if (!look(cell)) tapHouse(cell);
        return true;
    }
    return builders < 2 && tapSlot("buttons", "parades");
}

bool NewPlayer::driveParade() {
    const Flotilla* flotilla = parade().flotilla();
    if (!flotilla || !parade().isRunning()) return false;
    const auto& mission = parade().getBookMissionController().getMission();
    if (!mission) return steerToHouses(*flotilla);
    if (!_driver)
        _driver.emplace(*mission, BookMission::Start{flotilla->getPosition(), flotilla->getDirection()}, 20);
    if (const auto direction = _driver->direct()) swipe(*direction);
    _game.frame();
    return true;
}

/// Round the houses that the quest is about.
bool NewPlayer::steerToHouses(const Flotilla& flotilla) {
    const auto place = findPlace();
    if (!place || place->step == 0 || taskOf(*place)["id"] != "upgrade_adjacent") return false;
    const pelk::Json& middle = taskOf(*place)["position"];
    const Cell head = flotilla.getPosition();
    const int x = middle[0].get<int>() - head.x, y = middle[1].get<int>() - head.y;
    const bool goesAlongX = flotilla.getDirection() % 2 == 0;
    swipe(goesAlongX ? (y > 0 ? 1 : 3) : (x > 0 ? 2 : 4));
    _game.seconds(0.3);
    return true;
}

/// They wear out, and whoever has lost some runs lacks one for the next.
bool NewPlayer::fillLineUp() {
    constexpr int missionFloats = 3;
    const SectionInventory& floats = sectionInventory();
    const auto missing =
        missionFloats -
        std::ranges::count_if(floats.getFlotillaOrder(), [](const auto& item) { return item != nullptr; });
    if (missing <= 0 || !place().starts_with("ftue_5")) return false;
    if (std::ssize(floats.getItems()) < missionFloats)
        return tapSlot("_80s_1", "buy_clickable") || tapSlot("floats", "touch_area");
    const auto joins = [&](const auto& item) {
        return std::ranges::count(floats.getFlotillaOrder(), item) == 0 &&
               tapSlot(item->getId(), "float_item_bg");
    };
    return std::ranges::any_of(floats.getItems(), joins) || tapSlot("inventory", "touch_area");
}

/// Where nothing points anywhere, a story waits there.
bool NewPlayer::openMagazine() {
    return !parade().flotilla() && !bookScreen().isShowing() && tapSlot("magazine_button", "magazine");
}

void NewPlayer::swipe(int direction) {
    const pelk::Vec2 way{direction <= 2 ? 100.0 : -100.0, direction == 1 || direction == 4 ? -70.0 : 70.0};
    const pelk::Vec2 from = _game.middle();
    drag(from, from + way);
}

/// Every word, before anything is touched; popups tell less.
bool NewPlayer::read() {
    if (getPopupController().isShowing()) return false;
    if (bookScreen().isShowing() &&
        _spreads.insert(getBook().getChapter(getBook().getDesiredChapter())).second) {
        _game.seconds(2 * reading);
        return true;
    }
    const auto bubble = quarlo::elementRegistry().find("ftue_main_window");
    if (!bubble || bubble == _bubble.lock()) return false;
    _bubble = bubble;
    ++_pagesRead;
    _game.seconds(reading);
    return true;
}

bool NewPlayer::act() {
    if (!parade().flotilla()) _driver.reset();
    if (read()) return true;
    if (tapSlot("ftue_button", "button")) {
        _bubble.reset();  // it may have turned to the next page
        return true;
    }
    if (tidyUp()) return true;
    const auto& selected = getStructureSelector().getSelectedStructure();
    const bool isUpgrading = selected && selected->getLevel() == 0;
    // Results, rewards and forms.
    if (driveParade() || tapPopup({"ok_clickable", "claim", "claim_clickable", "next", "save", "button"}))
        return true;
    if (isUpgrading && tapSlot("upgrade_element_1", "market_shop_item")) return true;
    if (placeStructure()) return true;
    const auto place = findPlace();
    if (!place) return false;
    const std::string here = NewPlayer::place();
    if (std::exchange(_lastPlace, here) != here) {
        _taps = 0;
        _tries = 0;
        _since = _tidied = _game.elapsed();
    }
    if (place->step == 0) return claim() || closeWindow() || deselect() || tapSlot("buttons", "achievements");
    const Step step = readStep(*place);
    if (!step.swipe.roadPath.empty()) {
        swipe(2);
        return true;
    }
    const bool hasArrow = step.pointing.arrow && step.pointing.arrow->link.size() == 2;
    // With a reminder it may be about the way back to where the player already is.
    if (hasArrow && !step.pointing.reminder) return tapTarget(step);
    if (fillLineUp() || tapSlot("parade_main_buttons", "start_parade") ||
        tapSlot("parade_buttons", "start") || tapSlot("book_mission_start_button", "parade"))
        return true;
    if (const pelk::Json& task = taskOf(*place); task["id"] == "upgrade_adjacent")
        return closeWindow() || upgradeHouses(task);
    if (hasArrow) return tapTarget(step);
    const bool isReminded =
        step.pointing.reminder && _game.elapsed() > _since + step.pointing.reminder->seconds;
    if (isReminded && step.pointing.reminder->arrow) {
        const auto& link = step.pointing.reminder->arrow->link;
        return tapSlot(link[0], link[1]);
    }
    if (tapMap(step) || tapPopup({"cancel"}) || tapSlot(step.endsWithout, "cancel")) return true;
    return !step.pointing.reminder && openMagazine();
}
