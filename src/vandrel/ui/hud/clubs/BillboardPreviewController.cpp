#include "vandrel/ui/hud/clubs/BillboardPreviewController.h"

#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/map/structures/Billboard.h"
#include "vandrel/ui/base/Screen.h"

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr double depth = 5000;

struct Part {
    const char *id, *file;
    double above;
    std::map<std::string, std::string> animations;
};
const Part board{
    "previewImage", "billboards.json", 0, {{"idle", "preview_idle"}, {"5", "preview_idle_billboard_05"}}};
const Part overlay{"previewImageOverlay",
                   "billboards_overlay.json",
                   200,
                   {{"idle", "preview_idle_billboard_03"}, {"4", "preview_idle_billboard_04"}}};

UIDescription pictureOf(const Part& part, pelk::Vec2 place, double scale) {
    return {.id = part.id,
            .position = {center, center},
            .depth = depth + part.above,
            .offset = place,
            .method = popupMethod,
            .rig = rig({.file = std::string("buildings/decor/billboards/") + part.file,
                        .scale = scale,
                        .skin = "billboard_03",
                        .animations = part.animations})};
}

/// The words' path along the board, in the units of the layer, as their speed is.
RunningText::Face faceAt(const BillboardPreviewController::Place& place) {
    const double unit = unpacker().multiplier(popupMethod);
    const pelk::Vec2 board = place.board * unit;
    const double scale = place.scale * unit;
    return {
        .slant = -0.65,
        .start = place.words * unit,
        .end = -100,
        .visible = {board.x - 90 * scale, board.y - 150 * scale, board.x + 82 * scale, board.y + 250 * scale},
        .textScale = 1.5 * unit,
        .restart = place.restart * unit};
}

}  // namespace

BillboardPreviewController::BillboardPreviewController(UIElement& popup, const Place& place)
    : _popup(popup), _place(place) {}

void BillboardPreviewController::createPreview() {
    if (_board) return;
    _board = UIFactory().createUI<Rig>(pictureOf(board, _place.board, _place.scale));
    _overlay = UIFactory().createUI<Rig>(pictureOf(overlay, _place.board, _place.scale));
    _frame.setParent(&_board->getTransformation());
    _board->addStateCallback(Rig::StateType::show, [this](SkeletonObject&) { begin(); });
    _popup.addElement(_overlay);
    _popup.addElement(_board);
}

void BillboardPreviewController::show() {
    _isWanted = true;
    if (_board && _board->isShowing()) begin();
}

void BillboardPreviewController::hide() {
    _isWanted = false;
    _running.stop();
    _text.reset();
    if (_board) _board->getTransformation().setVisible(false);
}

void BillboardPreviewController::begin() {
    if (!_isWanted) return;
    _text = std::make_unique<RunningText>(faceAt(_place), _frame, *_board->getLayer());
    _text->setPriority(_overlay->getDepth() + 100);
    _board->getTransformation().setVisible(true);
    refreshPreview(_style);
    _running = GameLoop([this](double seconds) { run(seconds); });
}

void BillboardPreviewController::run(double seconds) {
    if (_board->isShowing()) return _text->run(seconds);
    _running.stop();
    _text.reset();
}

void BillboardPreviewController::refreshPreview(const BillboardStyle& style) {
    _style = style;
    if (!_text) return;
    _text->write(style);
    _board->setSkin(billboardSkin(style.styleIndex));
    _board->switchAnimation(style.styleIndex == 5 ? "5" : "idle", Playing::inLoop);
    const bool hasLight = style.styleIndex == 3 || style.styleIndex == 4;
    _overlay->getTransformation().setVisible(hasLight);
    if (!hasLight || !_overlay->isShowing()) return;
    _overlay->setSkin(billboardSkin(style.styleIndex));
    _overlay->switchAnimation(style.styleIndex == 4 ? "4" : "idle", Playing::inLoop);
}

}  // namespace vandrel
