#pragma once

#include "pelk/base/geometry.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace pelk {

/// Pixels on the graphics device: a picture, a frame buffer, or several of them for a shader.
class TextureSource {
public:
    virtual ~TextureSource() = default;

    /// Binds to the texture units from 0 on; uploads first where that is still due.
    virtual void bind() = 0;
    /// In pixels; that of the first where there are several.
    [[nodiscard]] virtual Size size() const = 0;
    /// The same number for what can share a draw call.
    [[nodiscard]] virtual std::uint32_t batchId() const = 0;
};

enum class Filter { linear, nearest };
enum class Wrap { clamp, repeat };

/// Decoded pixels, premultiplied, four bytes each, the uppermost row first.
struct Image {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;
};

/// PNG or JPEG. Nothing for anything else, truncated files included. Callable from any thread.
[[nodiscard]] std::optional<Image> decodeImage(std::span<const std::byte> file);
/// false when the file could not be written.
[[nodiscard]] bool writePng(const Image& image, const std::string& path);

/// A picture. It may be made before there is a window: pixels are uploaded when it is first drawn, and once
/// more after the graphics device was lost. While it has none, the fallback picture is drawn.
class Texture : public TextureSource {
public:
    Texture();
    ~Texture() override;

    /// Decodes off the game thread; until it has arrived the fallback is drawn. `failed()` tells how it
    /// ended.
    void loadLater(std::string path);
    /// false, and a log line, when the file is missing or no picture.
    bool load(const std::string& path);
    bool load(std::span<const std::byte> file);
    void set(Image image);
    /// An empty picture of one byte a pixel, drawn as white of that opacity; `update` fills it.
    void setMask(int width, int height);
    /// Replaces a part of a mask, rows from the top; only what changed is uploaded again.
    void update(int x, int y, int width, int height, std::span<const std::uint8_t> opacity);
    [[nodiscard]] bool isReady() const;
    [[nodiscard]] bool failed() const;

    void setFilter(Filter filter);
    void setWrap(Wrap wrap);
    /// Uploads now rather than when it is first drawn.
    void upload();

    void bind() override;
    [[nodiscard]] Size size() const override;
    [[nodiscard]] std::uint32_t batchId() const override;

    /// Drawn wherever a picture is missing; transparent by default.
    static void setFallback(std::shared_ptr<Texture> texture);

private:
    struct State;
    std::shared_ptr<State> _state;
};

/// One texture for each unit of a shader.
class MultiTexture : public TextureSource {
public:
    explicit MultiTexture(std::size_t count) : _textures(count) {}

    /// Units count from 0. nullptr leaves the unit to the fallback.
    void set(std::size_t unit, std::shared_ptr<TextureSource> texture);
    [[nodiscard]] const std::shared_ptr<TextureSource>& get(std::size_t unit) const {
        return _textures.at(unit);
    }

    void bind() override;
    [[nodiscard]] Size size() const override;
    [[nodiscard]] std::uint32_t batchId() const override;

private:
    std::vector<std::shared_ptr<TextureSource>> _textures;
};

}  // namespace pelk
