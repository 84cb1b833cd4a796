#pragma once

#include <cstddef>
#include <string>

namespace pelk {

/// Whether a byte of UTF-8 text goes on with the letter before it: no text may be cut there.
[[nodiscard]] constexpr bool continuesLetter(char byte) {
    return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}

/// The text up to so many bytes, in whole letters.
[[nodiscard]] inline std::string firstLetters(const std::string& text, std::size_t bytes) {
    if (text.size() <= bytes) return text;
    while (bytes > 0 && continuesLetter(text[bytes])) --bytes;
    return text.substr(0, bytes);
}

/// The end of the text, as long as that.
[[nodiscard]] inline std::string lastLetters(const std::string& text, std::size_t bytes) {
    if (text.size() <= bytes) return text;
    std::size_t begin = text.size() - bytes;
    while (begin < text.size() && continuesLetter(text[begin])) ++begin;
    return text.substr(begin);
}

}  // namespace pelk
