#include "pelk/render/Image.h"

#include "pelk/render/pngSize.h"
#include "pelk/render/pvr.h"
#include "pelk/render/strangersImage.h"

#include <png.h>

#include <cstdio>

#include <jerror.h>
#include <jpeglib.h>

#include <algorithm>
#include <array>
#include <csetjmp>
#include <fstream>
#include <limits>

namespace pelk {
namespace {

constexpr int longestSide = 8192;  // no graphics device takes more

bool isAcceptable(std::uint32_t width, std::uint32_t height, int largestSide) {
    const auto largest = static_cast<std::uint32_t>(largestSide);
    return width > 0 && height > 0 && width <= largest && height <= largest;
}

Image emptyImage(std::uint32_t width, std::uint32_t height) {
    return {static_cast<int>(width), static_cast<int>(height),
            std::vector<std::uint8_t>(std::size_t{width} * height * 4)};
}

void premultiply(std::vector<std::uint8_t>& pixels) {
    for (std::size_t i = 0; i < pixels.size(); i += 4) {
        const unsigned alpha = pixels[i + 3];
        if (alpha == 255) continue;
        if (alpha == 0) {  // nearly half of an atlas
            std::fill_n(pixels.begin() + static_cast<std::ptrdiff_t>(i), 3, std::uint8_t{0});
            continue;
        }
        for (std::size_t channel = i; channel < i + 3; ++channel) {
            pixels[channel] = static_cast<std::uint8_t>((pixels[channel] * alpha + 127) / 255);
        }
    }
}

std::vector<std::uint8_t> withPlainColors(const Image& image) {
    std::vector<std::uint8_t> pixels = image.pixels;
    for (std::size_t i = 0; i < pixels.size(); i += 4) {
        const unsigned alpha = pixels[i + 3];
        if (alpha == 0 || alpha == 255) continue;
        for (std::size_t channel = i; channel < i + 3; ++channel) {
            pixels[channel] =
                static_cast<std::uint8_t>(std::min((pixels[channel] * 255U + alpha / 2) / alpha, 255U));
        }
    }
    return pixels;
}

std::optional<Image> decodePng(std::span<const std::byte> file, int largestSide) {
    png_image header{};
    header.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&header, file.data(), file.size())) return std::nullopt;
    if (!isAcceptable(header.width, header.height, largestSide)) {
        png_image_free(&header);
        return std::nullopt;
    }
    header.format = PNG_FORMAT_RGBA;
    Image image = emptyImage(header.width, header.height);
    if (!png_image_finish_read(&header, nullptr, image.pixels.data(), 0, nullptr)) return std::nullopt;
    premultiply(image.pixels);
    return image;
}

/// libjpeg reports errors by a jump and fills up what a truncated file lacks, with a mere warning.
struct JpegReader {
    jpeg_decompress_struct decoder{};
    jpeg_error_mgr errors{};
    std::jmp_buf onError{};
    bool truncated = false;
};

[[noreturn]] void leaveJpeg(j_common_ptr decoder) {
    std::longjmp(static_cast<JpegReader*>(decoder->client_data)->onError, 1);
}

void noteJpegWarning(j_common_ptr decoder, int level) {
    if (level < 0 && decoder->err->msg_code == JWRN_JPEG_EOF) {
        static_cast<JpegReader*>(decoder->client_data)->truncated = true;
    }
}

// What is changed between setjmp and the jump lives in `reader` and `image`, outside of this frame.
bool readJpeg(JpegReader& reader, std::span<const std::byte> file, int largestSide, Image& image) {
    jpeg_decompress_struct& decoder = reader.decoder;
    decoder.err = jpeg_std_error(&reader.errors);
    decoder.client_data = &reader;
    reader.errors.error_exit = leaveJpeg;
    reader.errors.emit_message = noteJpegWarning;
    if (setjmp(reader.onError)) return false;

    jpeg_create_decompress(&decoder);
    jpeg_mem_src(&decoder, reinterpret_cast<const unsigned char*>(file.data()), file.size());
    jpeg_read_header(&decoder, TRUE);
    if (!isAcceptable(decoder.image_width, decoder.image_height, largestSide)) return false;
    decoder.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&decoder);

    image = emptyImage(decoder.output_width, decoder.output_height);
    while (decoder.output_scanline < decoder.output_height) {
        JSAMPROW row = image.pixels.data() + std::size_t{decoder.output_scanline} * decoder.output_width * 4;
        jpeg_read_scanlines(&decoder, &row, 1);
    }
    return !reader.truncated;
}

std::optional<Image> decodeJpeg(std::span<const std::byte> file, int largestSide) {
    JpegReader reader;
    Image image;
    const bool complete = readJpeg(reader, file, largestSide, image);
    jpeg_destroy_decompress(&reader.decoder);
    if (!complete) return std::nullopt;
    return image;
}

bool startsWith(std::span<const std::byte> file, std::initializer_list<unsigned> signature) {
    return file.size() > signature.size() &&
           std::equal(signature.begin(), signature.end(), file.begin(),
                      [](unsigned expected, std::byte found) { return std::byte(expected) == found; });
}

}  // namespace

std::optional<Image> decodeImage(std::span<const std::byte> file) {
    return decodeStrangersImage(file, longestSide);
}

std::optional<Image> decodeStrangersImage(std::span<const std::byte> file, int largestSide) {
    if (startsWith(file, {0x89, 'P', 'N', 'G'})) return decodePng(file, largestSide);
    if (startsWith(file, {0xFF, 0xD8, 0xFF})) return decodeJpeg(file, largestSide);
    return decodePvr(file, largestSide);
}

std::optional<Size> readPngSize(const std::string& path) {
    // Signature, length and name of the first part, then what we look for.
    std::array<unsigned char, 24> begin{};
    std::ifstream file(path, std::ios::binary);
    if (!file.read(reinterpret_cast<char*>(begin.data()), begin.size()) || png_sig_cmp(begin.data(), 0, 8)) {
        return std::nullopt;
    }
    const std::uint32_t width = png_get_uint_32(&begin[16]), height = png_get_uint_32(&begin[20]);
    if (!isAcceptable(width, height, longestSide)) return std::nullopt;
    return Size{static_cast<double>(width), static_cast<double>(height)};
}

bool writePng(const Image& image, const std::string& path) {
    png_image header{};
    header.version = PNG_IMAGE_VERSION;
    header.width = static_cast<png_uint_32>(image.width);
    header.height = static_cast<png_uint_32>(image.height);
    header.format = PNG_FORMAT_RGBA;
    return png_image_write_to_file(&header, path.c_str(), 0, withPlainColors(image).data(), 0, nullptr) != 0;
}

}  // namespace pelk
