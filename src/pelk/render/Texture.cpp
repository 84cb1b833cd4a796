#include "pelk/render/Texture.h"

#include "pelk/base/GameThread.h"
#include "pelk/base/Log.h"
#include "pelk/base/guard.h"
#include "pelk/files/FileWorker.h"
#include "pelk/files/files.h"
#include "pelk/render/SideContext.h"
#include "pelk/time/Clock.h"

#include <algorithm>
#include <utility>

namespace pelk {
namespace {

std::shared_ptr<Texture> fallback;

/// What every texture without a picture shows.
Texture& fallbackTexture() {
    static Texture transparent;
    if (fallback && fallback->isReady()) return *fallback;
    if (!transparent.isReady()) transparent.set({1, 1, {0, 0, 0, 0}});
    return transparent;
}

std::optional<Image> decodeFile(const std::string& path) {
    const std::optional<std::string> content = files::read(path);
    if (!content) return std::nullopt;
    std::optional<Image> image = decodeImage(std::as_bytes(std::span(*content)));
    if (!image) logLine(Severity::warning, "pelk.Texture", "No picture, or a damaged one: " + path);
    return image;
}

/// Whether it takes milliseconds to send it to the device.
bool isLarge(const Image& image) { return image.pixels.size() > std::size_t{1} << 20; }

/// One large picture a frame, where only the game's thread can send them.
bool takeTurn() {
    static double lastTurn = -1;
    const double now = clock().deviceTime();
    return std::exchange(lastTurn, now) != now;
}

}  // namespace

/// A picture on its way from another thread.
struct Arrival {
    std::optional<Image> image;
    std::unique_ptr<GpuTexture> sent;

    void read(const std::string& path) {
        image = decodeFile(path);
        if (!image) return;
        const bool isSent = sideContext::use([this] {
            sent = std::make_unique<GpuTexture>();
            sent->make(image->width, image->height, GpuTexture::Format::rgba, image->pixels.data());
        });
        if (isSent) std::vector<std::uint8_t>().swap(image->pixels);
    }
};

struct Texture::State {
    enum class Picture { none, loading, ready, failed };

    Picture picture = Picture::none;
    int width = 0, height = 0;
    GpuTexture::Format format = GpuTexture::Format::rgba;
    // Pixels that came from a file are dropped once they are uploaded: the file gives them again.
    std::vector<std::uint8_t> pixels;
    std::string path;
    std::vector<std::byte> file;

    std::unique_ptr<GpuTexture> gpu = std::make_unique<GpuTexture>();
    Filter minFilter = Filter::linear, maxFilter = Filter::linear;
    Wrap wrap = Wrap::clamp;
    bool samplingChanged = false;
    int changedFrom = 0, changedTo = 0;  // rows

    bool take(std::optional<Image> image) {
        gpu->release();
        format = GpuTexture::Format::rgba;
        picture = image ? Picture::ready : Picture::failed;
        if (!image) return false;
        width = image->width;
        height = image->height;
        pixels = std::move(image->pixels);
        return true;
    }

    void forgetSource() {
        path.clear();
        file.clear();
    }

    /// It is uploaded at once: pictures that arrive one by one would else hold up the first frame that shows
    /// them all.
    static void arrive(const std::weak_ptr<State>& waiting, const std::string& path,
                       const std::shared_ptr<Arrival>& arrival) {
        if (arrival->image && isLarge(*arrival->image) && !takeTurn()) {
            return gameThread().post([=] { arrive(waiting, path, arrival); });
        }
        std::unique_ptr<GpuTexture> sent =
            std::move(arrival->sent);  // unwanted, it has to end on this thread
        const std::shared_ptr<State> state = waiting.lock();
        // Another picture may have been set meanwhile.
        const bool isAwaited = state && state->picture == Picture::loading && state->path == path;
        if (!isAwaited || !state->take(std::move(arrival->image))) return;
        if (sent && sent->exists()) {
            state->gpu = std::move(sent);
            state->gpu->setSampling(state->minFilter, state->maxFilter, state->wrap);
        }
        if (graphicsContext() != 0) state->upload();
    }

    void upload() {
        if (!gpu->exists()) {
            if (pixels.empty() && !take(path.empty() ? decodeImage(file) : decodeFile(path))) return;
            gpu->make(width, height, format, pixels.data());
            gpu->setSampling(minFilter, maxFilter, wrap);
        } else if (changedFrom < changedTo) {
            gpu->updateRows(changedFrom, changedTo - changedFrom, pixels.data());
        }
        if (samplingChanged) gpu->setSampling(minFilter, maxFilter, wrap);
        samplingChanged = false;
        changedFrom = changedTo = 0;
        if (!path.empty() || !file.empty()) std::vector<std::uint8_t>().swap(pixels);
    }
};

Texture::Texture() : _state(std::make_shared<State>()) {}

bool Texture::load(const std::string& path) {
    _state->forgetSource();
    _state->path = path;
    return _state->take(decodeFile(path));
}

bool Texture::load(std::span<const std::byte> file) {
    _state->forgetSource();
    _state->file.assign(file.begin(), file.end());
    if (_state->take(decodeImage(file))) return true;
    logLine(Severity::warning, "pelk.Texture", "No picture, or a damaged one, in memory");
    return false;
}

void Texture::loadLater(std::string path) {
    _state->forgetSource();
    _state->path = path;
    _state->picture = State::Picture::loading;
    const auto arrival = std::make_shared<Arrival>();
    pictureReader().run(
        [arrival, path] {
            arrival->read(path);
            return arrival->image.has_value();
        },
        [arrival, path, waiting = std::weak_ptr(_state)](bool) { State::arrive(waiting, path, arrival); });
}

void Texture::finishLoading() {
    if (_state->picture == State::Picture::loading) _state->take(decodeFile(_state->path));
}

void Texture::set(Image image) {
    const auto pixels = static_cast<std::size_t>(image.width) * static_cast<std::size_t>(image.height);
    if (!expect(image.pixels.size() == pixels * 4, "a picture needs four bytes a pixel")) return;
    _state->forgetSource();
    _state->take(std::move(image));
}

void Texture::setMask(int width, int height) {
    set({});
    _state->width = width;
    _state->height = height;
    _state->format = GpuTexture::Format::mask;
    _state->pixels.assign(static_cast<std::size_t>(width) * static_cast<std::size_t>(height), 0);
}

void Texture::update(int x, int y, int width, int height, std::span<const std::uint8_t> opacity) {
    State& state = *_state;
    const bool isInside = x >= 0 && y >= 0 && x + width <= state.width && y + height <= state.height;
    if (!expect(isInside && state.format == GpuTexture::Format::mask, "no such part of a mask")) return;
    for (int row = 0; row < height; ++row) {
        std::copy_n(opacity.begin() + static_cast<std::ptrdiff_t>(row) * width, width,
                    state.pixels.begin() + static_cast<std::ptrdiff_t>(y + row) * state.width + x);
    }
    const bool isFirst = state.changedFrom == state.changedTo;
    state.changedFrom = isFirst ? y : std::min(state.changedFrom, y);
    state.changedTo = isFirst ? y + height : std::max(state.changedTo, y + height);
}

bool Texture::isReady() const { return _state->picture == State::Picture::ready; }

bool Texture::isAwaited() const { return _state->picture == State::Picture::loading; }

bool Texture::failed() const { return _state->picture == State::Picture::failed; }

void Texture::setFilter(Filter minFilter, Filter maxFilter) {
    _state->samplingChanged |= _state->minFilter != minFilter || _state->maxFilter != maxFilter;
    _state->minFilter = minFilter;
    _state->maxFilter = maxFilter;
}

void Texture::setWrap(Wrap wrap) {
    _state->samplingChanged |= _state->wrap != wrap;
    _state->wrap = wrap;
}

void Texture::upload() {
    if (isReady() && graphicsContext() != 0) _state->upload();
}

void Texture::bind(int unit) {
    upload();
    if (_state->gpu->exists()) {
        _state->gpu->bind(unit);
    } else {
        fallbackTexture().bind(unit);
    }
}

Size Texture::size() const {
    if (!isReady()) return fallbackTexture().size();
    return {static_cast<double>(_state->width), static_cast<double>(_state->height)};
}

void Texture::setFallback(std::shared_ptr<Texture> texture) { fallback = std::move(texture); }

void MultiTexture::set(std::size_t unit, std::shared_ptr<TextureSource> texture) {
    _textures.at(unit) = std::move(texture);
}

void MultiTexture::bind(int unit) {
    const bool isWhole =
        std::ranges::none_of(_textures, [](const auto& texture) { return texture && texture->isAwaited(); });
    for (const std::shared_ptr<TextureSource>& texture : _textures) {
        if (texture && isWhole) {
            texture->bind(unit);
        } else {
            fallbackTexture().bind(unit);
        }
        ++unit;
    }
}

Size MultiTexture::size() const {
    return _textures.empty() || !_textures[0] ? fallbackTexture().size() : _textures[0]->size();
}

}  // namespace pelk
