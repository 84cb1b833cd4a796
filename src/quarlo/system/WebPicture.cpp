#include "quarlo/system/WebPicture.h"

#include "pelk/Platform.h"
#include "pelk/files/digest.h"
#include "pelk/files/files.h"
#include "quarlo/tools/FileHandler.h"

#include <span>

namespace quarlo {
namespace {

constexpr std::size_t largestPicture = 4u << 20;

}  // namespace

void loadWebPicture(const std::string& url, const std::shared_ptr<pelk::Texture>& texture) {
    const std::string path = fileHandler().getFullPath(pelk::md5(url) + ".jpg", PathType::cache).value_or("");
    if (pelk::files::exists(path) && texture->load(path)) return;

    pelk::platform().http.send(
        {.url = url, .userAgent = "Quarlo Texture Fetcher", .timeLimit = 20, .sizeLimit = largestPicture},
        [path, waiting = std::weak_ptr(texture)](const pelk::HttpResponse& response) {
            const auto picture = waiting.lock();
            if (!picture || !response.isOk()) return;
            if (picture->load(std::as_bytes(std::span(response.body)))) {
                pelk::platform().fileWriter.write(path, response.body, {});
            }
        });
}

}  // namespace quarlo
