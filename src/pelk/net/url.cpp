#include "pelk/net/url.h"

namespace pelk {

std::string urlEncode(std::string_view text) {
    constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    constexpr std::string_view digits = "0123456789ABCDEF";

    std::string encoded;
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        if (plain.find(c) != std::string_view::npos) {
            encoded += c;
        } else {
            encoded += {'%', digits[byte >> 4], digits[byte & 15]};
        }
    }
    return encoded;
}

std::optional<SocketAddress> readSocketAddress(std::string_view url) {
    const std::size_t schemeEnd = url.find("://");
    const std::string_view scheme = url.substr(0, schemeEnd);
    if (schemeEnd == std::string_view::npos || (scheme != "ws" && scheme != "wss")) return std::nullopt;

    std::string_view server = url.substr(schemeEnd + 3);
    if (server.ends_with('/')) server.remove_suffix(1);
    const std::size_t colon = server.find(':');
    SocketAddress address{.secure = scheme == "wss", .host = std::string(server.substr(0, colon))};
    address.port =
        colon == std::string_view::npos ? (address.secure ? "443" : "80") : server.substr(colon + 1);

    const bool isPort =
        !address.port.empty() && address.port.find_first_not_of("0123456789") == std::string::npos;
    if (address.host.empty() || server.find_first_of("/?#@") != std::string_view::npos || !isPort) {
        return std::nullopt;
    }
    return address;
}

}  // namespace pelk
