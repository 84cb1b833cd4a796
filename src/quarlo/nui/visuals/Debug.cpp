/*
 * Draws the frame and the label of a panel for debugging. The constructor only prepares the two
 * props: updateLayout() ties them to the panel's node, and show() and hide() put them into a layer
 * and take them out. The label hangs on the frame, so it follows when that is moved.
 */
#include "quarlo/nui/visuals/Debug.h"

#include "quarlo/config/Config.h"
#include "quarlo/nui/panels/Panel.h"
#include "quarlo/system/FontFactory.h"
#include "quarlo/system/ImageProp.h"

namespace quarlo::nui {
namespace {

constexpr pelk::Color halfWhite{0.5f, 0.5f, 0.5f, 0.5f}, halfBlack{0, 0, 0, 0.5f};

}  // namespace

Debug::Debug(const std::string& text, pelk::Color color)
    : _visual(PropFactory::imageObject(nullptr, {.textures = {"debug.png"}, .color = color})) {
    const std::string& font = config().fonts["quarlo"];
    _text.setFont(fontFactory().getFont(font, FONT_SIZE));
    _text.setTextSize(FONT_SIZE);
    _text.setupShadow(fontFactory().getFont(font, FONT_SIZE, 1), halfBlack);
    _text.setColor(halfWhite);
    _text.setYFlip(true);
    _text.setParent(_visual.get());
    _text.setString(text);
}

void Debug::show(const std::shared_ptr<pelk::Layer>& layer) {
    layer->insert(*_visual);
    layer->insert(_text);
}

void Debug::hide(const std::shared_ptr<pelk::Layer>& layer) {
    layer->remove(_text);
    layer->remove(*_visual);
}

// Size, priority and the presence of children are read only here, so a change to any of them shows
// after the next call.
void Debug::updateLayout(Panel& panel, pelk::Vec2 place) {
    const pelk::Rect rect = pelk::Rect::centered(panel.getSize());
    _visual->setParent(&panel.getNode());
    _visual->setLoc(place);
    _visual->setPriority(panel.getPriority());
    // The cast is not checked; it relies on the deck made in the constructor being a QuadDeck.
    std::static_pointer_cast<pelk::QuadDeck>(_visual->getDeck())->setRect(rect);

    _text.setRect(rect);
    // One above the frame, so that the frame does not cover the text.
    _text.setPriority(panel.getPriority() + 1);
    // Children mostly stand in the middle, so the name makes room for them.
    const bool isFull = !panel.getChildren().empty();
    _text.setAlignment(isFull ? pelk::HAlign::left : pelk::HAlign::center,
                       isFull ? pelk::VAlign::top : pelk::VAlign::center);
}

void Debug::updateClipping(const std::shared_ptr<pelk::ScissorRect>& rect) {
    _visual->setScissorRect(rect);
    _text.setScissorRect(rect);
}

}  // namespace quarlo::nui
