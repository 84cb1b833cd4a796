#include "vandrel/game/base/paintedPictures.h"

#include "pelk/scene/Painter.h"
#include "quarlo/system/DeckService.h"

namespace vandrel {

std::shared_ptr<pelk::QuadDeck> pictureOf(const char* name, pelk::Size size) {
    auto picture = quarlo::deckService().deckForImage(name);
    picture->setRect(pelk::Rect::centered(size));
    return picture;
}

void paint(pelk::Painter& painter, const pelk::Deck& picture, const pelk::Transform& place,
           pelk::Color color) {
    painter.push(place, color);
    picture.draw(painter, 0);
    painter.pop();
}

void paint(pelk::Painter& painter, const pelk::Deck& picture, pelk::Vec2 place, double size,
           pelk::Color color) {
    paint(painter, picture, {size, 0, 0, size, place.x, place.y}, color);
}

}  // namespace vandrel
