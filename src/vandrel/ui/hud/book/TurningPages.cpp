#include "vandrel/ui/hud/book/TurningPages.h"

#include "quarlo/ui/UIFactory.h"
#include "vandrel/ui/hud/book/bookSize.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr double lyingPriority = 1000;
/// Where the closed magazine comes from, in units.
constexpr double slideFrom = -500;
/// Just before the cover lies down the magazine shows its back.
constexpr double almostOpen = 0.99;

void move(Rig& page, const PaperSheet& sheet) {
    page.hide();
    page.show(sheet.pages());
}

}  // namespace

TurningPages::TurningPages(std::shared_ptr<pelk::Layer> layer, Shaders& shaders, int chapter)
    : _layer(std::move(layer)),
      _shaders(shaders),
      _lying(shaders.lying),
      _spread(std::make_unique<Spread>(chapter)) {
    _spread->right().show(_lying.pages());
}

void TurningPages::lieOpen() {
    _spread->left().show(_lying.pages());
    _lying.show(*_layer, lyingPriority);
}

void TurningPages::slideIn(const std::shared_ptr<Rig>& back, std::function<void()> then) {
    _turn = std::make_unique<Turn>(_shaders);
    PaperSheet& sheet = _turn->sheet;
    _turn->back = back;
    _turn->cover = UIFactory().createUI<Rig>({.id = "magazine_cover",
                                              .position = {center, center},
                                              .method = UI_METHOD,
                                              .rig = rig({.file = "ui/magazine/magazine_cover.json"})});
    _turn->cover->show(sheet.pages());
    _spread->left().show(sheet.pages());
    _shaders.turning.setProgress(0);
    _shaders.turning.showStack(false);
    sheet.show(*_layer, priority);
    back->switchAnimation("idle_cover", Playing::inLoop);

    const pelk::Vec2 way{-unpacker().unpack(UI_METHOD, slideFrom), 0};
    sheet.picture().addLoc(way * -1);
    back->getTransformation().addLoc(way * -1);
    (void)back->getTransformation().moveLoc(way, COVER_SLIDE_TIME, pelk::ease::sharpSmooth);
    sheet.picture()
        .moveLoc(way, COVER_SLIDE_TIME, pelk::ease::sharpSmooth)
        .onStop([this, then = std::move(then)] {
            _lying.show(*_layer, lyingPriority);
            then();
        });
}

void TurningPages::turnTo(int chapter) {
    _turn = std::make_unique<Turn>(_shaders);
    _turn->isForward = chapter > _spread->chapter();
    _turn->progress = _turn->isForward ? 0 : 1;
    _turn->next = std::make_unique<Spread>(chapter);
    move(before().right(), _turn->sheet);
    move(behind().left(), _turn->sheet);
    move(before().left(), _lying);
    move(behind().right(), _lying);
    _shaders.turning.setProgress(_turn->progress);
    _shaders.turning.showStack(true);
    _turn->sheet.show(*_layer, priority);
}

bool TurningPages::update(double seconds) {
    if (!_turn) return false;
    double& progress = _turn->progress;
    const double earlier = progress;
    progress += (_turn->isForward ? seconds : -seconds) / PAGE_TURN_TIME;
    _shaders.turning.setProgress(progress);
    if (_turn->back && earlier < almostOpen && progress >= almostOpen)
        _turn->back->switchAnimation("open_cover", Playing::once, {}, "idle");
    const bool hasEnded = _turn->isForward ? progress >= 1 : progress <= 0;
    if (hasEnded) end();
    return hasEnded;
}

void TurningPages::end() {
    const std::unique_ptr<Turn> turn = std::exchange(_turn, nullptr);
    if (turn->next) _spread = std::move(turn->next);
    move(_spread->left(), _lying);
    move(_spread->right(), _lying);
}

Rig* TurningPages::findPage(const std::string& side, bool moving) const {
    const bool isLeft = side == "left";
    const bool isLeafing = _turn && _turn->next;
    if (!isLeafing && moving) return nullptr;
    const Spread& spread = !isLeafing ? *_spread : isLeft == moving ? behind() : before();
    return &(isLeft ? spread.left() : spread.right());
}

}  // namespace vandrel
