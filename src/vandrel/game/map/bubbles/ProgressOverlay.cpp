#include "vandrel/game/map/bubbles/ProgressOverlay.h"

namespace vandrel {
namespace {

quarlo::DrawableDescription describe(const ProgressOverlay::Look& look) {
    constexpr pelk::Size background{290, 98}, icon{97, 97};
    constexpr double iconX = -130;
    quarlo::DrawableDescription result{
        .layers = {{.id = "background",
                    .offset = {0, look.backgroundHeight},
                    .kind = quarlo::ImageLayer{.texture = look.background, .size = background, .pivot = {}}},
                   {.id = "filler",
                    .offset = {0, look.fillerHeight},
                    .priority = 1,
                    .kind = quarlo::ImageLayer{
                        .texture = look.filler, .size = ProgressOverlay::FILLER_SIZE, .pivot = {}}}}};
    if (look.icon) {
        result.layers.push_back(
            {.id = "icon",
             .offset = {iconX, look.backgroundHeight},
             .priority = 2,
             .kind = quarlo::ImageLayer{.texture = look.icon, .size = icon, .pivot = {}}});
    }
    return result;
}

}  // namespace

ProgressOverlay::ProgressOverlay(std::shared_ptr<pelk::Layer> layer, const Look& look)
    : GameObject(std::move(layer)), _fillerHeight(look.fillerHeight) {
    loadConfig(look.id, describe(look));
    _filled->setParent(&getProp());
    findLayer("filler")->image()->setScissorRect(_filled);
    ProgressOverlay::setProgress(0);
}

void ProgressOverlay::setProgress(double progress) {
    _progress = progress;
    const auto [width, height] = FILLER_SIZE;
    _filled->setRect(
        {-width / 2, _fillerHeight - height / 2, -width / 2 + width * progress, _fillerHeight + height / 2});
}

}  // namespace vandrel
