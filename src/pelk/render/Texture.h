#pragma once

#include "pelk/base/geometry.h"
#include "pelk/render/GpuTexture.h"
#include "pelk/render/Image.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace pelk {

/// Pixels on the graphics device: a picture, a frame buffer, or several of them for a shader.
class TextureSource {
public:
    virtual ~TextureSource() = default;

    /// Binds to the texture units from `unit` on; uploads first where that is still due.
    virtual void bind(int unit) = 0;
    /// The size in pixels; where there are several pictures, that of the first.
    [[nodiscard]] virtual Size size() const = 0;
    /// Whether it is on its way, and can't be shown yet.
    [[nodiscard]] virtual bool isAwaited() const { return false; }
};

/// A picture. It may be made before there is a window: pixels are uploaded when it is first drawn, and once
/// more after the graphics device was lost. While it has none, the fallback picture is drawn.
class Texture : public TextureSource {
public:
    Texture();

    /// Decodes off the game thread; until it has arrived the fallback is drawn. `failed()` tells how it
    /// ended.
    void loadLater(std::string path);
    /// Ends `loadLater` now, for whoever has to know the size.
    void finishLoading();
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

    void setFilter(Filter filter) { setFilter(filter, filter); }
    /// Where the picture is drawn smaller than it is, and where it is drawn larger.
    void setFilter(Filter minFilter, Filter maxFilter);
    void setWrap(Wrap wrap);
    /// Uploads now rather than when it is first drawn.
    void upload();

    void bind(int unit) override;
    [[nodiscard]] Size size() const override;
    [[nodiscard]] bool isAwaited() const override;

    /// What is drawn wherever a picture is missing; transparent by default.
    static void setFallback(std::shared_ptr<Texture> texture);

private:
    struct State;
    std::shared_ptr<State> _state;
};

/// One texture for each unit of a shader, which sees the fallback in all of them until the last has arrived.
class MultiTexture : public TextureSource {
public:
    explicit MultiTexture(std::size_t count) : _textures(count) {}

    /// Units count from 0. nullptr leaves the unit to the fallback.
    void set(std::size_t unit, std::shared_ptr<TextureSource> texture);
    [[nodiscard]] const std::shared_ptr<TextureSource>& get(std::size_t unit) const {
        return _textures.at(unit);
    }

    void bind(int unit) override;
    [[nodiscard]] Size size() const override;

private:
    std::vector<std::shared_ptr<TextureSource>> _textures;
};

}  // namespace pelk
