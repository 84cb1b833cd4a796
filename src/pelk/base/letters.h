#pragma once

namespace pelk {

/// Whether a byte of UTF-8 text goes on with the letter before it: no text may be cut there.
[[nodiscard]] constexpr bool continuesLetter(char byte) {
    return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}

}  // namespace pelk
