/*
 * Fills a texture from the web and caches the file under the MD5 of its address. `loadWebPicture`
 * tries the cached file first and turns to `fetch` when there is none or it can't be decoded;
 * `fetch` decodes the answer and writes it to the cache only if that worked. The callbacks hold
 * the texture weakly, so a load doesn't keep alive one that nobody uses any more.
 */
#include "quarlo/system/WebPicture.h"

#include "pelk/Platform.h"
#include "pelk/files/digest.h"
#include "pelk/files/files.h"
#include "pelk/render/strangersImage.h"
#include "quarlo/config/Config.h"

#include <functional>
#include <optional>
#include <span>

namespace quarlo {
namespace {

// 4 * 1,048,576 = 4,194,304 bytes.
constexpr std::size_t largestFile = 4u << 20;
// Portraits are shown small.
constexpr int largestSide = 1024;

/// Unpacks the picture of a file off the game thread; `done` hears whether there is one.
void unpackInto(const std::weak_ptr<pelk::Texture>& texture,
                std::function<std::optional<std::string>()> readFile, std::function<void(bool)> done) {
    // Shared by both callbacks: the first fills it, the second moves the picture out.
    const auto image = std::make_shared<std::optional<pelk::Image>>();
    pelk::platform().pictureReader.run(
        [readFile = std::move(readFile), image] {
            const std::optional<std::string> file = readFile();
            if (file) *image = pelk::decodeStrangersImage(std::as_bytes(std::span(*file)), largestSide);
            return image->has_value();
        },
        [texture, image, done = std::move(done)](bool isPicture) {
            const auto shown = texture.lock();
            // `done` isn't called then, so a download for a texture that is gone isn't cached
            // either.
            if (!shown) return;
            if (isPicture) shown->set(std::move(**image));
            done(isPicture);
        });
}

void fetch(const std::string& url, const std::string& path, const std::weak_ptr<pelk::Texture>& texture) {
    pelk::platform().http.send(
        {.url = url, .userAgent = "Quarlo Texture Fetcher", .timeLimit = 20, .sizeLimit = largestFile},
        [path, texture](const pelk::HttpResponse& response) {
            // A failed request becomes an empty file, so it ends the same way as an answer that is
            // no picture.
            const std::string file = response.isOk() ? response.body : "";
            unpackInto(
                texture, [file] { return file; },
                [path, texture, file](bool isPicture) {
                    if (isPicture) {
                        pelk::platform().fileWriter.write(path, file, {});
                    } else if (const auto missing = texture.lock()) {
                        static_cast<void>(missing->load(std::span<const std::byte>()));
                    }
                });
        });
}

}  // namespace

void loadWebPicture(const std::string& url, const std::shared_ptr<pelk::Texture>& texture) {
    const std::string folder = config().getCachePath(), path = folder + pelk::toMD5(url) + ".jpg";
    pelk::files::makeDirectories(folder);
    const std::weak_ptr<pelk::Texture> waiting = texture;
    if (!pelk::files::exists(path)) {
        fetch(url, path, waiting);
        return;
    }
    unpackInto(
        waiting, [path] { return pelk::files::read(path); },
        [url, path, waiting](bool isPicture) {
            if (isPicture) return;
            pelk::files::remove(path);
            // `fetch` doesn't come back to the cached file, so a broken one leads to one request,
            // not a loop.
            fetch(url, path, waiting);
        });
}

}  // namespace quarlo
