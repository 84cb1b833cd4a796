#include "vandrel/ui/hud/book/PaperSheet.h"

#include "quarlo/system/RenderService.h"
#include "vandrel/ui/hud/book/bookSize.h"

#include <cmath>
#include <utility>

namespace vandrel {
namespace {

// In units of the magazine. The picture is shown a little higher than the pages, which bulge upwards.
constexpr double kWidth = 1900, kHeight = 1305.6, kMiddle = 100;
constexpr double kRoomForBulge = 1.09;
/// Rows of the picture for a pixel of the screen: the bent paper moves them by parts of one, and letters
/// stay sharp only where there are more.
constexpr double kRowsPerPixel = 2;

}  // namespace

PaperSheet::PaperSheet(std::shared_ptr<pelk::Shader> shader) : _pages(quarlo::renderService().createLayer()) {
    // An even number of columns around the screen's middle, each as wide as a pixel.
    const pelk::Size shown{2 * std::round(bookPixels(kWidth) / 2), bookPixels(kHeight)};
    const double pagesHeight = shown.height / kRoomForBulge;
    const pelk::Size picture{shown.width, std::round(pagesHeight * kRowsPerPixel)};

    _buffer = std::make_shared<quarlo::FrameBuffer>(picture);
    _buffer->setShader(std::move(shader));
    _buffer->setRenderTable({_pages});
    _buffer->setOffscreen(true);
    _buffer->getProp().setScl({1, shown.height / picture.height});
    _buffer->getProp().setLoc(0, bookPixels(kMiddle));

    // So that a page stands in the picture where it is seen on the screen.
    const double bottom = bookPixels(kMiddle) - shown.height / 2;
    _pages->setViewport(std::make_shared<const pelk::Viewport>(
        pelk::Viewport{.pixels = picture, .units = {shown.width, pagesHeight}}));
    _pages->setScl(bookScale());
    _pages->setLoc(0, -(bottom + pagesHeight / 2));
    quarlo::renderService().addFrameBuffer(_buffer);
}

PaperSheet::~PaperSheet() { quarlo::renderService().removeFrameBuffer(_buffer); }

void PaperSheet::show(pelk::Layer& layer, double priority) {
    picture().setPriority(priority);
    layer.insert(picture());
}

}  // namespace vandrel
