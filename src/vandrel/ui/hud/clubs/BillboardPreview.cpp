#include "vandrel/ui/hud/clubs/BillboardPreview.h"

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

/// The running words' path on the board, from its foot.
constexpr RunningText::Face face{.slant = -0.65,
                                 .start = {100, 50 - 0.65 * 100},
                                 .end = -100,
                                 .visible = {-90, -150, 82, 250},
                                 .textScale = 1.5};
/// The words have been running for so long when the board appears, so that some can be read at once.
constexpr double firstSeconds = 2.5;

}  // namespace

BillboardPreview::BillboardPreview(UIElement& screen, pelk::Vec2 place, double scale)
    : _board(UIFactory().createUI<Rig>(pictureOf(board, place, scale))),
      _overlay(UIFactory().createUI<Rig>(pictureOf(overlay, place, scale))) {
    screen.addElement(_overlay);
    screen.addElement(_board);
    _frame.setParent(&_board->getTransformation());
    _frame.setLoc(unpacker().unpack(popupMethod, place));
    _frame.setScl(unpacker().unpack(popupMethod, scale));
    _board->addStateCallback(Rig::State::show, [this](SkeletonObject&) { show(); });
}

void BillboardPreview::show() {
    _text = std::make_unique<RunningText>(face, _frame, *_board->getLayer());
    _text->setPriority(_board->getDepth() + 100);
    refresh(_style);
    _text->run(firstSeconds);
    _running = GameLoop([this](double seconds) { run(seconds); });
}

void BillboardPreview::run(double seconds) {
    if (_board->isShowing()) return _text->run(seconds);
    _running.stop();
    _text.reset();
}

void BillboardPreview::refresh(const BillboardStyle& style) {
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
