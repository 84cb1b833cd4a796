#include "vandrel/ui/avatar/AvatarPicture.h"

#include "pelk/Platform.h"
#include "pelk/files/files.h"
#include "pelk/render/Image.h"
#include "quarlo/events/Events.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/tools/FileHandler.h"
#include "vandrel/game/player/people/outfit.h"
#include "vandrel/ui/avatar/AvatarFigure.h"
#include "vandrel/ui/hud/HudNeighbours.h"

#include <algorithm>
#include <utility>

namespace vandrel {

using namespace quarlo;

namespace {

constexpr pelk::Size pixels{128, 256};
/// The part of the figure that the picture shows. `units` and `middle` count from the feet, as the skeleton
/// does.
constexpr pelk::Size units{320, 640};
constexpr pelk::Vec2 middle{0, 304};

constexpr const char* pictureFile = "avatar.png";
constexpr const char* method = "default";
constexpr int framesToDraw = 3;

std::string picturePath() { return fileHandler().getFullPath(pictureFile, PathType::cache).value_or(""); }

/// With its room on the device.
std::shared_ptr<FrameBuffer> makeBuffer() {
    auto buffer = std::make_shared<FrameBuffer>(pixels);
    buffer->setOffscreen(true);
    buffer->setPartOfWorld(false);
    buffer->getBuffer()->setClearColor(pelk::Color{0, 0, 0, 0});
    buffer->getBuffer()->beginDrawing();
    buffer->getBuffer()->endDrawing();
    return buffer;
}

/// Nobody is on it: the device drew nothing meanwhile, as behind a locked screen.
bool isEmpty(const pelk::Image& picture) {
    return std::ranges::all_of(picture.pixels, [](auto channel) { return channel <= 1; });
}

/// The old picture stays until the new one is whole.
bool replacePicture(const pelk::Image& picture, const std::string& path) {
    const std::string fresh = path + ".new";
    return pelk::files::makeDirectories(FileHandler::getPath(path).value_or(".")) &&
           pelk::writePng(picture, fresh) && pelk::files::rename(fresh, path);
}

}  // namespace

AvatarPicture::AvatarPicture() {
    if (fileHandler().fileExists(pictureFile, PathType::cache)) unpack();
}

AvatarPicture::~AvatarPicture() {
    _drawing.stop();
    _announcing.stop();
}

void AvatarPicture::unpack() {
    _unpacked = deckService().getTextureData(picturePath(), Keep::whileUsed, Decode::later).texture;
}

std::string AvatarPicture::getAvatarImagePath() {
    if (fileHandler().fileExists(pictureFile, PathType::cache)) return picturePath();
    prerenderStaticCharacter();
    return "";
}

void AvatarPicture::prerenderStaticCharacter() {
    _isOwed = true;
    if (!_drawing.isRunning()) _drawing = pelk::start(draw());
}

pelk::Task AvatarPicture::draw() {
    while (renderService().isLoading()) co_await pelk::nextFrame();
    // The page with the clothes is large: whoever draws with it before it has come waits for it.
    const TextureData clothes =
        deckService().getTextureData("peeps/avatar/lids/closed.png", Keep::whileUsed, Decode::later);
    while (!clothes.texture->isReady() && !clothes.texture->failed()) co_await pelk::nextFrame();
    while (std::exchange(_isOwed, false)) co_await drawOnce();
}

/// It takes a frame to make room for the picture, another one to draw it, and the device must have finished
/// before the pixels are fetched: all at once would be felt.
pelk::Task AvatarPicture::drawOnce() {
    const auto layer = std::make_shared<pelk::Layer>();
    const double scale = unpacker().multiplier(method);
    layer->setViewport(std::make_shared<const pelk::Viewport>(
        pelk::Viewport{pixels, {units.width * scale, units.height * scale}}));
    layer->setLoc(middle * -scale);
    const auto figure = std::make_shared<AvatarFigure>(
        loadAvatar(), AvatarFigure::Options{.method = method, .animation = "idle_freeze"});
    figure->show(layer);
    co_await pelk::nextFrame();
    const auto buffer = makeBuffer();
    co_await pelk::nextFrame();
    buffer->setRenderTable({layer});
    renderService().addFrameBuffer(buffer);
    co_await pelk::nextFrame();
    renderService().removeFrameBuffer(buffer);
    figure->hide();
    for (int i = 0; i < framesToDraw; ++i) co_await pelk::nextFrame();
    pelk::platform().fileWriter.run(
        [path = picturePath(), picture = buffer->getBuffer()->readPixels()] {
            return !isEmpty(picture) && replacePicture(picture, path);
        },
        _whileAlive([this](bool isWritten) { tell(isWritten); }));
    co_await pelk::nextFrame();
}

pelk::Task AvatarPicture::announce() {
    unpack();
    while (!_unpacked->isReady() && !_unpacked->failed()) co_await pelk::nextFrame();
    events().fire(HudNeighbours::avatarPrerendered);
}

/// Nothing is told of a picture that failed: whoever heard of it would ask for it again and again.
void AvatarPicture::tell(bool isWritten) {
    _announcing.stop();
    if (!isWritten) return;
    deckService().removeFromCache(picturePath());
    _announcing = pelk::start(announce());
}

}  // namespace vandrel
