#include "pelk/net/url.h"

#include <gtest/gtest.h>

#include <string>

namespace pelk {
namespace {

TEST(Url, ValuesKeepTheirMeaningInAnAddress) {
    EXPECT_EQ(urlEncode("Az09-._~"), "Az09-._~");
    EXPECT_EQ(urlEncode("a b&c=é/+%"), "a%20b%26c%3D%C3%A9%2F%2B%25");
    EXPECT_EQ(urlEncode(std::string_view("city=1").substr(0, 4)), "city") << "what follows in memory";
    EXPECT_EQ(urlEncode(std::string_view("city").substr(4)), "");
}

TEST(Url, ASocketsAddressIsAServerAndAPort) {
    const auto read = [](const char* url) {
        const auto address = readSocketAddress(url);
        if (!address) return std::string("none");
        return std::string(address->secure ? "safe " : "open ") + address->host + " " + address->port;
    };
    const std::pair<const char*, const char*> cases[] = {
        {"ws://127.0.0.1:8000", "open 127.0.0.1 8000"},
        {"wss://town.example", "safe town.example 443"},
        {"ws://town.example/", "open town.example 80"},
        {"https://town.example", "none"},
        {"town.example:8000", "none"},
        {"ws://", "none"},
        {"ws://:8000", "none"},
        {"ws://town.example:", "none"},
        {"ws://town.example:port", "none"},
        {"ws://town.example:99999", "none"},
        {"ws://mayor@town.example", "none"},
        {"ws://town.example/hall", "none"},
        {"ws://town.example?hall", "none"},
        {"ws://town.example#hall", "none"},
    };
    for (const auto& [url, address] : cases) EXPECT_EQ(read(url), address) << url;
}

}  // namespace
}  // namespace pelk
