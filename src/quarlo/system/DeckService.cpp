#include "quarlo/system/DeckService.h"

#include "pelk/files/files.h"
#include "pelk/render/pngSize.h"
#include "pelk/time/Timer.h"
#include "quarlo/config/Config.h"
#include "quarlo/device/System.h"
#include "quarlo/log/Logger.h"
#include "quarlo/system/WebPicture.h"
#include "quarlo/tools/FileHandler.h"

#include <algorithm>
#include <chrono>
#include <future>
#include <utility>

namespace quarlo {
namespace {

constinit const Logger deckServiceLog(DeckService::kClassName);
constexpr std::string_view atlasEnding = ".atlas";

/// A picture of so many is unpacked in far less than a millisecond, and shows in the frame that asks for it.
constexpr double mostPixelsAtOnce = 64 * 64;

bool isWebAddress(const std::string& name) { return name.starts_with("http"); }

/// Whether the name stands for another resolution class of an atlas that comes under its plain name as well.
bool isSuffixed(std::string_view stem) {
    const auto& classes = config().game.resolutionClasses;
    return std::any_of(classes.begin(), classes.end(), [stem](const ResolutionClass& resolution) {
        return !resolution.suffix.empty() && stem.ends_with(resolution.suffix);
    });
}

/// One that may never come, and what is drawn until then.
class UncertainPicture : public pelk::TextureSource {
public:
    UncertainPicture(std::shared_ptr<pelk::Texture> picture, std::shared_ptr<pelk::Texture> standIn)
        : _picture(std::move(picture)), _standIn(std::move(standIn)) {}

    void bind(int unit) override { shown().bind(unit); }
    [[nodiscard]] pelk::Size size() const override { return shown().size(); }
    [[nodiscard]] bool isAwaited() const override { return shown().isAwaited(); }

private:
    [[nodiscard]] pelk::Texture& shown() const { return _picture->isReady() ? *_picture : *_standIn; }

    std::shared_ptr<pelk::Texture> _picture, _standIn;
};

struct ScannedAtlas {
    bool isJson = false;
    std::optional<std::string> page;  ///< the picture it describes; none when it is no atlas
};

ScannedAtlas scan(const std::optional<pelk::Json>& file, AtlasTable& atlases) {
    return {file.has_value(), file ? atlases.add(*file) : std::nullopt};
}

void report(const std::string& name, const ScannedAtlas& atlas) {
    if (atlas.page) {
        deckServiceLog.info("Scanned atlas at", name);
    } else {
        deckServiceLog.error(atlas.isJson ? "Failed: no frames or meta" : "Failed: no JSON data", name);
    }
}

}  // namespace

DeckService::DeckService() {
    system().addOnFreeMemoryCallback([this](MemoryNeed need) {
        // The others went with whoever showed them.
        if (need == MemoryNeed::urgent) _textures.keepNone();
    });
}

void DeckService::initService() {
    bundlePaths().init();
    const std::string& fallback = config().game.defaultTexture;
    if (fallback.empty()) return;
    auto texture = std::make_shared<pelk::Texture>();
    if (texture->load(pathForBundleFile(fallback))) pelk::Texture::setFallback(std::move(texture));
}

std::string DeckService::pathOf(const std::string& name) const {
    std::string path = pathForBundleFile(name);
    return !pelk::files::exists(path) && pelk::files::exists(name) ? name : path;
}

bool DeckService::hasPicture(const std::string& name) const {
    return _atlases.find(name) || pelk::files::exists(pathOf(name));
}

TextureData DeckService::getTextureData(const std::string& given, Keep keep, Decode decode) {
    TextureData data;
    data.filename = isWebAddress(given) ? given : bundlePaths().plainName(given);
    data.atlas = _atlases.find(data.filename);
    if (data.atlas) data.filename = data.atlas->image;

    data.texture = _textures.find(data.filename);
    if (const auto twin = BundlePaths::twinOf(data.filename); twin && !data.texture) {
        data.texture = _textures.find(*twin);
    }
    if (isWebAddress(data.filename)) {
        if (!data.texture || data.texture->failed()) {
            data.texture = _textures.add(data.filename);
            loadWebPicture(data.filename, data.texture);
        }
    } else if (!data.texture) {
        // A frame's size is known without its page, which may be large.
        data.texture =
            _textures.get(data.filename, pathOf(data.filename), keep, data.atlas ? Decode::later : decode);
    } else if (decode == Decode::now && !data.atlas) {
        data.texture->finishLoading();
    }
    if (keep == Keep::forever) _textures.keep(data.filename, data.texture);
    return data;
}

pelk::Size DeckService::sizeOf(const TextureData& data) const {
    if (!data.texture->isReady() && !isWebAddress(data.filename)) {
        const auto size = pelk::readPngSize(pathOf(data.filename));
        if (size && size->width * size->height > mostPixelsAtOnce) return *size;
        data.texture->finishLoading();
    }
    return data.texture->size();
}

std::shared_ptr<ImageDeck> DeckService::deckForImage(const std::string& name, ImageOptions options) {
    const TextureData data = getTextureData(name, options.keep, options.decode);
    data.texture->setWrap(options.wrap ? pelk::Wrap::repeat : pelk::Wrap::clamp);

    auto deck = std::make_shared<ImageDeck>(data.atlas);
    deck->setTexture(data.texture);
    if (data.atlas) {
        const auto& [width, height] = data.atlas->sourceSize;
        deck->realSize = {width / data.atlas->scale, height / data.atlas->scale};
    } else {
        deck->realSize = sizeOf(data);
    }
    return deck;
}

std::shared_ptr<pelk::QuadDeck> DeckService::deckForMultiImage(const std::vector<std::string>& names,
                                                               const MultiImageOptions& options) {
    const auto textureOf = [&](const std::string& name) {
        const TextureData data = getTextureData(name, Keep::whileUsed, Decode::later);
        data.texture->setWrap(options.wrap ? pelk::Wrap::repeat : pelk::Wrap::clamp);
        return data.texture;
    };
    auto textures = std::make_shared<pelk::MultiTexture>(names.size());
    for (std::size_t unit = 0; unit < names.size(); ++unit) textures->set(unit, textureOf(names[unit]));
    if (!options.standIn.empty())
        textures->set(0, std::make_shared<UncertainPicture>(textureOf(names[0]), textureOf(options.standIn)));
    auto deck = std::make_shared<pelk::QuadDeck>();
    deck->setTexture(std::move(textures));
    deck->setUVRect({0, 1, 1, 0});
    return deck;
}

bool DeckService::loadAtlasMetadata(const std::string& name, bool cacheTexture) {
    const std::string path = pathForBundleFile(name);
    deckServiceLog.debug("Scanning Atlas File at", name, path);
    const ScannedAtlas atlas = scan(fileHandler().readJsonFile(path, PathType::absolute), _atlases);
    report(name, atlas);
    if (atlas.page && cacheTexture) loadTexturesFromConfig({*atlas.page});
    return atlas.page.has_value();
}

pelk::Task DeckService::loadAtlasMetadataFromConfig(Slicing slicing) {
    // Beside the game: the largest takes most of a frame by itself.
    std::vector<std::string> paths;
    for (const auto& [name, cache] : config().atlases) paths.push_back(pathForBundleFile(name));
    auto reading = std::async(std::launch::async, [paths] {
        std::pair<AtlasTable, std::vector<ScannedAtlas>> read;
        for (const std::string& path : paths) {
            read.second.push_back(scan(pelk::parseJson(pelk::files::read(path).value_or("")), read.first));
        }
        return read;
    });
    while (slicing == Slicing::on && reading.wait_for(std::chrono::seconds(0)) != std::future_status::ready) {
        co_await pelk::nextFrame();
    }
    auto [frames, atlases] = reading.get();
    _atlases.add(std::move(frames));
    yieldHelper().start(slicing);
    for (std::size_t i = 0; i < atlases.size(); ++i) {
        const auto& [name, cache] = config().atlases[i];
        report(name, atlases[i]);
        if (atlases[i].page && cache) loadTexturesFromConfig({*atlases[i].page});
        co_await yieldHelper().yield(slicing);
    }
}

void DeckService::loadTexturesFromConfig(const std::vector<std::string>& names) {
    for (const std::string& name : names) {
        const std::string plainName = bundlePaths().plainName(name);
        _textures.keep(plainName,
                       _textures.get(plainName, pathForBundleFile(plainName), Keep::forever, Decode::later));
    }
}

void DeckService::releaseTextures() {
    pelk::performAfterDelay(0.1, [] { system().freeMemory(); });
}

void DeckService::updateAtlases(const std::vector<std::string>& files) {
    for (const std::string& file : files) {
        if (!file.ends_with(atlasEnding)) continue;
        if (isSuffixed(std::string_view(file).substr(0, file.size() - atlasEnding.size()))) continue;
        // Native skeletons bring text atlases of the same ending, which are none of ours.
        const auto text = pelk::files::read(pathForBundleFile(file));
        if (text && pelk::parseJson(*text)) loadAtlasMetadata(file, false);
    }
    _textures.retryFailed([this](const std::string& name) { return pathOf(name); });
}

}  // namespace quarlo
