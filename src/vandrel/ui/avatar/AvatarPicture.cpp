#include "vandrel/ui/avatar/AvatarPicture.h"

#include "pelk/Platform.h"
#include "pelk/files/files.h"
#include "pelk/render/Image.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/tools/FileHandler.h"
#include "vandrel/game/player/people/outfit.h"
#include "vandrel/ui/avatar/AvatarFigure.h"
#include "vandrel/ui/hud/HudNeighbours.h"

#include <cmath>
#include <cstddef>
#include <utility>

namespace vandrel {

using namespace quarlo;

/// The part of the figure that a picture shows. `units` and `middle` count from the feet, as the skeleton
/// does.
struct AvatarPicture::Frame {
    pelk::Size pixels, units;
    pelk::Vec2 middle;
    pelk::Color background;
};
const AvatarPicture::Frame AvatarPicture::whole{{128, 256}, {320, 640}, {0, 304}, {0, 0, 0, 0}};
const AvatarPicture::Frame AvatarPicture::face{
    {192, 192}, {340, 340}, {0, 404}, {98 / 255.f, 200 / 255.f, 245 / 255.f, 1}};

namespace {

constexpr const char* pictureFile = "avatar.png";
constexpr const char* method = "default";
constexpr int framesToDraw = 3;

std::string picturePath() { return fileHandler().getFullPath(pictureFile, PathType::cache).value_or(""); }

/// With its room on the device.
std::shared_ptr<FrameBuffer> makeBuffer(pelk::Size pixels, pelk::Color background) {
    auto buffer = std::make_shared<FrameBuffer>(pixels);
    buffer->setOffscreen(true);
    buffer->setPartOfWorld(false);
    buffer->getBuffer()->setClearColor(background);
    buffer->getBuffer()->beginDrawing();
    buffer->getBuffer()->endDrawing();
    return buffer;
}

/// Nobody is on it: the device drew nothing meanwhile, as behind a locked screen.
bool isEmpty(const pelk::Image& picture, pelk::Color background) {
    const float channels[] = {background.r, background.g, background.b, background.a};
    for (std::size_t at = 0; at < picture.pixels.size(); ++at) {
        if (std::abs(static_cast<float>(picture.pixels[at]) - 255 * channels[at % 4]) > 1) return false;
    }
    return true;
}

/// The old picture stays until the new one is whole.
bool replacePicture(const pelk::Image& picture, const std::string& path) {
    const std::string fresh = path + ".new";
    return pelk::files::makeDirectories(FileHandler::getPath(path).value_or(".")) &&
           pelk::writePng(picture, fresh) && pelk::files::rename(fresh, path);
}

}  // namespace

AvatarPicture::AvatarPicture() {
    events().addEventHandler(*this, {MissingFace::name});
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
    start();
}

void AvatarPicture::handleEvent(const Event& event) {
    const auto* missing = event.as<MissingFace>();
    if (!missing || !_awaited.insert(missing->path).second) return;
    _missingFaces.push_back(*missing);
    start();
}

void AvatarPicture::start() {
    if (!_drawing.isRunning()) _drawing = pelk::start(draw());
}

pelk::Task AvatarPicture::draw() {
    while (renderService().isLoading()) co_await pelk::nextFrame();
    // The page with the clothes is large: whoever draws with it before it has come waits for it.
    const TextureData clothes =
        deckService().getTextureData("peeps/avatar/lids/closed.png", Keep::whileUsed, Decode::later);
    while (!clothes.texture->isReady() && !clothes.texture->failed()) co_await pelk::nextFrame();

    while (_isOwed || !_missingFaces.empty()) {
        if (std::exchange(_isOwed, false)) {
            co_await drawOnce(loadAvatar(), whole, picturePath());
        } else {
            const MissingFace missing = std::move(_missingFaces.front());
            _missingFaces.pop_front();
            co_await drawOnce(missing.avatar, face, missing.path);
        }
    }
}

/// It takes a frame to make room for a picture, another one to draw it, and the device must have finished
/// before the pixels are fetched: all at once would be felt.
pelk::Task AvatarPicture::drawOnce(AvatarConfig avatar, const Frame& frame, std::string path) {
    const auto layer = std::make_shared<pelk::Layer>();
    const double scale = unpacker().multiplier(method);
    layer->setViewport(std::make_shared<const pelk::Viewport>(
        pelk::Viewport{frame.pixels, {frame.units.width * scale, frame.units.height * scale}}));
    layer->setLoc(frame.middle * -scale);
    const auto figure = std::make_shared<AvatarFigure>(
        std::move(avatar), AvatarFigure::Options{.method = method, .animation = "idle_freeze"});
    figure->show(layer);
    co_await pelk::nextFrame();
    const auto buffer = makeBuffer(frame.pixels, frame.background);
    co_await pelk::nextFrame();
    buffer->setRenderTable({layer});
    renderService().addFrameBuffer(buffer);
    co_await pelk::nextFrame();
    renderService().removeFrameBuffer(buffer);
    figure->hide();
    for (int i = 0; i < framesToDraw; ++i) co_await pelk::nextFrame();
    pelk::pictureReader().run(
        [path, background = frame.background, picture = buffer->getBuffer()->readPixels()] {
            return !isEmpty(picture, background) && replacePicture(picture, path);
        },
        _whileAlive([this, path](bool isWritten) { tell(path, isWritten); }));
    co_await pelk::nextFrame();
}

pelk::Task AvatarPicture::announce() {
    unpack();
    while (!_unpacked->isReady() && !_unpacked->failed()) co_await pelk::nextFrame();
    events().fire(HudNeighbours::avatarPrerendered);
}

/// Nothing is told of pictures that failed: whoever heard of one would ask for it again and again.
void AvatarPicture::tell(const std::string& path, bool isWritten) {
    if (isWritten) deckService().removeFromCache(path);
    if (path == picturePath()) {
        _announcing.stop();
        if (isWritten) _announcing = pelk::start(announce());
        return;
    }
    _hasNewFaces |= isWritten;
    // Once for all faces, for with each such event the lists of friends are filled anew.
    _awaited.erase(path);
    if (_awaited.empty() && std::exchange(_hasNewFaces, false)) events().fire(FACES_DRAWN);
}

}  // namespace vandrel
