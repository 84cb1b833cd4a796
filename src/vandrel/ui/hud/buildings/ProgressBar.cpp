#include "vandrel/ui/hud/buildings/ProgressBar.h"

#include "quarlo/ui/UIFactory.h"

namespace vandrel {
namespace {

using namespace quarlo;

UIDescription barLayout(const LocalizedString& text, const ProgressBar::Place& place) {
    const auto bar = [&](const char* skin, double above, const LocalizedString& label) {
        return UIDescription{.id = "bar",
                             .depth = place.depth + above,
                             .offset = place.offset,
                             .method = place.method,
                             .rig = rig({.file = "ui/general/progressbar/progress_bar.json",
                                         .skin = skin,
                                         .animations = {{"idle", "fill"}},
                                         .strings = {{"PROGRESSBAR_TEXT", label}}})};
    };
    return {.position = {Anchor::center, Anchor::center},
            .children = {{.id = "bg",
                          .depth = place.depth,
                          .offset = place.offset,
                          .method = place.method,
                          .rig = rig({.file = "ui/general/progressbar/progress_bar_bg.json",
                                      .animations = {{"idle", "animation"}}})},
                         bar("yellow", 100, ""),
                         bar("green", 200, text)}};
}

}  // namespace

ProgressBar::ProgressBar(const LocalizedString& text, const Place& place)
    : _view(UIFactory().createUI(barLayout(text, place))) {}

void ProgressBar::setProgress(Colors color, double part) {
    constexpr double seconds = 1.5;
    constexpr std::size_t background = 1;
    const auto& bar = _view->getElements().at(background + static_cast<std::size_t>(color));
    fillWhenShown(static_cast<Rig&>(*bar), part, seconds, pelk::ease::quintOut);
}

void fillWhenShown(Rig& bar, double part, double seconds, pelk::Easing easing) {
    constexpr double wholeBar = 10;
    bar.addStateCallback(Rig::StateType::show, [part, seconds, easing](SkeletonObject& skeleton) {
        // Looping, the end of the animation is its beginning: a full bar would show as an empty one.
        skeleton.switchAnimation("idle", pelk::Playing::once);
        skeleton.setForceTime(0);
        skeleton.animateToTime(part * wholeBar, seconds, easing);
    });
}

}  // namespace vandrel
