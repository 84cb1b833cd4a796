/*
 * Draws pictures into memory and turns the pixels into files. render lets Cairo draw straight into
 * an Image, inkOf finds the visible part of it, and fitted turns that part back into units. Since
 * the pixels have premultiplied alpha, encodePng divides it out again, while encodeJpeg uses it to
 * lay the picture over a paper colour.
 */
#include "atelier/bake/Image.h"

#include <cstdio>  // jpeglib.h needs its types

#include <cairo.h>
#include <jpeglib.h>
#include <png.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <memory>
#include <stdexcept>

namespace atelier {

// Replaces the pixels without blending. Nothing is clipped, so the source must fit at this place.
void Image::paste(const Image& source, int x, int y) {
    for (int line = 0; line < source.height(); ++line) {
        std::copy_n(source.row(line), source.width(), row(y + line) + x);
    }
}

// The part must lie inside the image, for nothing is clipped here either.
Image Image::cut(int x, int y, int width, int height) const {
    Image part(width, height);
    for (int line = 0; line < height; ++line) std::copy_n(row(y + line) + x, width, part.row(line));
    return part;
}

Image render(const Picture& picture, double pixelsPerUnit) {
    const auto pixels = [&](double units) {
        // A begun pixel counts as a whole one: 201 units at 0.5 make 101. The small subtraction
        // keeps rounding errors from adding one more, and an empty room still gets one pixel.
        return std::max(1, static_cast<int>(std::ceil(units * pixelsPerUnit - 1e-6)));
    };
    Image image(pixels(picture.room.width), pixels(picture.room.height));
    // A recipe that can't be drawn throws.
    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(image.row(0)),
                                            CAIRO_FORMAT_ARGB32, image.width(), image.height(),
                                            image.width() * 4),
        &cairo_surface_destroy);
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> context(cairo_create(surface.get()),
                                                                     &cairo_destroy);
    // Scaled first, so that the shift is in units and the room's corner falls on pixel 0, 0. In a
    // room that begins at -50, unit 0 lies at pixel 25 when the scale is 0.5.
    cairo_scale(context.get(), pixelsPerUnit, pixelsPerUnit);
    cairo_translate(context.get(), -picture.room.x, -picture.room.y);
    Pen pen(context.get());
    picture.draw(pen);

    cairo_surface_flush(surface.get());
    // An error stays in the Cairo context, so one check after all the drawing is enough.
    if (const cairo_status_t status = cairo_status(context.get()); status != CAIRO_STATUS_SUCCESS) {
        throw std::runtime_error("cannot draw " + picture.name + ": " + cairo_status_to_string(status));
    }
    return image;
}

PixelRect inkOf(const Image& image) {
    // The first visible pixel replaces all four; right stays -1 only when there is none.
    int left = image.width(), top = image.height(), right = -1, bottom = -1;
    for (int y = 0; y < image.height(); ++y) {
        for (int x = 0; x < image.width(); ++x) {
            if (image.at(x, y) >> 24 < 2) continue;  // fainter than one can see
            left = std::min(left, x);
            right = std::max(right, x);
            top = std::min(top, y);
            bottom = std::max(bottom, y);
        }
    }
    if (right < 0) return {0, 0, 1, 1};
    return {left, top, right - left + 1, bottom - top + 1};
}

Picture fitted(Picture picture, double pixelsPerUnit) {
    const PixelRect ink = inkOf(render(picture, pixelsPerUnit));
    // At 0.5 pixels for each unit, ink that begins at pixel 10 moves the room by 20 units, and 30
    // pixels of ink make it 60 units wide.
    picture.room = {picture.room.x + ink.x / pixelsPerUnit, picture.room.y + ink.y / pixelsPerUnit,
                    ink.width / pixelsPerUnit, ink.height / pixelsPerUnit};
    return picture;
}

std::string encodePng(const Image& image) {
    std::vector<unsigned char> straight(size_t(image.width()) * image.height() * 4);
    unsigned char* out = straight.data();
    for (int y = 0; y < image.height(); ++y) {
        for (int x = 0; x < image.width(); ++x, out += 4) {
            const uint32_t pixel = image.at(x, y), alpha = pixel >> 24;
            // The vector is zeroed already, and dividing by this alpha would fail.
            if (alpha == 0) continue;
            // Alpha 128 and a premultiplied 64 give (64 * 255 + 64) / 128 = 128; the added half of
            // alpha rounds to the nearest value.
            const auto channel = [&](int shift) {
                return static_cast<unsigned char>(
                    std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha));
            };
            out[0] = channel(16);
            out[1] = channel(8);
            out[2] = channel(0);
            out[3] = static_cast<unsigned char>(alpha);
        }
    }

    png_image header{};
    header.version = PNG_IMAGE_VERSION;
    header.width = image.width();
    header.height = image.height();
    header.format = PNG_FORMAT_RGBA;
    header.flags = PNG_IMAGE_FLAG_FAST;
    // An upper bound, so one call is enough; it sets size to the bytes that were really used.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(header);
    std::string file(size, '\0');
    if (!png_image_write_to_memory(&header, file.data(), &size, 0, straight.data(), 0, nullptr)) {
        throw std::runtime_error(std::string("cannot write a PNG file: ") + header.message);
    }
    file.resize(size);
    return file;
}

std::string encodeJpeg(const Image& image) {
    // Nothing shines through: rounded corners lie on the magazine's paper.
    constexpr unsigned paper[] = {255, 240, 210};
    jpeg_compress_struct encoder{};
    jpeg_error_mgr errors{};
    encoder.err = jpeg_std_error(&errors);
    jpeg_create_compress(&encoder);
    unsigned char* memory = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&encoder, &memory, &size);

    encoder.image_width = static_cast<JDIMENSION>(image.width());
    encoder.image_height = static_cast<JDIMENSION>(image.height());
    encoder.input_components = 3;
    encoder.in_color_space = JCS_RGB;
    // The defaults depend on in_color_space, which must be set before.
    jpeg_set_defaults(&encoder);
    jpeg_set_quality(&encoder, 92, TRUE);
    jpeg_start_compress(&encoder, TRUE);
    std::vector<unsigned char> row(size_t(image.width()) * 3);
    for (int y = 0; y < image.height(); ++y) {
        for (int x = 0; x < image.width(); ++x) {
            const auto colour = image.at(x, y);
            // The colour is premultiplied, so the paper's share is simply added: alpha 128 with
            // red 64 gives 64 + 255 * 127 / 255 = 191, and a clear pixel gives the paper itself.
            const unsigned clear = 255 - (colour >> 24);
            for (int i = 0; i < 3; ++i)
                row[size_t(x) * 3 + i] =
                    static_cast<unsigned char>((colour >> (16 - 8 * i) & 255) + paper[i] * clear / 255);
        }
        JSAMPROW rows[] = {row.data()};
        jpeg_write_scanlines(&encoder, rows, 1);
    }
    jpeg_finish_compress(&encoder);
    jpeg_destroy_compress(&encoder);

    // Memory and size are final only after finishing. The library allocated the buffer with
    // malloc, so it is copied and then freed.
    std::string file(reinterpret_cast<const char*>(memory), size);
    std::free(memory);
    return file;
}

}  // namespace atelier
