#include "vandrel/ui/hud/parade/PowerupInfoDisplay.h"

#include "pelk/time/Timer.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/durations.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/parade/Powerup.h"
#include "vandrel/game/map/street/Key.h"
#include "vandrel/ui/base/hudLength.h"
#include "vandrel/ui/base/notch.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr double flightSeconds = 1.5, fadeSeconds = 1;
/// The row comes while the picture is still on its way.
constexpr double rowAfter = 0.5;
constexpr double leavingSeconds = 0.5;
/// Things on the street are drawn so far above their ground.
constexpr pelk::Vec2 aboveGround{0, 50};

std::string tagOf(std::string color) {
    std::ranges::transform(color, color.begin(), [](unsigned char letter) { return std::toupper(letter); });
    return "NAME_AND_TIME_VALUE_" + color;
}

UIDescription rowLayout(const PowerupInfoDisplay::Info& info) {
    using Colors = PowerupInfoDisplay::COLORS;
    std::map<std::string, LocalizedString> texts;
    for (const char* color : {Colors::FUN, Colors::GREEN, Colors::NO_FUN, Colors::RED})
        texts[tagOf(color)] = "";
    texts[tagOf(info.color)] = info.text;
    return {.id = "info_element",
            .size = {hudLength(50), hudLength(35)},
            .offset = {25, 35},
            .method = "ui",
            .comesAndGoes = true,
            .rig = rig({.file = "ui/main_screen/snake_power_up_info.json",
                        .skin = info.color,
                        .animations = {{"show", "appear"}, {"idle", "idle"}, {"hide", "disappear"}},
                        .strings = std::move(texts),
                        .attachmentOverride = {{"item_icon", info.icon}}})};
}

/// What a resource pickup brings; 0 for others.
int amountOf(const PowerupRecord& record) {
    const auto* gift = std::get_if<FreeResources>(&record.effect);
    return gift ? std::max({gift->coins, gift->stamina, gift->premium}) : 0;
}

double secondsOf(const PowerupRecord& record) {
    if (record.displayDuration) return *record.displayDuration;
    if (const auto* speed = std::get_if<SpeedBoost>(&record.effect)) return speed->duration;
    if (const auto* fun = std::get_if<FunBoost>(&record.effect)) return fun->duration;
    if (const auto* peace = std::get_if<AntiSlow>(&record.effect)) return peace->duration;
    return PowerupInfoDisplay::Info().seconds;
}

}  // namespace

PowerupInfoDisplay::PowerupInfoDisplay()
    : _view(UIFactory().createUI(
          {.id = "powerup_container",
           .position = {renderService().getWindowSize().width - notchDepth() - hudLength(150), top},
           .size = {hudLength(150), hudLength(900)},
           .children = {{.id = "powerup_list",
                         .position = {right, hudLength(30)},
                         .size = {hudLength(50), hudLength(800)},
                         // Letters are higher than a row.
                         .list = ListSettings{.orientation = Orientation::vertical,
                                              .spaceBetweenItems = hudLength(15),
                                              .smoothRemoval = true}}}})),
      _list(_view->getElementById<List>("powerup_list")) {}

void PowerupInfoDisplay::show(const std::shared_ptr<pelk::Layer>& layer) {
    _view->show(layer);
    gameLoops().addFastUIObject(*this);
    events().addEventHandler(*this, {CollectedPowerup::name, CollectedKey::name});
}

void PowerupInfoDisplay::hide() {
    events().removeEventHandler(*this);
    gameLoops().removeFastUIObject(*this);
    for (const Flight& flight : _flights) flight.picture->hide();
    _flights.clear();
    _rows.clear();
    _list->removeAll();
    _view->hide();
}

void PowerupInfoDisplay::handleEvent(const Event& event) {
    if (const auto* collected = event.as<CollectedKey>()) {
        const Key& key = *collected->key;
        return flyFrom(
            key.getProp().getWorldLoc(),
            {.icon = key.record().texture, .text = tr("POWERUP_INFO_KEY_COLLECTED", "Key Collected!")});
    }
    const auto* collected = event.as<CollectedPowerup>();
    if (!collected) return;
    const PowerupRecord& record = collected->powerup->record();
    const Info info{.icon = record.icon,
                    .text = format(localized(record.text), {{"amount", amountOf(record)}}),
                    .color = record.color,
                    .seconds = secondsOf(record)};
    if (record.particles) {
        addInfo(info);
    } else {
        flyFrom(collected->powerup->getProp().getWorldLoc(), info);
    }
}

void PowerupInfoDisplay::addInfo(const Info& info) {
    const auto element = UIFactory().createUI<Rig>(rowLayout(info));
    _list->addElement(element);
    _rows.push_back({.element = element, .info = info, .secondsLeft = info.seconds});
    showTimeLeft(_rows.back());
}

/// It keeps its place until it has left: those below would be written over it.
void PowerupInfoDisplay::dismiss(const Row& row) {
    row.element->hide();
    pelk::performAfterDelay(leavingSeconds, [waiting = std::weak_ptr(_list), left = row.element] {
        if (const auto list = waiting.lock()) list->removeElement(left);
    });
}

pelk::Vec2 PowerupInfoDisplay::getListPos() const {
    return _list->getWorldPosition() +
           pelk::Vec2{0, _list->getSize().height - hudLength(120) - _list->getContentSize()};
}

void PowerupInfoDisplay::flyFrom(pelk::Vec2 from, const Info& info) {
    const pelk::Layer& map = *getMapController().getMap().getObjectLayer();
    const pelk::Size size{hudLength(75), hudLength(65)};
    const auto picture =
        UIFactory(_view->getLayer())
            .createUI({.size = size, .depth = 1000, .image = ImageSettings{.texture = info.icon}});
    const pelk::Vec2 middle = _view->getLayer()->wndToWorld(map.worldToWnd(from + aboveGround));
    picture->setWorldPosition(middle - pelk::Vec2{size.width / 2, size.height / 2});
    picture->show();
    picture->moveLoc(getListPos() - picture->getWorldPosition(), flightSeconds, pelk::ease::linear);
    picture->seekColor({0, 0, 0, 0}, fadeSeconds);
    _flights.push_back({picture, info, 0});
}

void PowerupInfoDisplay::update(double seconds) {
    if (parade().flotilla() && parade().flotilla()->isPaused()) return;
    for (auto flight = _flights.begin(); flight != _flights.end();) {
        const double before = flight->seconds;
        flight->seconds += seconds;
        if (before < rowAfter && flight->seconds >= rowAfter) addInfo(flight->info);
        if (flight->seconds < flightSeconds) {
            ++flight;
            continue;
        }
        flight->picture->hide();
        flight = _flights.erase(flight);
    }
    for (auto row = _rows.begin(); row != _rows.end();) {
        row->secondsLeft -= seconds;
        if (row->secondsLeft > 0) {
            showTimeLeft(*row++);
            continue;
        }
        dismiss(*row);
        row = _rows.erase(row);
    }
}

void PowerupInfoDisplay::showTimeLeft(Row& row) {
    const int seconds = static_cast<int>(row.secondsLeft);
    if (std::exchange(row.shownSeconds, seconds) == seconds) return;
    row.element->setString(
        tagOf(row.info.color),
        format(row.info.text.get(), {{"time", simpleTime(seconds, LargestUnit::minutes)}}));
}

}  // namespace vandrel
