#include "vandrel/start/Splash.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/config/Config.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/UIFactory.h"

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr const char* whoosh = "intro_woosh";
/// When the snail comes, and when it goes.
constexpr double whooshTimes[] = {0.25, 2.8};

}  // namespace

Splash::Splash() {
    const auto view = UIFactory().createUI({.size = renderService().getWindowSize()});
    _view = view;
    const auto picture = std::static_pointer_cast<Rig>(UIFactory().createUI(
        {.id = "loading_screen",
         .position = {center, center},
         .depth = 150,
         .method = "vertical_ui",
         .rig = rig({.file = "loading/splash_screen.json", .animations = {{"idle", "appear"}}})}));
    view->addElement(picture);
    view->show(renderService().getLoadingLayer());
    picture->switchAnimation("idle", pelk::Playing::once, [this] { _isOver = true; });

    const auto sound = config().audio.sounds.find(whoosh);
    if (sound != config().audio.sounds.end()) audioService().loadSound(whoosh, sound->second);
    for (const double time : whooshTimes) {
        _whooshes.push_back(pelk::performAfterDelay(time, [] { audioService().playSound(whoosh); }));
    }
}

Splash::~Splash() { _view->hide(); }

}  // namespace vandrel
