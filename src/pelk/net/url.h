#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace pelk {

/// The text as a value in an address: whatever has a meaning there becomes "%" and two digits.
[[nodiscard]] std::string urlEncode(std::string_view text);

struct SocketAddress {
    bool secure = false;
    std::string host, port;
};
/// Reads "ws://host:port" or "wss://host:port", perhaps with a slash at the end. Without a port it is the
/// usual one.
[[nodiscard]] std::optional<SocketAddress> readSocketAddress(std::string_view url);

}  // namespace pelk
