#include "vandrel/ui/hud/parade/BookMissionHud.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/missions/BookMissionController.h"
#include "vandrel/game/map/parade/Parade.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

/// A row of elements below the middle of the upper edge, where coins and builders stand while the parade is
/// placed.
struct RowLayout {
    double step, top;
};
constexpr RowLayout letters{130, 226}, buildings{110, 226};

double scaled(double length) { return unpacker().unpack("ui", length); }

UIDescription layout() {
    return {.id = "hud_container",
            .size = renderService().getWindowSize(),
            .children = {{.id = "mission_text",
                          .position = {center, top},
                          .depth = 100,
                          .method = "ui",
                          .rig = rig({.file = "ui/main_screen/snake_letter_hud.json",
                                      .scale = 0.6,
                                      .strings = {{"word_to_assemble", ""}},
                                      .offsets = {{"word_to_assemble", {0, 20}}}})}}};
}

UIDescription starLayout() {
    return {.id = "star_rig",
            .position = {center, top},
            .depth = 100,
            .method = "ui",
            .rig = rig({.file = "ui/main_screen/snake_star_hud.json",
                        .strings = {{"STARS_COLLECTED_OUT_OF_MAX_NUMBER", ""}},
                        .textboxscale = {{"STARS_COLLECTED_OUT_OF_MAX_NUMBER", {2, 1}}}})};
}

std::shared_ptr<Rig> addTo(UIElement& view, RowLayout row, std::size_t number, std::size_t count,
                           RigSettings settings) {
    const double fromMiddle = (static_cast<double>(number) - (static_cast<double>(count) + 1) / 2) * row.step;
    settings.scale = 0.6;
    const auto element = UIFactory().createUI<Rig>(
        {.position = {view.getSize().width / 2 + scaled(fromMiddle), scaled(row.top)},
         .depth = 200 - 10 * static_cast<double>(number),
         .method = "ui",
         .rig = rig(std::move(settings))});
    view.addElement(element);
    return element;
}

}  // namespace

BookMissionHud::BookMissionHud(const std::shared_ptr<pelk::Layer>& layer)
    : _view(UIFactory(layer).createUI(layout())), _title(_view->getElementById<Rig>("mission_text")) {
    events().addEventHandler(
        *this, {GameEvents::PARADE_START_DESIGNER_START, GameEvents::PARADE_START,
                BookMissionController::EVENTS::Progress, GameEvents::PARADE_END, Parade::EVENTS::Left});
}

void BookMissionHud::handleEvent(const Event& event) {
    if (event == GameEvents::PARADE_START_DESIGNER_START) {
        if (parade().getBookMissionController().isDoingMission()) show();
    } else if (event == GameEvents::PARADE_START) {
        showStars();
    } else if (event != BookMissionController::EVENTS::Progress) {
        hide();
    } else if (_view->isShowing()) {
        updateWord();
        updateStars();
        updateBuildings();
    }
}

void BookMissionHud::show() {
    hide();
    _view->show();
    const BookMissionController& mission = parade().getBookMissionController();
    LocalizedString title;
    if (const auto word = mission.getWord()) {
        for (std::size_t i = 0; i < word->text.size(); ++i) {
            const std::string letter(1, word->text[i]);
            _letters.push_back(
                addTo(*_view, letters, i + 1, word->text.size(),
                      {.file = "ui/main_screen/snake_letter_item.json",
                       .animations = {{"idle", "idle_inactive"}},
                       .strings = {{"SNAKE_LETTER_ACTIVE", letter}, {"SNAKE_LETTER_INACTIVE", letter}},
                       .fonts = {{"SNAKE_LETTER_ACTIVE", "source_code_pro"},
                                 {"SNAKE_LETTER_INACTIVE", "source_code_pro"}}}));
        }
        title = tr("BOOK_MISSION_LETTER_HUD_TEXT", "Word To Assemble");
    }
    if (const auto visits = mission.getVisits()) {
        const auto count = static_cast<std::size_t>(visits->all);
        for (std::size_t i = 1; i <= count; ++i) {
            _buildings.push_back(addTo(*_view, buildings, i, count,
                                       {.file = "ui/main_screen/snake_visit_building_bubble.json",
                                        .animations = {{"idle", "idle_hud_inactive"}},
                                        .strings = {{"VISIT_BUILDING_NUMBER", i}},
                                        .fonts = {{"VISIT_BUILDING_NUMBER", "source_code_pro"}},
                                        .offsets = {{"VISIT_BUILDING_NUMBER", {0, -20}}}}));
        }
        title = tr("BOOK_MISSION_BUILDINGS_HUD_TEXT", "Visit Buildings");
    }
    _title->setString("word_to_assemble", title);
    updateWord();
    updateBuildings();
}

/// Beside the time, where coins and energy stand before the parade has started.
void BookMissionHud::showStars() {
    if (!_view->isShowing() || !parade().getBookMissionController().getStars()) return;
    _stars = UIFactory().createUI<Rig>(starLayout());
    _view->addElement(_stars);
    updateStars();
}

void BookMissionHud::hide() {
    for (Row* row : {&_letters, &_buildings}) {
        for (const auto& element : std::exchange(*row, {})) _view->removeElement(element);
    }
    if (const auto stars = std::exchange(_stars, nullptr)) _view->removeElement(stars);
    _captured = _collected = 0;
    _visited = -1;
    _view->hide();
}

/// A wrong letter takes the last right one back.
void BookMissionHud::updateWord() {
    const auto word = parade().getBookMissionController().getWord();
    if (!word) return;
    const int before = std::exchange(_captured, word->captured);
    const int last = std::min(static_cast<int>(_letters.size()), std::max(before, _captured));
    for (int i = std::min(before, _captured); i < last; ++i) {
        const bool isWon = _captured > before;
        _letters[static_cast<std::size_t>(i)]->switchAnimation(isWon ? "picked_up" : "lost", Playing::once,
                                                               {}, isWon ? "idle_active" : "idle_inactive");
    }
}

void BookMissionHud::updateStars() {
    const auto stars = parade().getBookMissionController().getStars();
    if (!stars || !_stars) return;
    _stars->setString("STARS_COLLECTED_OUT_OF_MAX_NUMBER",
                      std::to_string(stars->done) + "/" + std::to_string(stars->all));
    if (std::exchange(_collected, stars->done) != stars->done) {
        _stars->switchAnimation("picked_up", Playing::once, {}, "idle");
    }
}

void BookMissionHud::updateBuildings() {
    const auto visits = parade().getBookMissionController().getVisits();
    if (!visits || std::exchange(_visited, visits->done) == visits->done) return;
    const auto next = static_cast<std::size_t>(visits->done);
    if (next > 0 && next <= _buildings.size()) {
        _buildings[next - 1]->setDepth(30);
        _buildings[next - 1]->switchAnimation("picked_up", Playing::once, {}, "idle_hud_done");
    }
    if (next < _buildings.size()) {
        _buildings[next]->setDepth(500);
        _buildings[next]->switchAnimation("idle_hud_active", Playing::inLoop);
    }
}

}  // namespace vandrel
