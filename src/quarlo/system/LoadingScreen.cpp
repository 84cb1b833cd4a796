/*
 * Fills a layer with a background and, if asked, a spinner that a GameLoop turns. Both pictures
 * are decoded at once, because their sizes and places are worked out right here. The background's
 * scale also sets that of the spinner.
 */
#include "quarlo/system/LoadingScreen.h"

#include "quarlo/system/DeckService.h"

#include <algorithm>

namespace quarlo {

LoadingScreen::LoadingScreen(std::shared_ptr<pelk::Layer> layer, pelk::Size window,
                             const std::string& texture, const std::optional<Spinner>& spinner)
    : _layer(std::move(layer)) {
    // Nothing else is on the screen.
    const auto deck = deckService().deckForImage(texture, {.keep = Keep::forever, .decode = Decode::now});
    const pelk::Size picture = deck->realSize;
    // A missing picture has no size: then nothing is covered, and the spinner keeps its own.
    const double cover = picture.width > 0 && picture.height > 0
                             ? std::max(window.width / picture.width, window.height / picture.height)
                             : 1;
    // The larger ratio wins: a picture of 800 by 600 in a window of 1200 by 600 grows by 1.5 to
    // 1200 by 900.
    deck->setRect(pelk::Rect::centered({picture.width * cover, picture.height * cover}));
    _background.setDeck(deck);
    _layer->insert(_background);
    if (!spinner) return;

    const auto spinnerDeck =
        deckService().deckForImage(spinner->texture, {.keep = Keep::forever, .decode = Decode::now});
    // Shown 1200 wide, a background described as 600 wide doubles the spinner and its offset.
    const double scale = picture.width > 0 ? cover * picture.width / spinner->backgroundWidth : 1;
    const auto [width, height] = spinner->size;
    spinnerDeck->setRect(pelk::Rect::centered({width * scale, height * scale}));
    _spinner.setDeck(spinnerDeck);
    _spinner.setLoc(spinner->offset * scale);
    _spinner.setPriority(100);
    _layer->insert(_spinner);
    // The step is copied, as the spinner argument may be gone by the next frame.
    _turning =
        GameLoop([this, step = spinner->rotation](double) { _spinner.setRot(_spinner.getRot() + step); });
}

}  // namespace quarlo
