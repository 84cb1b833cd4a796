#include "vandrel/ui/hud/clubs/ClubStep.h"

#include "vandrel/ui/base/pressable.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr double panelDepth = 200;

std::vector<UIDescription> stepLayout(RigSettings panel, const std::string& next,
                                      std::vector<UIDescription> others) {
    panel.animations = {{"idle", "idle"}};
    panel.propagateTouch = false;
    panel.highlighting.insert(panel.highlighting.end(), {closeButton(), pressable(next)});
    others.insert(others.begin(), {.id = "main_list",
                                   .position = {center, center},
                                   .depth = panelDepth,
                                   .method = popupMethod,
                                   .rig = rig(std::move(panel))});
    return others;
}

}  // namespace

ClubStep::ClubStep(Look look)
    : Screen({.name = look.name,
              .stack = Stack::windows,
              .backdrop = Backdrop::big,
              .openSound = "",
              .closeSound = "",
              .children = stepLayout(std::move(look.panel), look.next, std::move(look.others))}),
      _keyboard(view(), ScreenKeyboard::TapBeside::onlyCloses, panelDepth - 1) {
    onTap(look.next, [this] { goOn(); });
}

void ClubStep::hide() {
    _keyboard.stop();
    Screen::hide();
}

void ClubStep::goOn() {
    const auto keptAlive = shared_from_this();
    _keyboard.stop();
    if (!isComplete() || !isPossible()) return;
    hide();
    if (onNext) onNext();
}

}  // namespace vandrel
