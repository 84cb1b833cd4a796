#include "pelk/net/url.h"

#include <curl/curl.h>

#include <memory>

namespace pelk {
namespace {

/// Curl's answers are ours to free.
std::string take(char* text) {
    const std::unique_ptr<char, decltype(&curl_free)> owned(text, &curl_free);
    return text ? text : "";
}

}  // namespace

std::string urlEncode(std::string_view text) {
    if (text.empty()) return {};  // a length of 0 tells curl to look for the end
    return take(curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size())));
}

std::optional<SocketAddress> readSocketAddress(std::string_view url) {
    if (url.ends_with('/')) url.remove_suffix(1);
    const std::string server(url);
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parsed(curl_url(), &curl_url_cleanup);
    if (curl_url_set(parsed.get(), CURLUPART_URL, server.c_str(), CURLU_NON_SUPPORT_SCHEME) != CURLUE_OK)
        return std::nullopt;

    const auto part = [&](CURLUPart which) {
        char* text = nullptr;
        curl_url_get(parsed.get(), which, &text, 0);
        return take(text);
    };
    const std::string scheme = part(CURLUPART_SCHEME), host = part(CURLUPART_HOST),
                      port = part(CURLUPART_PORT);
    // An address may have more, such as a user or a path, of which a socket knows nothing.
    const bool isAll = server == scheme + "://" + host + (port.empty() ? "" : ":" + port);
    if (!isAll || (scheme != "ws" && scheme != "wss")) return std::nullopt;

    const bool secure = scheme == "wss";
    return SocketAddress{.secure = secure,
                         .host = host,
                         .port = !port.empty() ? port
                                 : secure      ? "443"
                                               : "80"};
}

}  // namespace pelk
