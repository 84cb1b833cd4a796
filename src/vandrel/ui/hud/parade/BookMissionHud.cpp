#include "vandrel/ui/hud/parade/BookMissionHud.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/missions/BookMissionController.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/ui/base/hudLength.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

/// A row of elements under the middle of the upper edge.
struct RowLayout {
    const char* container;
    const char* id;  ///< with the element's number behind it
    double step, top;
};
constexpr RowLayout letters{"letter_container", "letter", 130, 90},
    buildings{"number_container", "number", 110, 135};

UIDescription container(const char* id) { return {.id = id, .position = {center, top}}; }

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
                                      .offsets = {{"word_to_assemble", {0, 20}}}})},
                         container(letters.container),
                         container(buildings.container)}};
}

UIDescription starLayout() {
    UIDescription stars = container("star_container");
    stars.children = {{.id = "star_rig",
                       .depth = 100,
                       .method = "ui",
                       .rig = rig({.file = "ui/main_screen/snake_star_hud.json",
                                   .strings = {{"STARS_COLLECTED_OUT_OF_MAX_NUMBER", ""}},
                                   .textboxscale = {{"STARS_COLLECTED_OUT_OF_MAX_NUMBER", {2, 1}}}})}};
    return stars;
}

/// `number` counts from 1.
std::shared_ptr<Rig> addTo(UIElement& view, RowLayout row, std::size_t number, std::size_t count,
                           double depth, RigSettings settings) {
    const double fromMiddle = (static_cast<double>(number) - (static_cast<double>(count) + 1) / 2) * row.step;
    settings.scale = 0.6;
    const auto element = UIFactory().createUI<Rig>({.id = row.id + std::to_string(number),
                                                    .position = {hudLength(fromMiddle), hudLength(row.top)},
                                                    .size = {hudLength(row.step), hudLength(row.step)},
                                                    .depth = depth,
                                                    .method = "ui",
                                                    .rig = rig(std::move(settings))});
    view.getElementById(row.container)->addElement(element);
    return element;
}

}  // namespace

BookMissionHud::BookMissionHud(const std::shared_ptr<pelk::Layer>& layer)
    : _view(UIFactory(layer).createUI(layout())), _title(_view->getElementById<Rig>("mission_text")) {
    events().addEventHandler(*this, {GameEvents::PARADE_START_DESIGNER_START, BookMissionProgress::name});
}

void BookMissionHud::handleEvent(const Event& event) {
    if (!parade().getBookMissionController().isDoingMission()) {
        hide();
    } else if (event == GameEvents::PARADE_START_DESIGNER_START) {
        show();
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
                addTo(*_view, letters, i + 1, word->text.size(), 100,
                      {.file = "ui/main_screen/snake_letter_item.json",
                       .animations = {{"idle", "idle_active"}},
                       .strings = {{"SNAKE_LETTER_ACTIVE", letter}, {"SNAKE_LETTER_INACTIVE", letter}},
                       .fonts = {{"SNAKE_LETTER_ACTIVE", "source_code_pro"},
                                 {"SNAKE_LETTER_INACTIVE", "source_code_pro"}},
                       .offsets = {{"SNAKE_LETTER_ACTIVE", {0, -20}}, {"SNAKE_LETTER_INACTIVE", {0, -20}}}}));
            _letters.back()->switchAnimation("idle_inactive", Playing::inLoop);
        }
        title = tr("BOOK_MISSION_LETTER_HUD_TEXT", "Word To Assemble");
        updateWord();
    }
    if (mission.getStars()) {
        const auto container = UIFactory().createUI(starLayout());
        _view->addElement(container);
        _stars = container->getElementById<Rig>("star_rig");
        updateStars();
    }
    if (const auto visits = mission.getVisits()) {
        const auto count = static_cast<std::size_t>(visits->all);
        for (std::size_t i = 1; i <= count; ++i) {
            _buildings.push_back(addTo(*_view, buildings, i, count, 200 - 10 * static_cast<double>(i),
                                       {.file = "ui/main_screen/snake_visit_building_bubble.json",
                                        .animations = {{"idle", "idle_hud_inactive"}},
                                        .strings = {{"VISIT_BUILDING_NUMBER", i}},
                                        .fonts = {{"VISIT_BUILDING_NUMBER", "source_code_pro"}},
                                        .offsets = {{"VISIT_BUILDING_NUMBER", {0, -20}}}}));
        }
        updateBuildings();
        title = tr("BOOK_MISSION_BUILDINGS_HUD_TEXT", "Visit Buildings");
    }
    _title->setString("word_to_assemble", title);
}

void BookMissionHud::hide() {
    _view->hide();
    _letters.clear();
    _buildings.clear();
    for (const char* row : {letters.container, buildings.container}) _view->getElementById(row)->removeAll();
    if (std::exchange(_stars, nullptr)) _view->removeElement(_view->getElementById("star_container"));
    _captured = 0;
    _starsDone.reset();
}

/// A wrong letter takes the last right one back.
void BookMissionHud::updateWord() {
    const auto word = parade().getBookMissionController().getWord();
    if (!word || _letters.empty()) return;
    const auto now = static_cast<std::size_t>(word->captured);
    const std::size_t before = std::exchange(_captured, now);
    const bool isWon = now > before;
    for (std::size_t i = std::min(before, now); i < std::max(before, now); ++i) {
        _letters[i]->switchAnimation(isWon ? "picked_up" : "lost", Playing::once, {},
                                     isWon ? "idle_active" : "idle_inactive");
    }
}

void BookMissionHud::updateStars() {
    const auto stars = parade().getBookMissionController().getStars();
    if (!stars || !_stars || std::exchange(_starsDone, stars->done) == stars->done) return;
    _stars->setString("STARS_COLLECTED_OUT_OF_MAX_NUMBER",
                      std::to_string(stars->done) + "/" + std::to_string(stars->all));
    _stars->switchAnimation("picked_up", Playing::once, {}, "idle");
}

void BookMissionHud::updateBuildings() {
    const auto visits = parade().getBookMissionController().getVisits();
    if (!visits) return;
    const auto next = static_cast<std::size_t>(visits->done);
    if (next > 0 && next <= _buildings.size()) {
        _buildings[next - 1]->switchAnimation("idle_hud_inactive", Playing::inLoop);
        _buildings[next - 1]->setDepth(30);
    }
    if (next < _buildings.size()) {
        _buildings[next]->switchAnimation("idle_hud_active", Playing::inLoop);
        _buildings[next]->setDepth(500);
    }
}

}  // namespace vandrel
