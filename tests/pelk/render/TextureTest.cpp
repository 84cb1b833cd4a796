#include "pelk/render/Texture.h"

#include "pelk/base/Log.h"
#include "pelk/files/files.h"
#include "support/Stage.h"
#include "support/pixels.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <cstdio>
#include <cstdlib>

#include <jpeglib.h>

using namespace pelk;

namespace {

constexpr Pixel orangePixel{200, 100, 0, 255};

Image plainImage(Pixel color) {
    Image image{16, 16, {}};
    for (int i = 0; i < 256; ++i) image.pixels.insert(image.pixels.end(), color.begin(), color.end());
    return image;
}

std::string pngFile(Pixel color) {
    const std::string path = testing::TempDir() + "picture.png";
    EXPECT_TRUE(writePng(plainImage(color), path));
    return files::read(path).value_or("");
}

std::string jpegFile(Pixel color) {
    jpeg_compress_struct encoder{};
    jpeg_error_mgr errors{};
    encoder.err = jpeg_std_error(&errors);
    jpeg_create_compress(&encoder);
    unsigned char* data = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&encoder, &data, &size);
    encoder.image_width = encoder.image_height = 16;
    encoder.input_components = 4;
    encoder.in_color_space = JCS_EXT_RGBA;
    jpeg_set_defaults(&encoder);
    jpeg_start_compress(&encoder, TRUE);
    Image image = plainImage(color);
    for (int row = 0; row < 16; ++row) {
        JSAMPROW pixels = image.pixels.data() + row * 16 * 4;
        jpeg_write_scanlines(&encoder, &pixels, 1);
    }
    jpeg_finish_compress(&encoder);
    jpeg_destroy_compress(&encoder);
    const std::string file(reinterpret_cast<char*>(data), size);
    std::free(data);
    return file;
}

/// What a prop with this texture looks like.
Pixel shown(Stage& stage, const std::shared_ptr<Texture>& texture) {
    Layer layer(stage.viewport());
    const auto deck = std::make_shared<QuadDeck>();
    deck->setTexture(texture);
    deck->setRect({-10, -10, 10, 10});
    Prop prop(deck);
    layer.insert(prop);
    return pixelAt(stage.draw({&layer}), 50, 50);
}

/// A file of 8 by 8 pixels, as little-endian words.
std::optional<Image> decodeWords(std::vector<std::uint32_t> header, const std::vector<std::uint32_t>& data) {
    header.resize(13);
    header.insert(header.end(), data.begin(), data.end());
    return decodeImage(std::as_bytes(std::span(header)));
}

TEST(Pictures, OfGraphicsChipsAreReadAnywhere) {
    // Four blocks with the same two colours. In the second one, which lies below the first, all pixels have
    // the other colour; in the last one half of them are holes.
    constexpr std::uint32_t redAndBlue = 0x80000000 | 31 << 16 | 0x8000 | 31 << 10;
    const std::vector<std::uint32_t> blocks = {0, redAndBlue, 0xffffffff, redAndBlue,
                                               0, redAndBlue, 0xaaaa0000, redAndBlue | 1};
    const std::uint32_t newForm[] = {0x03525650, 0, 2, 0, 0, 0, 8, 8}, oldForm[] = {52, 8, 8, 0, 0x19};
    std::vector<std::uint32_t> old(std::begin(oldForm), std::end(oldForm));
    old.resize(12);
    old[11] = 0x21525650;
    for (const auto& header : {std::vector(std::begin(newForm), std::end(newForm)), old}) {
        const auto picture = decodeWords(header, blocks);
        ASSERT_TRUE(picture);
        EXPECT_EQ(pixelAt(*picture, 1, 1), (Pixel{255, 0, 0, 255}));
        EXPECT_EQ(pixelAt(*picture, 1, 5), (Pixel{0, 0, 255, 255}));
        EXPECT_EQ(pixelAt(*picture, 5, 1), (Pixel{255, 0, 0, 255}));
        EXPECT_EQ(pixelAt(*picture, 5, 7), (Pixel{0, 0, 0, 0}));
        EXPECT_FALSE(decodeWords(header, {blocks.begin(), blocks.end() - 1})) << "cut off";
    }

    const std::vector<std::uint32_t> plain = {0x03525650, 0, 0x61626772, 0x08080808, 0, 0, 1, 1};
    const auto half = decodeWords(plain, {0x80ff00ff});
    ASSERT_TRUE(half);
    EXPECT_EQ(pixelAt(*half, 0, 0), (Pixel{128, 0, 128, 128})) << "colours are multiplied by their alpha";
}

}  // namespace

TEST(Texture, DamagedFilesGiveALogLineAndTheFallback) {
    Stage stage;
    const std::string png = pngFile(orangePixel), jpeg = jpegFile(orangePixel);
    struct Case {
        const char* name;
        std::string file;
        bool isPicture;
    };
    const Case cases[] = {
        {"PNG", png, true},
        {"JPEG", jpeg, true},
        {"PNG cut off", png.substr(0, png.size() - 30), false},
        {"JPEG cut off", jpeg.substr(0, jpeg.size() - 20), false},
        {"JPEG without pixels", jpeg.substr(0, 30), false},
        {"an error page", "<html>Not found</html>", false},
        {"empty", "", false},
    };
    const std::string path = testing::TempDir() + "texture";
    for (const Case& c : cases) {
        ASSERT_TRUE(files::write(path, c.file));
        int lines = 0;
        setLogSink([&](Severity, std::string_view, std::string_view) { ++lines; });
        const auto texture = std::make_shared<Texture>();
        EXPECT_EQ(texture->load(path), c.isPicture) << c.name;
        setLogSink(nullptr);
        EXPECT_EQ(lines, c.isPicture ? 0 : 1) << c.name;
        EXPECT_EQ(texture->failed(), !c.isPicture) << c.name;
        EXPECT_TRUE(isNear(shown(stage, texture), c.isPicture ? orangePixel : blackPixel)) << c.name;

        Texture::setFallback(textureOf({{bluePixel}}));
        EXPECT_TRUE(isNear(shown(stage, texture), c.isPicture ? orangePixel : bluePixel)) << c.name;
        Texture::setFallback(nullptr);
    }
}

TEST(Texture, ColorsAreMultipliedByTheirOpacity) {
    const std::string file = pngFile({100, 50, 0, 128});
    const std::optional<Image> image = decodeImage(std::as_bytes(std::span(file)));
    ASSERT_TRUE(image);
    EXPECT_TRUE(isNear(pixelAt(*image, 3, 3), {100, 50, 0, 128}, 1)) << "there and back";
}

TEST(Texture, ArrivesLaterWhenItIsDecodedAside) {
    Stage stage;
    const std::string path = testing::TempDir() + "later.png";
    // Large ones are also sent to the device aside.
    for (const int side : {8, 600}) {
        Image image{side, side, {}};
        for (int pixel = 0; pixel < side * side; ++pixel)
            image.pixels.insert(image.pixels.end(), orangePixel.begin(), orangePixel.end());
        ASSERT_TRUE(writePng(image, path));
        const auto texture = std::make_shared<Texture>();
        texture->loadLater(path);
        EXPECT_EQ(shown(stage, texture), blackPixel) << side;
        stage.platform.pictureReader.finish();
        stage.platform.step(0);
        EXPECT_EQ(shown(stage, texture), orangePixel) << side;

        // The file gives the pixels again.
        stage.platform.renderer.contextRestored();
        EXPECT_EQ(shown(stage, texture), orangePixel) << side;

        texture->loadLater(path);
        stage.platform.pictureReader.finish();
        stage.platform.renderer.contextRestored();
        stage.platform.step(0);
        EXPECT_EQ(shown(stage, texture), orangePixel) << side << ", the device was lost on the way";
    }
}

TEST(Texture, MasksAreWhiteOfTheOpacityThatIsFilledIn) {
    Stage stage;
    const auto mask = std::make_shared<Texture>();
    mask->setMask(3, 3);
    mask->setFilter(Filter::nearest);
    EXPECT_EQ(shown(stage, mask), blackPixel);
    const std::vector<std::uint8_t> half{128};
    mask->update(1, 1, 1, 1, half);
    EXPECT_TRUE(isNear(shown(stage, mask), {128, 128, 128, 255}));
}
