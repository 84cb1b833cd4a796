#pragma once

#include "pelk/render/Texture.h"
#include "quarlo/base/YieldHelper.h"
#include "quarlo/system/AtlasTable.h"
#include "quarlo/system/ImageDeck.h"
#include "quarlo/system/TextureCache.h"
#include "quarlo/tools/BundlePaths.h"

#include <memory>
#include <string>
#include <vector>

namespace quarlo {

/// `forever` ends when the device runs short of memory.
enum class Keep { whileUsed, forever };
/// `later` shows nothing for the first frames, but keeps none waiting.
enum class Decode { now, later };

struct ImageOptions {
    bool wrap = false;
    Keep keep = Keep::whileUsed;
    Decode decode = Decode::later;
};

struct MultiImageOptions {
    bool wrap = false;
    /// The picture that is drawn in place of the first one while that isn't there, or can't be had.
    std::string standIn{};
};

/// What a name of a picture leads to.
struct TextureData {
    std::shared_ptr<pelk::Texture> texture;
    /// The name under which the texture is kept: the page's where the picture is a frame of an atlas.
    std::string filename;
    std::shared_ptr<const AtlasFrame> atlas;
};

/// Turns the name of an asset into its file, and the name of a picture into something that can be drawn: a
/// bundle file, a frame of an atlas, a file given by its full path, or a web address.
class DeckService {
public:
    static constexpr const char* kClassName = "quarlo.system.DeckService";

    DeckService();

    /// Once, before the first picture: chooses the resolution class and the picture drawn in place of a
    /// missing one.
    void initService();
    [[nodiscard]] std::string pathForBundleFile(const std::string& name) const {
        return bundlePaths().find(name);
    }

    /// Whether an atlas holds this picture, or the disk does.
    [[nodiscard]] bool hasPicture(const std::string& name) const;
    [[nodiscard]] std::shared_ptr<ImageDeck> deckForImage(const std::string& name, ImageOptions options = {});
    /// One texture for each unit of a shader. A frame of an atlas contributes its whole page.
    [[nodiscard]] std::shared_ptr<pelk::QuadDeck> deckForMultiImage(const std::vector<std::string>& names,
                                                                    const MultiImageOptions& options = {});
    [[nodiscard]] TextureData getTextureData(const std::string& name, Keep keep = Keep::whileUsed,
                                             Decode decode = Decode::now);

    /// false, and an error, when the file is no atlas.
    bool loadAtlasMetadata(const std::string& name, bool cacheTexture);
    /// Reads all atlases that the configuration names.
    [[nodiscard]] pelk::Task loadAtlasMetadataFromConfig(Slicing slicing = Slicing::on);
    /// Decoded off the game thread and kept.
    void loadTexturesFromConfig(const std::vector<std::string>& names);
    /// Whether pictures are still on their way.
    [[nodiscard]] bool isLoading() const { return _textures.isLoading(); }
    /// The files of an asset pack that has arrived: reads its atlases and tries again what was missing
    /// before.
    void updateAtlases(const std::vector<std::string>& files);
    /// Forgets a texture, but only where it is kept that way. Whoever shows it goes on; the next one loads it
    /// again.
    void removeFromCache(const std::string& name, Keep kept = Keep::whileUsed) {
        _textures.remove(name, kept);
    }
    /// Frees unused textures a moment later, when those who have just left the screen are gone.
    static void releaseTextures();

private:
    /// A bundle file, or else one that the name itself leads to.
    [[nodiscard]] std::string pathOf(const std::string& name) const;
    /// The picture's size, also while it is on its way: who places a picture has to know.
    [[nodiscard]] pelk::Size sizeOf(const TextureData& data) const;

    AtlasTable _atlases;
    TextureCache _textures;
};

[[nodiscard]] DeckService& deckService();

}  // namespace quarlo
