#include "pelk/files/digest.h"

#include <openssl/evp.h>

#include <algorithm>
#include <array>

namespace pelk {
namespace {

bool isSpace(char c) { return c == ' ' || c == '\n' || c == '\r' || c == '\t'; }

}  // namespace

std::string toMD5(std::string_view data) {
    std::array<unsigned char, EVP_MAX_MD_SIZE> digest{};
    unsigned int length = 0;
    EVP_Digest(data.data(), data.size(), digest.data(), &length, EVP_md5(), nullptr);

    constexpr std::string_view digits = "0123456789abcdef";
    std::string text;
    for (unsigned int i = 0; i < length; ++i) {
        text += digits[digest[i] >> 4];
        text += digits[digest[i] & 15];
    }
    return text;
}

std::string toBase64(std::string_view data) {
    std::string text((data.size() + 2) / 3 * 4, '=');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                    reinterpret_cast<const unsigned char*>(data.data()), static_cast<int>(data.size()));
    return text;
}

std::optional<std::string> fromBase64(std::string_view text) {
    std::string letters(text);
    std::erase_if(letters, isSpace);
    // OpenSSL reads "=" as a letter wherever it stands, and wants it even where others leave it out.
    const std::size_t count = std::min(letters.find('='), letters.size()), padding = letters.size() - count;
    const bool endsWell = padding == 0 || (padding <= 2 && letters.size() % 4 == 0);
    if (!endsWell || count % 4 == 1 || letters.find_first_not_of('=', count) != std::string::npos)
        return std::nullopt;
    letters.resize((count + 3) / 4 * 4, '=');

    std::string data(letters.size() / 4 * 3, '\0');
    const int size = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(data.data()),
                                     reinterpret_cast<const unsigned char*>(letters.data()),
                                     static_cast<int>(letters.size()));
    if (size != static_cast<int>(data.size())) return std::nullopt;
    data.resize(count * 3 / 4);
    return data;
}

}  // namespace pelk
