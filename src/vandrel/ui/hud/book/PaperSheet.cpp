#include "vandrel/ui/hud/book/PaperSheet.h"

#include "quarlo/system/RenderService.h"
#include "vandrel/ui/hud/book/bookSize.h"

#include <cmath>
#include <utility>

namespace vandrel {
namespace {

// Both pages, in units of the magazine. They fill the picture, which is shown with room above for the bulge.
constexpr double drawnWidth = 1900, drawnHeight = 1071, drawnMiddle = 61;
constexpr double roomForBulge = 1.09;
/// Rows of the picture for a pixel of the screen: the bent paper moves them by parts of one, and letters
/// stay sharp only where there are more.
constexpr double rowsPerPixel = 2;

}  // namespace

PaperSheet::PaperSheet(std::shared_ptr<pelk::Shader> shader) : _pages(quarlo::renderService().createLayer()) {
    // An even number of columns around the screen's middle, each as wide as a pixel.
    const pelk::Size pages{2 * std::round(bookPixels(drawnWidth) / 2), bookPixels(drawnHeight)};
    const pelk::Size picture{pages.width, std::round(pages.height * rowsPerPixel)};
    const double middle = bookPixels(drawnMiddle), shownHeight = pages.height * roomForBulge;

    _buffer = std::make_shared<quarlo::FrameBuffer>(picture);
    _buffer->setShader(std::move(shader));
    _buffer->setRenderTable({_pages});
    _buffer->setOffscreen(true);
    _buffer->setPartOfWorld(false);
    _buffer->getProp().setScl({1, shownHeight / picture.height});
    _buffer->getProp().setLoc(0, middle + (shownHeight - pages.height) / 2);

    // What stands on a page stands in the same place on the screen.
    _pages->setViewport(
        std::make_shared<const pelk::Viewport>(pelk::Viewport{.pixels = picture, .units = pages}));
    _pages->setScl(bookScale());
    _pages->setLoc(0, -middle);
    quarlo::renderService().addFrameBuffer(_buffer);
}

PaperSheet::~PaperSheet() { quarlo::renderService().removeFrameBuffer(_buffer); }

void PaperSheet::show(pelk::Layer& layer, double priority) {
    picture().setPriority(priority);
    layer.insert(picture());
}

}  // namespace vandrel
