#include "quarlo/system/WebPicture.h"

#include "pelk/Platform.h"
#include "pelk/files/digest.h"
#include "pelk/files/files.h"
#include "quarlo/config/Config.h"

#include <span>
#include <string_view>

namespace quarlo {
namespace {

constexpr std::size_t largestPicture = 4u << 20;

}  // namespace

void loadWebPicture(const std::string& url, const std::shared_ptr<pelk::Texture>& texture) {
    const std::string folder = config().getCachePath(), path = folder + pelk::md5(url) + ".jpg";
    if (pelk::files::exists(path)) {
        if (texture->load(path)) return;
        pelk::files::remove(path);
    }
    pelk::files::makeDirectories(folder);

    pelk::platform().http.send(
        {.url = url, .userAgent = "Quarlo Texture Fetcher", .timeLimit = 20, .sizeLimit = largestPicture},
        [path, waiting = std::weak_ptr(texture)](const pelk::HttpResponse& response) {
            const auto picture = waiting.lock();
            if (!picture) return;
            const std::string_view body = response.isOk() ? response.body : std::string_view();
            if (picture->load(std::as_bytes(std::span(body)))) {
                pelk::platform().fileWriter.write(path, response.body, {});
            }
        });
}

}  // namespace quarlo
